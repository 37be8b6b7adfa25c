/*
 * Builds the validator's rules and messages for the settings form from the fields now in the page.
 * VAT rates and limits are found by the start of their names, so another country's row needs no
 * entry here. Both builders need the tables drawn first, or those fields get neither rule nor
 * message.
 */
import { format } from '../../../global/format.ts'
import type { FieldMessages, FieldRules, FormMessages, FormRules } from '../../../global/validation.ts'
import { message } from '../../../global/zavInstance.ts'
import { fieldsOf } from './state.ts'
import { isOptVatRateSourceUser } from './tables.ts'

export const limitFields = '[name^="inputReprocurement"]'
const vatFields = '[name^="inpVatRateByUser_"]'

const forEach = <Entry>(selector: string, entryOf: (name: string) => Entry): Record<string, Entry> =>
  Object.fromEntries(fieldsOf(selector).map(({ name }) => [name, entryOf(name)]))

const upTo = (max: number): FieldRules => ({ validateNumber: { min: 0, max } })

/**
 * Relies on the lower limit standing first in the page. 70 and 100 pass, 150 and 100 fail by their
 * order, and 199.5 as upper limit fails because the pair ends at 199. A missing field or NaN fails
 * too.
 */
export function checkMinMax(): boolean {
  const limits = fieldsOf(limitFields).map((field) => Number(zavInstance.parseNumber(field.value, field)))
  const [lower = Number.NaN, upper = Number.NaN] = limits
  return limits.length === 2 && lower >= 0 && lower <= upper && upper <= 199
}

/**
 * The pair is checked at the upper limit alone. For VAT rates the test of the choice is handed
 * over uncalled, so that it can follow a later change.
 */
export const createValidatorRules = (): FormRules => ({
  fiWorkNumberSetting: { digits: true },
  inpFeeAE: upTo(999.99),
  ...forEach(':is(.printHeightSetting, .printXSetting)[name]', () => upTo(19.99)),
  ...forEach(vatFields, () => ({ required: isOptVatRateSourceUser, ...upTo(99.99) })),
  ...forEach(limitFields, (name) => ({
    required: true,
    ...upTo(199.99),
    checkMinMax: name === 'inputReprocurementHighLimit',
  })),
})

function vatMessage(name: string): string {
  const text = message('vehicleRepair.lbl.vatRateSpecifiedByUserVm')
  // inpVatRateByUser_D gives "D", which finds the key "D  " once that is trimmed.
  const code = name.slice(name.indexOf('_') + 1)
  // Some codes are filled up with blanks.
  const [, title] = Object.entries(zavInstance.licensedCountries ?? {}).find(([key]) => key.trim() === code) ?? []
  return title ? format(text, title) : text
}

const limitKeys: Record<string, string | undefined> = {
  inputReprocurementLowerLimit: 'mervalo.lbl.reprocurementLowerLimitVm',
  inputReprocurementHighLimit: 'mervalo.lbl.reprocurementHighLimitVm',
}

function limitMessages(name: string): FieldMessages {
  const own = message(limitKeys[name] ?? '')
  return { required: own, validateNumber: own, checkMinMax: message('mervalo.lbl.reprocurementErrorInputVm') }
}

export const createValidatorMessages = (): FormMessages => ({
  ...forEach(vatFields, vatMessage),
  ...forEach(limitFields, limitMessages),
})
