/**
 * The rates say which rules of the work logic are in use. A rule that is switched on gets the positions that its dialog would give it,
 * and one that is switched off loses them, so that the two never disagree.
 */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../../contracts/contract.ts'
import { inputTypes } from '../../inputTypes.ts'
import { workLogicDataOf } from './workLogic.ts'

/** The value of `italiaWorkLogicPositionType` for a position that no user has chosen. */
const AUTOMATIC = 1

type Lists = ReturnType<typeof workLogicDataOf>
type Correction = Pick<RepairPosition, 'processName' | 'amount'>

const named = (rows: { partNo: string; count?: number }[]): Correction[] =>
  rows.map(({ partNo, count }) => ({ processName: partNo, ...(count && { amount: count }) }))

/** By the box in the rates: the codes of its positions, and those that it has where nobody has chosen others. */
const rules: Record<string, [items: string[], offered: (lists: Lists, contract: Contract) => Correction[]]> = {
  isSurchargePaintingNeighbouringParts: [
    ['99991'],
    ({ adjacentPaintPositions }) =>
      adjacentPaintPositions.length > 0 ? [{ processName: 'solvenra.lbl.adjacentPaint.surcharge', amount: 1 }] : [],
  ],
  isSurchargeWasteDisposalCosts: [
    ['WASTE'],
    (_, { positions }) =>
      positions.some(({ repairCode }) => repairCode === 'E')
        ? [{ processName: 'solvenra.lbl.wasteDisposalCosts' }]
        : [],
  ],
  isSurchargeDifferingColourShades: [
    ['SHADE'],
    ({ adjacentPaintPositions }) =>
      adjacentPaintPositions.length > 0 ? [{ processName: 'solvenra.lbl.differentShade.surcharge' }] : [],
  ],
  isDeductionIdenticalParts: [['B0003'], ({ sameParts }) => named(sameParts)],
  isDeductionNeighbouringMetalParts: [['B0002'], ({ adjacentMetal }) => named(adjacentMetal)],
  isDeductionCommonWork: [
    ['B0001', 'B0004'],
    ({ commonTimes }) => named(commonTimes.map(({ partNo }) => ({ partNo }))),
  ],
}

const isOn = ({ costRateFactors }: Contract, flag: string): boolean =>
  costRateFactors.VevavCalculationFactor?.[flag] === true

/**
 * Whoever has chosen among the parts of a rule, or has deselected one, has the say about these. A part that comes later is selected at first, as in
 * the dialog.
 */
export function followWorkLogic(before: Contract, contract: Contract): void {
  for (const [flag, [items, offered]] of Object.entries(rules)) {
    const isOwn = ({ type, partNumber }: RepairPosition): boolean =>
      type === inputTypes.ITALIA_POST_CALC && items.includes(partNumber ?? '')
    const isAutomatic = ({ italiaWorkLogicPositionType: kind }: RepairPosition): boolean => kind === AUTOMATIC
    const [isInUse, wasInUse] = [isOn(contract, flag), isOn(before, flag)]
    const { automatic = [], chosen = [] } = Object.groupBy(contract.positions.filter(isOwn), (own) =>
      isAutomatic(own) ? 'automatic' : 'chosen',
    )
    const decided = chosen.length > 0 ? offered(workLogicDataOf(before), before) : []
    const isIn = (corrections: Correction[], { processName }: Correction): boolean =>
      corrections.some((other) => other.processName === processName)
    const wanted = (isInUse ? offered(workLogicDataOf(contract), contract) : []).filter(
      (own) => !isIn(chosen, own) && (isIn(automatic, own) || !isIn(decided, own)),
    )

    const isSame = (own: RepairPosition, { processName, amount }: Correction): boolean =>
      own.processName === processName && own.amount === amount
    const stays = (own: RepairPosition): boolean =>
      !isOwn(own) || (isAutomatic(own) ? wanted.some((other) => isSame(own, other)) : isInUse || !wasInUse)
    const kept = contract.positions.filter(stays)
    const missing = wanted.filter((correction) => !kept.some((own) => isOwn(own) && isSame(own, correction)))
    contract.positions = [
      ...kept,
      ...missing.map((correction): RepairPosition => ({
        type: inputTypes.ITALIA_POST_CALC,
        processNumber: 0,
        repairCode: 'N',
        partNumber: items[0],
        ...correction,
        italiaWorkLogicPositionType: AUTOMATIC,
        lnr: (contract.lastNumber += 1),
      })),
    ]
  }
}
