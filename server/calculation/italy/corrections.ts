/** What is added to an Italian calculation afterwards: the bench and the work logic. Each is known by the code in its `partNumber`. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { isPrePress } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/variantFormula.ts'
import { valueOf, type CostRates } from '../../costRates/rates.ts'
import { entryOf } from '../../joinTables.ts'
import type { Text } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { italiaWorkbench } from '../../sampleCar/italianTimes.ts'
import { limited, limitedBeside } from '../adjustments/basis.ts'
import { nameOf } from '../catalogue.ts'
import type { CostLine } from '../costs.ts'
import { isDoneBefore, isWasteDisposal } from '../earlierDefects.ts'
import { isHailRepair } from '../hail/dentWork.ts'
import { inputTypes } from '../../inputTypes.ts'
import { cents, percentOf, sum } from '../money.ts'
import { isPainting, paintRatesOf } from '../paint.ts'
import { impliedPositions, isWanted } from '../relatedWork.ts'
import { paidAs } from '../trade.ts'
import { wageOf } from '../work.ts'
import { workLogicDataOf } from './workLogic.ts'

interface Correction {
  /** The part that it belongs to. */
  part?: Text
  /** Negative for what is taken off. */
  hours?: number
  paintHours?: number
  price?: number
}
type Rule = (position: RepairPosition, contract: Contract) => Correction | undefined

const DESELECTED = 3
const hoursPerSharedPart = 0.2
/** Where the rates name no percentage. */
const wasteDisposal = 18
const disposalShare = ({ VevavCalculationFactor: factor }: CostRates): number | undefined =>
  valueOf(factor?.wasteDisposalCostsPercValue)
const disposalLimit = ({ VevavCalculationFactor: factor }: CostRates): unknown => factor?.wasteDisposalCostsMaxValue

const benchPrices: Record<string, number> = {
  traditional: italiaWorkbench.defaultPriceTrad,
  universal: italiaWorkbench.defaultPriceUniv,
}

const timeOf = ({ italiaTime, time }: RepairPosition): number => valueOf(italiaTime) ?? valueOf(time) ?? 0
const counts = ({ italiaWorkLogicPositionType }: RepairPosition): boolean => italiaWorkLogicPositionType !== DESELECTED

type List = 'sameParts' | 'adjacentMetal' | 'commonTimes'
type Lists = ReturnType<typeof workLogicDataOf>

/** A deduction ends with the work on its part. */
const forPart =
  <Name extends List>(list: Name, hoursOf: (row: Lists[Name][number], contract: Contract) => number): Rule =>
  ({ processName }, contract) => {
    const [en, de] = (['en', 'de'] as const).map((language) =>
      (workLogicDataOf(contract, language)[list] as Lists[Name][number][]).find(({ partNo }) => partNo === processName),
    )
    const hours = en ? hoursOf(en, contract) : 0
    if (!hours) return undefined
    return { part: { en: en!.description, de: de!.description }, hours: -hours }
  }

/** Of the neighbouring panels one takes its full time. */
function firstNeighbour(contract: Contract): string | undefined {
  const chosen = contract.positions
    .filter((own) => own.type === inputTypes.ITALIA_POST_CALC && own.partNumber === 'B0002' && counts(own))
    .map(({ processName }) => processName)
  return workLogicDataOf(contract).adjacentMetal.find(({ partNo }) => chosen.includes(partNo))?.partNo
}

/** Dents that are painted after pressing can have their paint in one amount with it. */
const isPainted = (contract: Contract): boolean =>
  [...contract.positions, ...impliedPositions(contract)].some(
    (own) => isWanted(own) && ((isPainting(own) && own.lacquerLevel !== 0) || (isHailRepair(own) && isPrePress(own))),
  )

const rules: Record<string, Rule> = {
  // Its amount names the kind of work.
  99999: (position) => ({
    price: valueOf(position.price) ?? entryOf(benchPrices, position.processName ?? ''),
    hours: timeOf(position),
  }),
  '9999A': (position) => ({ hours: timeOf(position) }),
  '9999B': (position) => ({ hours: timeOf(position) }),
  99991: ({ amount }, contract) => ({
    paintHours: sum(
      workLogicDataOf(contract).adjacentPaintPositions.map((own) => (amount === 1 ? own.complete : own.partial)),
    ),
  }),
  SHADE: (_, contract) => (isPainted(contract) ? { paintHours: 0.4 } : undefined),
  WASTE: (_, { costRateFactors }) => ({ price: limited(wasteDisposal, 0, disposalLimit(costRateFactors)) }),
  B0001: forPart('commonTimes', ({ time }) => time),
  B0002: forPart('adjacentMetal', ({ partNo }, contract) =>
    partNo === firstNeighbour(contract) ? 0 : hoursPerSharedPart,
  ),
  B0003: forPart('sameParts', ({ count }) => (count - 1) * hoursPerSharedPart),
  // Some type it as less than nothing, as the result shows it.
  B0004: (position) => ({ hours: -Math.abs(timeOf(position)) }),
}

/** Each new part of a condition report has its share of the disposal. */
const isPaidBefore = (position: RepairPosition, contract: Contract): boolean =>
  isDoneBefore(position, contract) &&
  !(position.partNumber === 'WASTE' && disposalShare(contract.costRateFactors) !== undefined)

export function correctionLinesOf(position: RepairPosition, contract: Contract): Partial<CostLine>[] {
  const isCounted = counts(position) && !isPaidBefore(position, contract)
  const correction = isCounted && entryOf(rules, position.partNumber ?? '')?.(position, contract)
  if (!correction) return []
  const { part, hours = 0, paintHours = 0, price = 0 } = correction
  const own = nameOf(position)
  const [wage, paintWage] = [
    wageOf(paidAs(position), contract.costRateFactors),
    paintRatesOf(contract.costRateFactors).wage,
  ]
  return [
    {
      name: part ? { en: `${own.en}: ${part.en}`, de: `${own.de}: ${part.de}` } : own,
      unitPrice: price,
      additional: cents(price),
      ...(hours && { hours, wage, labor: cents(hours * wage) }),
      ...(paintHours && { paintHours, paintWage, paintLabor: cents(paintHours * paintWage) }),
    },
  ]
}

/** The disposal of what is replaced costs a share of the new parts, where the rates name one. Its limit is that of all defects together. */
export function disposalOf(parts: number, { costRateFactors, earlierDefects }: Contract): number | undefined {
  const [percent, most] = [disposalShare(costRateFactors), disposalLimit(costRateFactors)]
  return percent === undefined ? undefined : limitedBeside(earlierDefects?.disposal, percentOf(parts, percent), 0, most)
}

export function withWasteDisposal(lines: CostLine[], contract: Contract): CostLine[] {
  const price = disposalOf(sum(lines.map(({ parts }) => parts)), contract)
  return price === undefined
    ? lines
    : lines.map((line) =>
        isWasteDisposal(line) && line.additional !== 0 ? { ...line, unitPrice: price, additional: price } : line,
      )
}
