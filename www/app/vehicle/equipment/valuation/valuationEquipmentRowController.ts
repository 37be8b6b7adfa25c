/*
 * Derives what one row of the valuation's equipment list shows, and stores what is entered there.
 * The getters read the inputs afresh at every access, so nothing of the item is copied and a
 * changed prop shows through. Edits from the row and from the dialog take the same way, through
 * patchEquipment to storeFn, which is why the dialog is handed that very function. The one state
 * held here is a picked date, tied to the install date it was picked over.
 */
import { nextTick, ref, type Ref } from 'vue'
import { readStrictly, type LocaleSettings } from '../../../fields/dateFormats.ts'
import { isRefusal } from '../../../fields/useSaving.ts'
import type { DatePattern } from '../../../shell/config.ts'
import type { Option } from '../../../shell/types.ts'
import type { Equipment } from '../equipment.ts'

const selectionPath = 'valuation_residual_value_sel'
const residualValueFields: Partial<Record<string, string>> = {
  ZAV: 'valuation_zav_residual_value',
  ASSESSOR: 'valuation_residual_value',
  ASSESSOR_TABLE: 'valuation_residual_value',
}

export interface ValuationEquipmentDialogOptions {
  manual: boolean
  equipment: Equipment
  comboBoxes: Partial<Record<string, Option[]>>
  grossValues: boolean
  firstRegDate: Date | undefined
  patchEquipment: (path: string, value: unknown) => Promise<unknown>
  locale: LocaleSettings
}

export interface ValuationEquipmentRowInputs {
  equipment: Equipment
  /** Amounts are gross. */
  amountType?: boolean
  manual?: boolean | string
  /** How the ids of the dialog's inputs begin. */
  idPrefix?: string
  comboBoxes: Partial<Record<string, Option[]>>
  firstRegDate?: Date
  locale?: LocaleSettings
  /** Stores a field and merges the answer into the item. It tells the user of a failure. */
  storeFn: (edit: { equipment: Equipment; path: string; value: unknown }) => Promise<unknown>
  openEditValuationEquipmentModal: (options: ValuationEquipmentDialogOptions) => Promise<unknown>
}

/** The first pattern that matches the text reads it. */
export function readFittingDate(text: string | null | undefined, patterns: readonly DatePattern[]): Date | undefined {
  // A missing text is tested as an empty one. The order of the patterns decides: if the first
  // match cannot be read by its format, no later one is tried.
  const pattern = patterns.find(({ regex }) => new RegExp(regex).test(text ?? ''))
  return pattern && readStrictly(text ?? '', pattern.format)
}

/** One item of equipment in the valuation. It follows its inputs, which are the props of the row. */
export class ValuationEquipmentRowController {
  readonly #inputs: ValuationEquipmentRowInputs
  readonly #datePatterns: readonly DatePattern[]
  /** Holds until the item gets another install date. */
  readonly #pickedDate: Ref<{ date: Date | undefined; replaces: string | undefined } | undefined> = ref()

  readonly datePickerPopupApi = {
    set1stRegDate: async (): Promise<void> => {
      // Lets pending updates of the props land first, since the next line reads both the first
      // registration and the install date.
      await nextTick()
      this.#pickedDate.value = { date: this.#inputs.firstRegDate, replaces: this.installDate }
    },
  }

  constructor(inputs: ValuationEquipmentRowInputs, datePatterns: readonly DatePattern[]) {
    this.#inputs = inputs
    this.#datePatterns = datePatterns
  }

  get priceTypeSuffix(): '_gross' | '' {
    return this.#inputs.amountType ? '_gross' : ''
  }

  get installDate(): string | undefined {
    return this.#inputs.equipment.getProperty('valuation_install_date')
  }

  get fittingDate(): Date | undefined {
    const picked = this.#pickedDate.value
    // A date picked over install date '2019-04' counts until the item holds, say, '2020-01'; then
    // the item's own text is read again. A pick without a first registration gives undefined.
    if (picked && picked.replaces === this.installDate) return picked.date
    return readFittingDate(this.installDate, this.#datePatterns)
  }

  get devaluation(): Option | undefined {
    const { comboBoxes, equipment } = this.#inputs
    const types = comboBoxes.decrease_type ?? []
    // The first type stands in while the item has no code. A code that the list lacks gives
    // undefined, not the first type.
    const code = equipment.getProperty('valuation_decrease_type_code') ?? types[0]?.code
    return types.find((type) => type.code === code)
  }

  get price(): number | undefined {
    return this.#amount('valuation_original_price')
  }

  /** The residual value that the item's selection names. */
  get residualValue(): { source: string; amount: number } | undefined {
    const source = this.#inputs.equipment.getProperty<string>(selectionPath) ?? ''
    const field = residualValueFields[source]
    const amount = field && this.#amount(field)
    return amount ? { source, amount } : undefined
  }

  #amount(field: string): number | undefined {
    // With gross amounts, 'valuation_original_price' is read as 'valuation_original_price_gross'.
    // Number turns an undefined value into NaN, and the `||` makes undefined of NaN and of 0
    // alike.
    return Number(this.#inputs.equipment.getProperty(field + this.priceTypeSuffix)) || undefined
  }

  readonly patchEquipment = async (path: string, entered: unknown): Promise<unknown> => {
    const { equipment, storeFn, idPrefix = 'valuation_equipment' } = this.#inputs
    // Clearing the selection stores 'ZAV'; other fields are stored as entered, also when emptied.
    const value = path === selectionPath ? entered || 'ZAV' : entered
    const answer = await storeFn({ equipment, path, value })
    if (path === selectionPath && value === 'ASSESSOR' && !isRefusal(answer)) {
      await nextTick()
      // Both groups are tried, since the inputs do not say which one the item is shown in; an id
      // that is not on the page is passed over.
      for (const group of ['optional', 'additional']) {
        const id = `${idPrefix}.${group}.input_text.valuation_residual_value_percentage`
        const percentage = document.getElementById(id) as HTMLInputElement | null
        percentage?.focus()
        // The assessor's own value takes the place of the one that is there, which the field writes anew for typing.
        await nextTick()
        percentage?.select()
      }
    }
    return answer
  }

  /**
   * patchEquipment stores to the item of the row, so the item passed in has to be that one.
   */
  async editValuationEquipment(equipment: Equipment): Promise<void> {
    const { manual, comboBoxes, amountType, firstRegDate, locale = {} } = this.#inputs
    await this.#inputs.openEditValuationEquipmentModal({
      manual: manual === true || manual === 'true',
      equipment,
      comboBoxes,
      grossValues: Boolean(amountType),
      firstRegDate,
      patchEquipment: this.patchEquipment,
      locale,
    })
  }
}
