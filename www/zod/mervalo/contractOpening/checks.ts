/** The checks and conditions that the server's rules can name. */
import { addValidationMethod, type Field } from '../../global/validation.ts'
import { dateFieldOf } from '../../global/widgets/dateField.ts'
import { parseDate } from '../../global/widgets/dateFormat.ts'
import { message } from '../../global/zavInstance.ts'
import { all, byId, checkedOf, markField } from './elements.ts'
import { contractData, page } from './page.ts'
import type { CountryFlag } from './records.ts'

const holds = (...flags: CountryFlag[]): boolean => flags.every((flag) => page().isCountryDependantFieldEnabled(flag))

/** The condition under which the labels of class "requiredLabel" have their marker. */
export const requiresInsuranceFields = (): boolean => page().isInsEvent() && !holds('insuranceFieldsOptional')

const dateIn = (value: string, field: Element): Date | null =>
  parseDate(value, dateFieldOf(field)?.format ?? contractData().dateMaskF)

function markGroup(name: string, hasError: boolean): void {
  for (const { classList } of all(`.${name}`)) classList.toggle('error', hasError)
}

export const checks = {
  cbo(value: string, field: HTMLElement): boolean {
    if (!page().checkRequired(field)) return true
    markField(field, value !== '')
    return value !== ''
  },

  /** Of a select. */
  checkRequired({ id }: HTMLElement): boolean {
    if (!page().isInsEvent()) return false
    if (id === 'cboEconomicRegionsRU') return page().hasWearCalculation()
    return id !== 'cboInsurance' || holds('showInsurance', 'requireInsurance')
  },

  /** No day after today. */
  dtChck(value: string, field: Element): boolean {
    const date = dateIn(value, field)
    return value === '' || (date !== null && date <= new Date())
  },

  /** No day before that of the damage. */
  insDateChck(value: string, field: Element): boolean {
    const [date, damaged] = [dateIn(value, field), dateFieldOf(byId('damageDate')!)?.getDate()]
    return value === '' || (date !== null && (!damaged || damaged <= date))
  },

  /** The declaration of assignment has an answer where it needs one. */
  rbsJa(): boolean {
    const name = 'rbsTransferDeclarationExisting'
    const isRequired = page().isInsEvent() && holds('showDeclarationOfAssignment', 'requireDeclarationOfAssignment')
    const isMissing = isRequired && !checkedOf(name)
    markGroup(name, isMissing)
    return !isMissing
  },

  /** Whether a cover type is required. */
  rbs(): boolean {
    if (!requiresInsuranceFields()) return false
    if (!checkedOf('rbsCoverType')) markGroup('rbsCoverType', true)
    return true
  },

  isVinRequiredF: (): boolean => requiresInsuranceFields() && Boolean(page().isVinRequired),

  /** False once the user has been told that the check digit is wrong. */
  async isVinVerified(componentName?: string): Promise<boolean> {
    const [vin, checksum] = [byId('txtVin')!.value, byId('txtCheckSum')!.value]
    if (checksum === '') return true
    const fits = await page().verifyVinWithChecksum(vin, checksum, componentName ?? page().pageComponentDef)
    if (!fits) page().showExceptions(message('common.message.vinChecksumError'))
    return fits
  },

  /** Checks the select that it is called on. The address panels call it on the page, which changes nothing. */
  cbOnChangeDispatcher(this: unknown, isFromHandler?: unknown): void {
    if (!(this instanceof HTMLSelectElement) || !page().isInsEvent()) return
    if (!isFromHandler && this.onchange) Reflect.apply(this.onchange, this, [1])
    page().cbo(this.value, this)
  },
}

/** By the labels that announce them: a field is required exactly while its label has the marker. */
const conditions = {
  isInsuranceField: requiresInsuranceFields,
  isWearField: (): boolean => requiresInsuranceFields() || (page().isInsEvent() && page().hasWearCalculation()),
  isDeductibleField: (): boolean => requiresInsuranceFields() && page().isFranchiseYes(),
  isLiabilityField: (): boolean => requiresInsuranceFields() && checkedOf('rbsCoverType')?.value === '0',
}

export function addChecks(): void {
  const { cbo, dtChck, rbsJa, insDateChck, rbs, isVinRequiredF } = page()
  const isDate = (value: string, field: Field): boolean => value === '' || dateIn(value, field) !== null
  const methods = { cbo, dtChck, rbsJa, insDateChck, isDate, rbs, isVinRequiredF, ...conditions }
  for (const [name, method] of Object.entries(methods)) addValidationMethod(name, method)
}
