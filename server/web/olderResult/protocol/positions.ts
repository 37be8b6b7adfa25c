/** The contract's positions as they were entered. Each stands in one list. */
import type {
  EnteredRow,
  ProtocolRecord,
} from '../../../../www/zod/mervalo/calculationResult/older/chapters/protocol/records.ts'
import type { RepairPosition } from '../../../../www/zod/zaziduvarureriv/model/records.ts'
import { nameOf } from '../../../calculation/catalogue.ts'
import { dentMethodOf } from '../../../calculation/hail.ts'
import { isHailRepair } from '../../../calculation/hail/dentWork.ts'
import { inputTypes } from '../../../inputTypes.ts'
import { dentsOf } from '../../../calculation/result/positions.ts'
import { entered } from '../../../calculation/work.ts'
import { valueOf } from '../../../costRates/rates.ts'
import type { ResultView } from '../view.ts'
import { textIn } from '../../../language.ts'

/**
 * The keys are the blocks that `dentMethodOf` can give, the values are names of members in the
 * protocol record. `listOf` returns these names and they end up as keys of the answer, so they
 * must match the record exactly.
 */
const hailLists = {
  HailPrePress: 'hailDamageProtocolDataJsonForCalcType1_10',
  HailGerComm: 'hailDamageProtocolDataJsonForCalcType1_13',
  HailBvat: 'hailDamageProtocolDataJsonForCalcType1_14',
} as const

/** A time in the contract's unit, or the flat wage that stands in its place. */
function workOf(position: RepairPosition, { unitsPerHour }: ResultView): number | undefined {
  // The kind of manual entry decides which field counts. A flat wage is money and is returned as
  // it is, so it must not be multiplied by the units. A flat amount that includes material gives
  // no value here.
  const { manualWorkTime, workFlatRate, supplementDifficulty, time, italiaTime } = position
  if (manualWorkTime === entered.flatWage) return valueOf(workFlatRate)
  if (manualWorkTime === entered.flatWithMaterial) return undefined
  // `italiaTime` steps in only when `time` is missing, not when it is 0. With ten units an hour
  // 0.5 becomes 5, and no time or a time of 0 leaves the cell empty.
  const hours = valueOf(manualWorkTime === entered.hardship ? supplementDifficulty : (time ?? italiaTime))
  return hours ? hours * unitsPerHour : undefined
}

/**
 * Turns a position into a row of a grid. The `|| undefined` drops 0 and null, so that such members
 * are missing from the answer instead of showing a zero.
 */
function rowOf(position: RepairPosition, view: ResultView): EnteredRow {
  const price = valueOf(position.price)
  // That of an Italian correction is a code, such as that of the bench for the kind of work.
  const amount = position.type === inputTypes.ITALIA_POST_CALC ? undefined : valueOf(position.amount)
  // A price without an amount counts as one piece, and so does a price of 0. With neither, the
  // cell stays empty.
  return {
    cakpRc: position.repairCode ?? undefined,
    cakpDvn: position.processNumber || undefined,
    cakpBenn: textIn(view.language, nameOf(position)),
    caprAnz: workOf(position, view),
    caprType: position.manualWorkTime || undefined,
    cakpBetrEinh: price,
    cakpAnz: amount ?? (price === undefined ? undefined : 1),
    cakpMass1: dentsOf({ position }) || undefined,
    cakpMass2: position.dentsSize || undefined,
  }
}

/**
 * The order of the checks matters, as the first that fits wins. A removed hail position must land
 * among the removed ones, and a hail position without a process number must not land among the
 * manual ones. In the last step any price, even 0, makes the position one with manual data.
 */
function listOf(position: RepairPosition, { contract }: ResultView) {
  if (position.type === inputTypes.REMOVED) return 'protocolSupressedRPs'
  if (isHailRepair(position)) return hailLists[dentMethodOf(position, contract).block]
  if (!position.processNumber) return 'manualPositionRPs'
  return position.manualWorkTime || valueOf(position.price) !== undefined ? 'manualDataRPs' : 'protocolInputRPs'
}

export function enteredPositionsOf(view: ResultView): ProtocolRecord {
  const { contract, language } = view
  const lineOf = (position: RepairPosition): string =>
    [position.repairCode, position.processNumber, textIn(language, nameOf(position))].filter(Boolean).join(' ')
  // Only lists that have a position get a group, so the others are missing from the record. Within
  // a list the order of the contract is kept. The two lists taken out here become lines of text,
  // and what is left in `grids` becomes rows.
  const { protocolInputRPs, protocolSupressedRPs, ...grids } = Object.groupBy(contract.positions, (position) =>
    listOf(position, view),
  )
  return {
    protocolCadvCount: contract.positions.length - (protocolSupressedRPs?.length ?? 0),
    protocolInputRPs: protocolInputRPs?.map(lineOf),
    protocolSupressedRPs: protocolSupressedRPs?.map(lineOf),
    ...Object.fromEntries(
      Object.entries(grids).map(([list, positions]) => [list, positions.map((position) => rowOf(position, view))]),
    ),
  }
}
