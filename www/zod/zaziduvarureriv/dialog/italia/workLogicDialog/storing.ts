/**
 * Writes the choices into positions and cost rates. Positions are looked up now, since a save that ended while the dialog was open has
 * numbered them anew. Each step answers whether it changed something, and reports nothing.
 */
import { asItCounts, endOverwritten } from '../../../controller/positionsController/italiaOverwrites.ts'
import { addPosition, changePosition, removePosition } from '../../../controller/positionsController/store.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { workLogicPositionTypes } from '../../../enum/workLogicPositionTypes.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import {
  isRemovalMarker,
  ITALIA_DEDUCTION_FOR_COLLECTIVE_WORKING_TIME_INDIRECT as indirectItem,
  partsOf,
  sectionNames,
  sections,
  type Choices,
  type ListSection,
  type WorkLogicData,
} from './rules.ts'

type Values = Pick<RepairPosition, 'amount' | 'time'>

const { MANUAL, REMOVED } = workLogicPositionTypes

export const corrections = (): RepairPosition[] => positionsData.positionsByInputType[inputTypes.ITALIA_POST_CALC] ?? []
const storedOf = (item: string): RepairPosition[] => corrections().filter(({ partNumber }) => partNumber === item)

function add(partNumber: string, members: Partial<RepairPosition>): void {
  addPosition({ type: inputTypes.ITALIA_POST_CALC, processNumber: 0, repairCode: 'N', partNumber, ...members }, true)
}

function removeAll(positions: RepairPosition[]): boolean {
  for (const { internalId } of positions) removePosition(internalId, true)
  return positions.length > 0
}

/** A position that has these values already stays as it is, also an automatic one. */
function keep(stored: RepairPosition | undefined, item: string, processName: string, values: Values): boolean {
  const shown = stored && asItCounts(stored)
  const isAsWanted = shown && Object.entries(values).every(([member, value]) => shown[member] === value)
  if (isAsWanted && !isRemovalMarker(stored)) return false
  const kind = { italiaWorkLogicPositionType: MANUAL }
  if (stored) changePosition(stored, { ...endOverwritten(stored, values), ...kind })
  else add(item, { processName, ...values, ...kind })
  return true
}

const saveSingle = (item: string, isWanted: boolean, processName: string, values: Values = {}): boolean =>
  isWanted ? keep(storedOf(item).at(-1), item, processName, values) : removeAll(storedOf(item))

/** A part that is deselected leaves a marker, so that the server doesn't add it again by itself. */
function saveList(section: ListSection, choices: Choices, data: WorkLogicData): boolean {
  const { item } = sections[section]
  const [stored, selected] = [storedOf(item), choices.selected[section]]
  if (!choices.isOn[section]) return removeAll(stored)
  const isCounted = section === 'sameParts'

  const deselected = stored.filter(({ processName }) => !selected.includes(processName ?? ''))
  removeAll(deselected)
  for (const { processName, amount } of deselected)
    add(item, { processName, ...(isCounted && { amount }), italiaWorkLogicPositionType: REMOVED })

  const changes = selected.map((partNo) => {
    const amount = partsOf(data, section).find((part) => part.partNo === partNo)?.count ?? 0
    const own = stored.findLast(({ processName }) => processName === partNo)
    return keep(own, item, partNo, isCounted ? { amount } : {})
  })
  return deselected.length > 0 || changes.includes(true)
}

export function savePositions(choices: Choices, data: WorkLogicData): boolean {
  const { isOn, adjPaintType, commonTimesIndirect: time } = choices
  const amount = adjPaintType === 'complete' ? 1 : 2
  return [
    saveSingle(sections.adjPaint.item, isOn.adjPaint, 'solvenra.lbl.adjacentPaint.surcharge', { amount }),
    saveSingle(sections.wasteDisposal.item, isOn.wasteDisposal, 'solvenra.lbl.wasteDisposalCosts'),
    saveList('sameParts', choices, data),
    saveList('adjMetal', choices, data),
    saveSingle(sections.diffShade.item, isOn.diffShade, 'solvenra.lbl.differentShade.surcharge'),
    saveSingle(indirectItem, isOn.commonTimes && Boolean(time), 'solvenra.lbl.commonTimes.indirect', { time }),
    saveList('commonTimes', choices, data),
  ].includes(true)
}

/** The next save takes the flags along. The page of the cost rates is loaded anew whenever it comes into sight. */
export function updateCostRates({ isOn }: Choices): boolean {
  const factor = activityRelatedData.VevavCalculationFactor
  const changed = sectionNames.filter((name) => isOn[name] !== Boolean(factor?.[sections[name].flag]))
  if (changed.length === 0) return false
  const flags = Object.fromEntries(changed.map((name) => [sections[name].flag, isOn[name]]))
  activityRelatedData.VevavCalculationFactor = { ...factor, ...flags }
  return true
}
