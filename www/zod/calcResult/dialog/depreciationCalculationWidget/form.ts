/** The fields of an open dialog: what they show, and how they follow each other. */
import { descriptionIndexes, type DepreciationMethod } from '../../../global/depreciationFormula.ts'
import { textOf, type Combos } from './content.ts'
import { allFields, fields, type Field, type FieldValue, type MemberValues } from './fields.ts'
import { formatInput, formatNumber, formatOutput, stringToNumber } from './notation.ts'

export type SharedAmount = 'vw' | 'np' | 'rk'

/**
 * The methods that have all three shared amounts. BVSK has none of them.
 */
const sharing = ['MFM', 'HW', 'RS'] as const
const sharedAmounts: SharedAmount[] = ['vw', 'np', 'rk']
/**
 * Gives `HW_RKFAKTOR` for HW and `rk`, and must match the ids in `fields`.
 */
const sharedId = (method: string, amount: SharedAmount): string => `${method}_${amount.toUpperCase()}FAKTOR`

/**
 * Blank text and `null` become not-a-number, because `Number` would make them 0 and an empty field
 * would pass as an entry.
 */
const numberOf = (value: FieldValue): number => (String(value ?? '').trim() ? Number(value) : Number.NaN)

export class CalculatorForm {
  readonly #content: HTMLElement
  readonly #descriptions: Combos['descriptions']

  /**
   * The content must already hold the whole markup, since the listeners are attached to its
   * elements at once.
   */
  constructor(content: HTMLElement, descriptions: Combos['descriptions']) {
    this.#content = content
    this.#descriptions = descriptions
    for (const field of allFields) this.#serve(field)
    for (const method of sharing) for (const amount of sharedAmounts) this.#share(method, amount)
  }

  /** Null for a selection that the constants lack. */
  #find(id: string): HTMLInputElement | null {
    return this.#content.querySelector(`#${id}`)
  }

  #serve(field: Field): void {
    const control = this.#find(field.slider?.id ?? field.id)
    if (field.kind === 'amount') {
      control!.addEventListener('input', () => control!.classList.remove('error'))
      control!.addEventListener('blur', () => formatOutput(control!))
      control!.addEventListener('focus', () => {
        formatInput(control!)
        // Rewriting the text has moved the cursor, and an amount is mostly typed anew.
        control!.select()
      })
    } else if (field.slider) {
      // An age slider moves the ages of all three methods that have one; any other slider moves
      // just its own field.
      const moved = field.kind === 'age' ? allFields.filter(({ kind }) => kind === 'age') : [field]
      control!.addEventListener('input', () => {
        const value = control!.valueAsNumber
        for (const own of moved) this.#show(own, value)
      })
    }
  }

  /** Merely passing through a field must not level the amounts that the methods were preset with. */
  #share(method: string, amount: SharedAmount): void {
    // While the user types, the raw text is copied. On `change` it is formatted first and copied
    // again, so the other fields end up with the same formatted text.
    const source = this.#find(sharedId(method, amount))!
    source.addEventListener('input', () => this.cloneValues(method, amount))
    source.addEventListener('change', () => {
      formatOutput(source)
      this.cloneValues(method, amount)
    })
  }

  cloneValues(method: string, amount: SharedAmount): void {
    const source = this.#find(sharedId(method, amount))
    // A method without this amount, such as BVSK, has no such field, and nothing is copied.
    if (!source) return
    for (const other of sharing.filter((own) => own !== method)) {
      const target = this.#find(sharedId(other, amount))!
      // Setting a value by script fires no `input` event, so the copies don't set off further
      // copying.
      target.value = source.value
      target.classList.remove('error')
    }
  }

  /** A value without a description leaves the last one. */
  describe({ slider }: Field, value: number | string): void {
    // Works only for a field whose slider has a description, which are `extentField` and
    // `classField`.
    const { factor, id } = slider!.description!
    const index = descriptionIndexes[factor](value)
    if (index === undefined) return
    const name = this.#descriptions[factor]?.[index]
    // An index whose description is empty clears the text, unlike a value that has no index.
    this.#find(id)!.textContent = name ? textOf(`option.${name}`) : ''
  }

  #show(field: Field, value: FieldValue): void {
    const { kind, slider } = field
    const element = this.#find(field.id)
    const given = numberOf(value)
    if (element instanceof HTMLSelectElement) {
      // Compared as numbers, so 0.5 finds an option "0.50". When none fits, the selection stays as
      // it was.
      const option = [...element.options].find((own) => Number(own.value) === given)
      if (option) option.selected = true
    } else if (slider) {
      // A plain slider without a value falls back to its minimum. An age does not, so `check` can
      // still find it missing.
      const number = kind === 'slider' && Number.isNaN(given) ? slider.min : given
      formatNumber(number, element, { decimalPlaces: slider.decimals })
      // The range input limits itself to its ends: an age of 130 leaves the slider at 120 while
      // the text says 130. Not-a-number is kept away from it, as that would move the slider to its
      // middle.
      if (!Number.isNaN(number)) this.#find(slider.id)!.valueAsNumber = number
      if (slider.description) this.describe(field, number)
      element!.classList.remove('error')
    } else formatNumber(given, element)
  }

  show(values: MemberValues): void {
    for (const field of allFields) this.#show(field, values[field.member])
  }

  /** A slider counts by its value text, which may lie beyond its end. */
  read(method: DepreciationMethod): MemberValues {
    // All but selections come back as numbers. `mwert` does too, after its commas are removed, so
    // "1,000" gives 1000. Other selections keep their option's text.
    const valueOf = ({ id, kind, member }: Field): FieldValue => {
      const text = this.#find(id)?.value
      if (kind !== 'selection') return stringToNumber(text!)
      return member === 'mwert' ? numberOf(text?.replaceAll(',', '')) : text
    }
    return Object.fromEntries(fields[method].map((field) => [field.member, valueOf(field)]))
  }

  /** Marks the method's fields that hold no number or a negative amount, and tells whether all are in order. */
  check(method: DepreciationMethod): boolean {
    const values = this.read(method)
    // Zero passes; a blank field does not. A selection that isn't in the dialog also counts as
    // wrong, though there is no element to mark.
    const wrong = fields[method].filter(({ member, kind }) => {
      const value = numberOf(values[member])
      return Number.isNaN(value) || (kind === 'amount' && value < 0)
    })
    for (const { id } of wrong) this.#find(id)?.classList.add('error')
    return wrong.length === 0
  }

  /**
   * Read from the elements each time, so it is what the user sees, with the number as it was
   * formatted.
   */
  get result(): { result: number; selectedAlgorithm: string } {
    return {
      result: stringToNumber(this.#find('result')!.value),
      selectedAlgorithm: this.#find('selectedAlgorithm')!.value,
    }
  }

  /**
   * Without `isExcluded` the mark of an earlier result is removed. The method is stored beside the
   * number because `result` gives both back for the save.
   */
  showResult(result: number, method: string, isExcluded = false): void {
    formatNumber(result, this.#find('result'))
    this.#find('result')!.classList.toggle('depreciationExcluded', isExcluded)
    this.#find('selectedAlgorithm')!.value = method
  }
}
