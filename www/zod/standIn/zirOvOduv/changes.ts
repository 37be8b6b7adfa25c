/** What the component does to the positions. The store reports each change, and so has it saved. */
import { isAbsent } from '../../global/values.ts'
import type { GoodwillChoice } from '../../zaziduvarureriv/controller/guaranteeGoodwillSystemController.ts'
import { eventCoordinator } from '../../zaziduvarureriv/controller/neighbours.ts'
import {
  fitLevel,
  followWork,
  isNoPaint,
  levelWorkAt,
  paintLevelFor,
  proposedLevel,
  type LevelsByWork,
} from '../../zaziduvarureriv/controller/positionsController/automaticPaint.ts'
import {
  workWithPaint,
  type PaintedWork,
} from '../../zaziduvarureriv/controller/positionsController/automaticPaintFormula.ts'
import { endInResult } from '../../zaziduvarureriv/controller/positionsController/italiaOverwrites.ts'
import {
  createNewDefaultPosition,
  updatePartNameAndZodInfo,
} from '../../zaziduvarureriv/controller/positionsController/newPositions.ts'
import { getConflictingRcs } from '../../zaziduvarureriv/controller/positionsController/repairCodes.ts'
import { applyGoodwillRate } from '../../zaziduvarureriv/controller/goodwillMaterial.ts'
import { refuseDeletedPaint } from '../../zaziduvarureriv/controller/positionsController/paintInDialogs.ts'
import {
  addPosition,
  changePosition,
  removePosition,
} from '../../zaziduvarureriv/controller/positionsController/store.ts'
import { activityRelatedData } from '../../zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../../zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import type { Dvn, PositionsInGroup, RepairCode, RepairPosition } from '../../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../zaziduvarureriv/model/selectablePartsData.ts'
import { vehicleDependentData } from '../../zaziduvarureriv/model/vehicleDependentData.ts'
import { writePositions } from '../../zaziduvarureriv/presenter/positionDetails/opelGoodwillPosDetails/positions.ts'
import type { GoodwillAction } from '../../zaziduvarureriv/util/goodwillActionTable.ts'
import { state, type Side } from './state.ts'

const { getPositionByDvnAndRc: positionOf } = positionsData

/** The values of `manualWorkTime`. */
export const timeKinds = { standard: 0, typed: 1 } as const

const report = (): void => eventCoordinator().positionsModified(false)

const workOf = (dvn: Dvn): PaintedWork | null => levelWorkAt(dvn, positionsData.positionsByProcessNumber[dvn] ?? {})

/** What was entered for the work, such as a price, returns with it after a change of mind. */
const givenUp = new Map<string, RepairPosition>()

function giveUp(dvn: Dvn, code: RepairCode): void {
  const position = positionOf(dvn, code)
  if (!position) return
  givenUp.set(`${dvn}${code}`, position)
  removePosition(position.internalId, true)
}

/** Work that excludes the new one goes, but not before that is there: the paint that came with it follows the new one. */
function choose(side: Side, code: RepairCode, paintedWork?: PaintedWork): void {
  const { part, dvn, polygon } = side
  if (positionOf(dvn, code)) return
  const position = { ...createNewDefaultPosition(part, dvn, code), ...givenUp.get(`${dvn}${code}`) }
  Object.assign(position, { constructionGroupKey: state.group!.key, polygon: Number(polygon) })
  if ('LM'.includes(code)) position.lacquerLevel = proposedLevel(position, workOf(dvn))
  if (paintedWork) followWork(position, paintedWork)
  updatePartNameAndZodInfo(position, null, null, null, part)
  addPosition(position, true)
  for (const other of getConflictingRcs(code)) giveUp(dvn, other)
}

/** Where the user has chosen so in his settings. */
function addPaint(side: Side, chosen: RepairCode): void {
  if (!configurationData.lacquerAutomatics) return
  const { part, dvn, codes } = side
  const work = workWithPaint(
    codes.filter((code) => positionOf(dvn, code)),
    codes,
  )
  if (work === chosen && paintLevelFor(part, work) !== null) choose(side, 'L', work)
}

/** Of each part, for who changes his mind. */
const paintLevels = new Map<Dvn, LevelsByWork>()

/** Another paint method has numbers of its own. */
export const forgetPaintLevels = (): void => paintLevels.clear()

function withOwnPaintFitting(dvn: Dvn, changeWork: () => void): void {
  const paintOf = (): RepairPosition | null => positionOf(dvn, 'L') ?? positionOf(dvn, 'M')
  const [former, before] = [workOf(dvn), paintOf()]
  changeWork()
  const paint = paintOf()
  if (isNoPaint(paint) && former === 'I' && workOf(dvn) !== former) return void removePosition(paint.internalId, true)
  // What came with the work has followed it by itself.
  if (!before || !paint || paint.parentRepairCode !== before.parentRepairCode) return
  const levels = paintLevels.get(dvn) ?? {}
  paintLevels.set(dvn, levels)
  const { lacquerLevel, piezasOP } = before
  const fitting = { ...paint, lacquerLevel, piezasOP }
  fitLevel(fitting, former, workOf(dvn), levels)
  changePosition(paint, { lacquerLevel: fitting.lacquerLevel, piezasOP: fitting.piezasOP })
}

/** Of the part itself, and of those that come with it when it is new. */
function withPaintFitting(dvn: Dvn, changeWork: () => void): void {
  const within = selectablePartsData.partsByDvn[dvn]?.includedDvns ?? []
  const change = [dvn, ...within].reduce((inner, own) => () => withOwnPaintFitting(own, inner), changeWork)
  change()
}

function changeWork(side: Side, code: RepairCode, isWanted: boolean): void {
  const { dvn } = side
  if (isWanted === (positionOf(dvn, code) !== null)) return
  withPaintFitting(dvn, () => (isWanted ? choose(side, code) : giveUp(dvn, code)))
  if (isWanted) addPaint(side, code)
  else refuseDeletedPaint([givenUp.get(`${dvn}${code}`)!])
}

export function setWork(side: Side, code: RepairCode, isWanted: boolean): void {
  changeWork(side, code, isWanted)
  report()
}

export function removeWork(position: RepairPosition): void {
  const { internalId, processNumber, repairCode } = position
  const dvn = Number(processNumber)
  givenUp.delete(`${dvn}${repairCode}`)
  withPaintFitting(dvn, () => removePosition(internalId, true))
  refuseDeletedPaint([position])
  report()
}

/** Without hours the standard time counts. In Italy both end the time that was entered in another dialog. */
export function setTime(position: RepairPosition, hours: number | null): void {
  endInResult(position, ['time'])
  const manualWorkTime = hours === null ? timeKinds.standard : timeKinds.typed
  const noDent = position.bulge_area ? { repairType: null, bulge_area: null, bulge_area_difficulty_factor: null } : {}
  const noItalianTime = isAbsent(position.italiaTime) ? {} : { italiaTime: null, italiaWorkLevel: null }
  changePosition(position, { time: hours, manualWorkTime, ...noDent, ...noItalianTime })
  report()
}

export interface DentResult {
  /** The DVN. */
  side: Dvn
  bulgeArea: string
  dFactor: string
  /** In the page's number format; hours where times are typed as such, else the vehicle's units. */
  workTime: string
}

export function setDent(side: Side, { bulgeArea, dFactor, workTime }: DentResult): void {
  const { isManualTimeInHours, timeUnitsPerHour } = vehicleDependentData
  const [area, time] = [bulgeArea, workTime].map((typed) => Number(zavInstance.parseNumber(String(typed))))
  if (Number.isNaN(time)) return
  changeWork(side, 'I', true)
  const repair = positionOf(side.dvn, 'I')
  if (!repair) return
  changePosition(repair, {
    time: isManualTimeInHours ? time : time! / timeUnitsPerHour,
    manualWorkTime: timeKinds.typed,
    repairType: 'flattening',
    bulge_area: area,
    bulge_area_difficulty_factor: Number(dFactor),
  })
  report()
}

export const goodwillOf = (dvn: Dvn): RepairPosition[] => positionsData.goodwillPositionsByProcessNumber[dvn] ?? []

/** The dialog names its rates for a tenth of an hour; the contract keeps them for its own time unit. */
export const tenthsPerUnit = (): number =>
  10 / (Number(activityRelatedData.ManufacturerLacquerFactor?.timeUnitsPerHour) || 1)

/** The choice takes the place of the part's earlier one. */
export function setGoodwill({ DVN, ruleset, selection }: GoodwillChoice): void {
  const dvn = Number(DVN)
  const chosen = (selection ?? []).map(({ manual, time, ...row }) => ({
    action: { ...row, time: manual ? null : time } as GoodwillAction,
    hours: Number(time ?? 0),
  }))
  const positions: PositionsInGroup = {}
  writePositions(positions, chosen, dvn, selectablePartsData.partsByDvn[dvn])
  for (const { internalId } of [...goodwillOf(dvn)]) removePosition(internalId, true)
  for (const position of Object.values(positions)) addPosition(position as RepairPosition, true)
  if (chosen.length > 0 && Number(ruleset) > 0)
    applyGoodwillRate(Number((Number(ruleset) * tenthsPerUnit()).toFixed(6)))
  report()
}
