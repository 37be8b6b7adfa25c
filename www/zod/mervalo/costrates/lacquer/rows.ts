/** What the rows of all lacquer tabs are made with. */
import {
  addMandatory,
  addReadOnly,
  labelText,
  type Descriptor,
  type Factor,
  type FactorTab,
  type LacquerFactorName,
  type ByLacquerFactor,
} from '../costratesBase.ts'

/** The list that is meant for this tab. */
export const listFor = <Item>({ prefix }: FactorTab, lists: ByLacquerFactor<Item> | undefined): Item[] =>
  lists?.[prefix as LacquerFactorName] ?? []

/** Adds a step to those that run before the rows are made. */
export function beforeRows(tab: FactorTab, step: (factor: Factor) => void): void {
  const earlier = tab.createBefore
  tab.createBefore = (factor) => {
    earlier?.(factor)
    step(factor)
  }
}

/** A box around some rows; none when the factor holds none of them. */
export function boxedGroup(tab: FactorTab, id: string, members: Descriptor[]): Descriptor {
  tab.groups.push(members)
  beforeRows(tab, (factor) => (factor[id] = tab.createRows(members)))
  const show = members.some((member) => member.id in tab.factor)
  return { id, type: 'group', classE: 'groupWithBorder groupWithoutLegend', inputOnly: true, show }
}

/** A number that is mandatory while its choice is made, and read-only otherwise. */
export const tiedNumber = (tab: FactorTab, id: string, isChosen: boolean, more?: Partial<Descriptor>): Descriptor =>
  tab.number(id, {
    classE: `${addMandatory(isChosen)} virtualKeyboard float`,
    readOnly: addReadOnly(isChosen),
    ...more,
  })

/** For a field that the text of its radio names. */
export const withoutLabel = (id: string): Partial<Descriptor> => ({ inputOnly: true, caption: labelText(id) })

/** Takes the factor's own `<property>Min` and `<property>Max` as bounds; 0 stands for none. */
export function takeBounds(tab: FactorTab, property: string, ends: ('Min' | 'Max')[] = ['Min', 'Max']): void {
  const interval = tab.rules[property]?.interval
  for (const end of ends) {
    const bound = Number(tab.factor[property + end])
    if (interval && bound) interval[end === 'Min' ? 'min' : 'max'] = bound
  }
}
