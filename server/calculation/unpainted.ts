/** Paint comes by itself with a new part only for who has chosen so. All others can forget it. */
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { carPartOf } from './catalogue.ts'
import { chargesNewPart, type CostLine, type Costs } from './costs.ts'
import { isPainting, paintRatesOf } from './paint.ts'

/** In square decimetres. Smaller parts are often black, or not to be seen. */
const leastOfPanel = 40

/** One that was bought used may well have the colour of the vehicle. */
const needsPaint = ({ position }: CostLine): boolean =>
  (carPartOf(position)?.paint ?? 0) >= leastOfPanel && !position.signUsedPart

/** New parts of which nobody has said whether they are painted. */
export function unpaintedParts({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] {
  const painting = [
    ...contract.positions.filter(isPainting),
    ...lines.filter(({ paintHours }) => paintHours > 0).map(({ position }) => position),
  ]
  // A line without a part, or a lump sum, can stand for all painting.
  const isForAll = painting.some((position) => !carPartOf(position))
  if (isForAll || paintRatesOf(contract.costRateFactors).flatWage !== undefined) return []
  const painted = new Set(painting.map(({ processNumber }) => Number(processNumber)))
  return lines
    .filter((line) => chargesNewPart(line) && needsPaint(line) && !painted.has(Number(line.position.processNumber)))
    .map(({ name }) => textIn(language, name))
}
