/** Typed numbers on a page: the unit that may stand with one, and why one is refused. */
import type { Notation, TypedNumber } from '../../shared/typedNumber.ts'

type Maybe<Value> = Value | null | undefined

/** Of the units to choose from, only the chosen one stands beside the field. */
function isUnchosen(text: Node): boolean {
  const choice = text.parentElement?.closest('label')?.control
  return choice instanceof HTMLInputElement && choice.type === 'radio' && !choice.checked
}

/** A row may hold several fields, each with a unit of its own. */
function isOfAnother(text: Node, field: HTMLInputElement): boolean {
  const labelled = text.parentElement?.closest('label')?.control
  const place = text.parentElement?.closest('.rateInput')
  const isTyped = labelled instanceof HTMLInputElement && !['radio', 'checkbox'].includes(labelled.type)
  return (isTyped && labelled !== field) || (!!place && !place.contains(field))
}

function textsIn(place: Element | null, field: HTMLInputElement): string[] {
  const texts: string[] = []
  const walker = place && document.createTreeWalker(place, NodeFilter.SHOW_TEXT)
  while (walker?.nextNode()) {
    const text = walker.currentNode
    if (!isUnchosen(text) && !isOfAnother(text, field)) texts.push(text.nodeValue!)
  }
  return texts
}

/** What is written around a field: its labels, and what shares its place. */
const textAround = (field: HTMLInputElement): string =>
  [
    ...[...(field.labels ?? [])].flatMap((label) => textsIn(label, field)),
    ...textsIn(
      field.closest('.rateRow, .zidAdExtSelInputRow') ?? (field.closest('label') ?? field).parentElement,
      field,
    ),
    field.closest('td')?.dataset.label,
    field.ariaLabel,
    // In a table its sign may stand nowhere.
    field.matches('.zidAdExtSelPercentage') && '%',
  ].join(' ')

/** "140 kW" is a number where "kW" stands beside the field. Beside a percentage an amount of money is none. */
export function unitFor(text: string, field: Maybe<Element>): string | undefined {
  const [word] = /[^\d\s.,'’-][^\d\s]*$/.exec(text.trim()) ?? []
  if (!word || !field || !('labels' in field)) return undefined
  const around = textAround(field as HTMLInputElement).split(/[\s():]+/)
  return around.includes(word) ? word : around.includes('%') ? '%' : undefined
}

/** A message key with its parameters. */
type NumberProblem = readonly [key: string, parameters: readonly (string | number)[]]

/** Why a text is no number for a field with so many decimals; null for a number, and for an empty text. */
export function numberProblem(read: TypedNumber, { decimal, group }: Notation, decimals: number): NumberProblem | null {
  if (typeof read !== 'string') return null
  if (decimals === 0) return ['zozavarudu.lbl.msgErrorInvalidInt', [group]]
  if (read === 'decimals') return ['zozavarudu.lbl.msgErrorTooManyDecimals', [decimals]]
  const key = read === 'ambiguous' ? 'AmbiguousNumber' : 'InvalidFloat'
  return [`zozavarudu.lbl.msgError${key}`, [group, decimal, decimals]]
}
