import { withNote } from '../language.ts'
import { carGroups, carWork } from '../sampleCar/sampleCar.ts'
import type { CostLine } from './costs.ts'

const groupOf = ({ name, position }: CostLine) =>
  name.typed === undefined ? carWork.get(Number(position.processNumber))?.group : undefined

/** Both doors of a side have a handle, and both bumpers a sensor. Whoever pays would take the second one for a mistake. */
export function toldApart(lines: readonly CostLine[]): CostLine[] {
  const sameNamed = Map.groupBy(lines, ({ name }) => name.de)
  return lines.map((line) => {
    const groups = new Set(sameNamed.get(line.name.de)!.flatMap((own) => groupOf(own) ?? []))
    const group = groups.size > 1 && carGroups.find(({ key }) => key === groupOf(line))
    return group ? { ...line, name: withNote(line.name, { en: group.english, de: group.german }) } : line
  })
}
