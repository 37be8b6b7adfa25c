/*
 * Enters values into the fields of a drawn page as a user would, and reads what they show. Fields
 * are found through their labels, so one without a label is passed over. Every way of entering
 * ends with finishEditing, so that one entry is done before the next begins.
 */
import { finishEditing } from '../fields/useSaving.ts'
import { leave, type } from './showPage.ts'

type Field = HTMLInputElement | HTMLSelectElement

const fieldsIn = (root: HTMLElement): Field[] =>
  [...root.querySelectorAll('label')].flatMap(({ control }) => (control ? [control as Field] : []))

/**
 * The value of a radio button is the same whether it is chosen or not, so its checked state is
 * taken instead.
 */
const valueOf = (field: Field): string =>
  field.type === 'radio' ? String((field as HTMLInputElement).checked) : (field.ariaChecked ?? field.value)

/** What the fields of a page show, each with its label. */
export const entriesIn = (root: HTMLElement): [label: string, value: string][] =>
  fieldsIn(root).map((field) => [field.labels![0]!.innerText.trim(), valueOf(field)])

export async function choose(list: HTMLSelectElement, index: number): Promise<void> {
  // Setting the index from code fires no event, so the change has to be dispatched by hand.
  list.selectedIndex = index
  list.dispatchEvent(new Event('change', { bubbles: true }))
  await finishEditing()
}

export async function write(field: HTMLInputElement, text: string): Promise<void> {
  await type(field, text)
  await leave(field)
  await finishEditing()
}

async function fill(field: Field, number: number): Promise<void> {
  if (field instanceof HTMLSelectElement) {
    const last = field.options.length - 1
    // With four options this picks index 3, or index 2 when 3 is chosen already, so that the
    // choice differs from the present one.
    return choose(field, field.selectedIndex === last ? last - 1 : last)
  }
  if (field.type === 'radio' || field.role === 'switch') {
    field.click()
    return finishEditing()
  }
  if (field.type === 'range') return write(field, '1')
  if (field.classList.contains('dateinput')) return write(field, '02/03/2020')
  return write(field, field.inputMode ? String(number) : `Text ${number}`)
}

/** Enters something new in each field of a page, also in those that only come up by an entry. */
export async function fillFields(root: HTMLElement): Promise<void> {
  const filled = new Set<Field>()
  const isOpen = (field: Field): boolean => !field.disabled && !('readOnly' in field && field.readOnly)
  const next = (): Field | undefined => fieldsIn(root).find((field) => !filled.has(field) && isOpen(field))
  // The search starts over after each entry, since an entry can bring up or unlock fields. The set
  // lets the loop end: no element is filled twice.
  for (let field = next(); field; field = next()) {
    filled.add(field)
    const before = valueOf(field)
    await fill(field, filled.size)
    // A list may only lead to further fields.
    if (valueOf(field) === before && field.type !== 'radio' && !(field instanceof HTMLSelectElement))
      throw new Error(`"${field.labels?.[0]?.innerText}" took no entry`)
  }
}
