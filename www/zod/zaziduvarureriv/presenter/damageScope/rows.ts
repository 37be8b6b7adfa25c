/** Decides which tables show a position. */
import { isSet } from '../../../global/values.ts'
import { rememberOrigin } from '../../controller/positionsController/copies.ts'
import { asItCounts, typedInResult } from '../../controller/positionsController/italiaOverwrites.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { hasRiskPart } from '../../model/commonFieldData/riskPart.ts'
import { totalTime } from '../../model/commonFieldData/workTimeKinds.ts'
import { partOrigins } from '../../model/partOriginsFormula.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { TYPE_MATERIAL } from './editRules.ts'
import { damageScope, type DamageScope, type Routing, type RowType, type TableId, type WorkingRow } from './types.ts'

/** What the calculation adds by itself is not among them, and stays out of the list. */
const rowTypes: Partial<Record<InputType, RowType | readonly [ordinary: RowType, extension: RowType]>> = {
  [inputTypes.GRAPHICAL]: ['graphical', 'extensiongraphical'],
  [inputTypes.MANUAL]: ['manual', 'extensionman'],
  [inputTypes.HAIL_DAMAGE]: 'hail',
  [inputTypes.ADDITIONAL]: 'additional',
  [inputTypes.TREATMENT]: 'refurbish',
  [inputTypes.IFL]: 'ifl',
  [inputTypes.EXTERNAL]: 'external',
  [inputTypes.REMOVED]: 'removed',
  [inputTypes.PM_NOTALLOWED]: 'invalid',
  [inputTypes.OPEL_GOODWILL]: 'opelgoodwill',
  [inputTypes.MAINTENANCE]: 'maintenance',
}

export function rowTypeOf({ type, isExtensionPos }: RepairPosition): RowType | undefined {
  const rowType = rowTypes[type]
  return typeof rowType === 'object' ? rowType[isExtensionPos === true ? 1 : 0] : rowType
}

export const tablesOf: Readonly<Record<Routing, readonly TableId[]>> = {
  pos: ['materialPos', 'workPos'],
  mat: ['materialPos'],
  wrk: ['workPos'],
  lacquer: ['lacquerPos'],
  spot: ['spotPos'],
  hail: ['hailPos'],
  opelgoodwill: ['opelGoodwillPos'],
  rem: ['removedPos'],
  inv: ['invalidPos'],
  '': [],
}

/** 1 main position, 2 material, 3 additional work; the others only belong to one of them. */
const maintenanceRoutings: Record<string, Routing> = { 1: 'wrk', [TYPE_MATERIAL]: 'mat', 3: 'wrk' }

/** The catalogue says of some work that it only takes time. */
export const onlyTime = 50

const partOf = ({ processNumber }: RepairPosition) => selectablePartsData.partsByDvn[processNumber ?? 0]

export const hasDvn = ({ processNumber }: RepairPosition): boolean => Number(processNumber ?? 0) !== 0

function hasMaterial(position: RepairPosition): boolean {
  const { type, repairCode, price, flatRate, workType } = position
  if (repairCode === 'R') return hasRiskPart(position, partOf(position), positionsData.getPositionsAt(position))
  const isPriced = isSet(price) && !flatRate
  if (repairCode === 'E' && hasDvn(position) && type === inputTypes.GRAPHICAL && workType !== onlyTime) return true
  if (!isPriced) return false
  if (repairCode === 'N' || repairCode === '/') return true
  const isListed = type === inputTypes.ADDITIONAL || type === inputTypes.IFL || type === inputTypes.TREATMENT
  return repairCode === 'E' && (!hasDvn(position) || isListed)
}

function hasWork(position: RepairPosition): boolean {
  const { repairCode, time, workFlatRate, price, flatRate } = position
  if (repairCode === 'R') return isSet(time) || isSet(workFlatRate) || !hasMaterial(position)
  if (hasDvn(position) || !['E', 'N', '/'].includes(repairCode ?? '')) return true
  // A line may stand for a part alone.
  return Boolean(time || workFlatRate) || !isSet(price) || flatRate === true
}

/** A part is known by its number, even when nobody has stored its name with the position. It then reads like one just marked. */
export function nameOf({ processName, processNumber, zodInfo }: RepairPosition): Partial<RepairPosition> {
  const part = processName || !processNumber ? null : selectablePartsData.partsByDvn[processNumber]
  if (!part?.desc) return {}
  const side = Number(part.dvnRight) === Number(processNumber) ? 'R' : 'L'
  return { processName: part.desc, zodInfo: zodInfo ?? `${side}|` }
}

/** In an Italian contract the result may have another part number, price and discount. A surcharge has no place in the list. */
function partAsItCounts(position: RepairPosition): Partial<RepairPosition> {
  const { partNumber, price, discountPercentage } = typedInResult(position)
  return {
    ...(partNumber && { partNumber, partNumberOrigin: partOrigins.typed }),
    ...(isSet(price) && price >= 0 && { price }),
    // With every price the result also stores a discount, if only of 0.
    ...(isSet(discountPercentage) && {
      discountPercentage: discountPercentage > 0 ? discountPercentage : null,
      discountType: null,
    }),
  }
}

/** In an Italian contract the time that was chosen from the insurers' table, or typed in the result, counts. */
function workAsItCounts(position: RepairPosition): Partial<RepairPosition> {
  const { italiaTime } = asItCounts(position)
  const isShown = position.type === inputTypes.GRAPHICAL && Number.isFinite(italiaTime)
  return isShown ? { manualWorkTime: totalTime, time: italiaTime } : {}
}

/** Copies the position, and remembers which one it is even when the store is filled anew. */
export function createRow(position: RepairPosition, routing: Routing): WorkingRow {
  const { positions } = damageScope
  const row: WorkingRow = {
    ...position,
    ...nameOf(position),
    ...partAsItCounts(position),
    ...workAsItCounts(position),
    _index: positions.length,
    _table: routing,
  }
  rememberOrigin(row, position)
  positions.push(row)
  return row
}

export function showRow(row: WorkingRow): void {
  for (const tableId of tablesOf[row._table]) damageScope.allTables[tableId]?.row.add(row)
}

/** The store tells positions without a part apart by this, and knows no case. */
export const descriptionKey = (name: Maybe<string>, repairCode: Maybe<RepairCode>): string =>
  `${(name ?? '').trim().toUpperCase()}|${repairCode}`

function addOrdinaryPosition(position: RepairPosition): void {
  const { processName, repairCode, internalId } = position
  if (!hasDvn(position) && positionsData.typesWithManualPos.includes(position.type)) {
    ;(damageScope.manualDescriptions[descriptionKey(processName, repairCode)] ??= []).push(internalId!)
    damageScope.manualDescriptionsById[internalId!] = processName ?? ''
  }
  if (repairCode === 'L' || repairCode === 'M') damageScope.addPositionToTables(position, 'lacquer')
  else if (repairCode === 'C') damageScope.addPositionToTables(position, 'spot')
  else damageScope.addCommonPosition(position)
}

const ownRoutings: Partial<Record<RowType, Routing>> = { opelgoodwill: 'opelgoodwill', removed: 'rem', invalid: 'inv' }

function addPosition(position: RepairPosition): void {
  const rowType = rowTypeOf(position)
  if (!rowType) return
  const routing = rowType === 'maintenance' ? maintenanceRoutings[String(position.location)] : ownRoutings[rowType]
  if (routing) damageScope.addPositionToTables(position, routing)
  else if (rowType === 'hail') damageScope.addHailPosition(position)
  else if (rowType !== 'maintenance') addOrdinaryPosition(position)
}

export const rows = {
  updateFilteredPositions() {
    Object.assign(damageScope, {
      positions: [],
      manualDescriptions: {},
      manualDescriptionsById: {},
      hailWork: {},
      hailLacquer: {},
      pressPosMethod: null,
      prePressPosMethod: null,
    })
    // A field looks at its neighbours on the page, which must not be those of the former rows.
    for (const table of Object.values(damageScope.allTables)) if (table.rows().count() > 0) table.clear().draw()
    positionsData.currentPositions.forEach(addPosition)
  },

  addPositionToTables(position, routing) {
    const row = createRow(position, routing)
    showRow(row)
    return row._index
  },

  addCommonPosition(position) {
    const workAlone = hasWork(position) ? 'wrk' : ''
    const withMaterial = hasWork(position) ? 'pos' : 'mat'
    damageScope.addPositionToTables(position, hasMaterial(position) ? withMaterial : workAlone)
  },
} satisfies Partial<DamageScope>
