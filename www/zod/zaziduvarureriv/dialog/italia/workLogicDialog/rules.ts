/** The surcharges and deductions of the Italian work logic, and what the user has chosen of them. Times are hours. */
import { workLogicPositionTypes } from '../../../enum/workLogicPositionTypes.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'

export const ITALIA_SURCHARGE_FOR_ADJACENTPARTS = '99991'
export const ITALIA_WASTE_DISPOSAL_COSTS = 'WASTE'
export const ITALIA_DIFFERENT_SHADE = 'SHADE'
export const ITALIA_DEDUCTION_FOR_COLLECTIVE_WORKING_TIME_DIRECT = 'B0001'
export const ITALIA_DEDUCTION_FOR_ADJACENT_SHEET_METAL_PARTS = 'B0002'
export const ITALIA_DEDUCTION_FOR_SEVERAL_SPARE_PARTS = 'B0003'
export const ITALIA_DEDUCTION_FOR_COLLECTIVE_WORKING_TIME_INDIRECT = 'B0004'

/** `item` is the `partNumber` of a section's positions; `flag` tells the cost rates that it is on. */
export const sections = {
  adjPaint: { item: ITALIA_SURCHARGE_FOR_ADJACENTPARTS, flag: 'isSurchargePaintingNeighbouringParts' },
  wasteDisposal: { item: ITALIA_WASTE_DISPOSAL_COSTS, flag: 'isSurchargeWasteDisposalCosts' },
  sameParts: { item: ITALIA_DEDUCTION_FOR_SEVERAL_SPARE_PARTS, flag: 'isDeductionIdenticalParts' },
  adjMetal: { item: ITALIA_DEDUCTION_FOR_ADJACENT_SHEET_METAL_PARTS, flag: 'isDeductionNeighbouringMetalParts' },
  diffShade: { item: ITALIA_DIFFERENT_SHADE, flag: 'isSurchargeDifferingColourShades' },
  commonTimes: { item: ITALIA_DEDUCTION_FOR_COLLECTIVE_WORKING_TIME_DIRECT, flag: 'isDeductionCommonWork' },
} as const

export type Section = keyof typeof sections
/**
 * String keys keep the order in which they are written, so the order in `sections` is also the
 * order of the rows on the page.
 */
export const sectionNames = Object.keys(sections) as Section[]

interface ListedPart {
  partNo: string
  description: string
  /** Of identical parts. */
  count?: number
  /** Of common work. */
  time?: number
}

export interface WorkLogicData {
  /**
   * Each row can have hours for both kinds of painting. timesOf() adds up the one that is chosen.
   */
  adjacentPaintPositions?: Maybe<{ complete?: Maybe<number>; partial?: Maybe<number> }[]>
  sameParts?: Maybe<ListedPart[]>
  adjacentMetal?: Maybe<ListedPart[]>
  commonTimes?: Maybe<ListedPart[]>
}

/** The sections that have a position for each part, with the list that offers the parts. */
const lists = { sameParts: 'sameParts', adjMetal: 'adjacentMetal', commonTimes: 'commonTimes' } as const
export type ListSection = keyof typeof lists

/**
 * The check also narrows the type, so that callers may use the section as a key of `selected` and
 * `lists`.
 */
export const isListSection = (section: Section): section is ListSection => section in lists
export const partsOf = (data: WorkLogicData, section: ListSection): ListedPart[] => data[lists[section]] ?? []

export interface Choices {
  isOn: Record<Section, boolean>
  /** Part numbers. */
  selected: Record<ListSection, string[]>
  /**
   * Stored as the `amount` of the position: 1 for complete, 2 for partial.
   */
  adjPaintType: 'complete' | 'partial'
  commonTimesIndirect: number | null
}

/**
 * A marker stands for a part that was deselected. It keeps its section on, but does not count as a
 * selected part.
 */
export const isRemovalMarker = ({ italiaWorkLogicPositionType }: RepairPosition): boolean =>
  italiaWorkLogicPositionType === workLogicPositionTypes.REMOVED

/** A section is on when it has a position, whatever its flag says. */
export function readCurrentPositionsData(positions: readonly RepairPosition[], data: WorkLogicData): Choices {
  const withItem = (item: string) => positions.filter(({ partNumber }) => partNumber === item)

  function selectionOf(section: ListSection): string[] {
    const stored = withItem(sections[section].item).filter((own) => !isRemovalMarker(own))
    // Two positions of the same part give one entry, and a position without a process name gives
    // an empty string.
    const selected = [...new Set(stored.map(({ processName }) => processName ?? ''))]
    const listed = partsOf(data, section).map(({ partNo }) => partNo)
    // With no stored part that counts, the whole list is preselected, so a section that is
    // switched on for the first time starts with all its parts.
    if (selected.length === 0) return listed
    // Stored parts that are no longer offered are dropped: A and C, with A and B listed, leave A.
    // If the list is empty, the stored ones stay, as otherwise OK would turn them into markers.
    return listed.length === 0 ? selected : selected.filter((partNo) => listed.includes(partNo))
  }

  // Markers are counted here as well, so a section whose parts were all deselected still shows as
  // on.
  const isOn = Object.fromEntries(sectionNames.map((name) => [name, withItem(sections[name].item).length > 0]))
  // Positions without a time fall out, while a time of 0 stays. Any time left here switches common
  // work on, even without a part.
  const indirect = withItem(ITALIA_DEDUCTION_FOR_COLLECTIVE_WORKING_TIME_INDIRECT).flatMap(({ time }) => time ?? [])
  // Among several positions the last one decides, which is also the one that saving changes.
  // Without any, painting is complete.
  const paint = withItem(ITALIA_SURCHARGE_FOR_ADJACENTPARTS).at(-1)
  return {
    isOn: { ...isOn, commonTimes: isOn.commonTimes || indirect.length > 0 } as Choices['isOn'],
    selected: {
      sameParts: selectionOf('sameParts'),
      adjMetal: selectionOf('adjMetal'),
      commonTimes: selectionOf('commonTimes'),
    },
    adjPaintType: !paint || paint.amount === 1 ? 'complete' : 'partial',
    commonTimesIndirect: indirect.at(-1) ?? null,
  }
}

const hoursPerSharedPart = 0.2
const hoursForShade = 0.4

/**
 * Null and undefined count as 0, and an empty list gives 0.
 */
const sum = (values: Maybe<number>[]): number => values.reduce<number>((total, value) => total + (value ?? 0), 0)

/** For information only: the server works out what counts. */
export function timesOf({ selected, adjPaintType }: Choices, data: WorkLogicData): Partial<Record<Section, number>> {
  // A selected part that is not in the list adds no time, since its hours and count are known from
  // the list alone.
  const chosen = (section: ListSection) =>
    partsOf(data, section).filter(({ partNo }) => selected[section].includes(partNo))
  // For identical parts the first of each kind is not deducted: one part with a count of 3 and one
  // without a count give (2 + 0) * 0.2 = 0.4 hours.
  return {
    adjPaint: sum((data.adjacentPaintPositions ?? []).map((row) => row[adjPaintType])),
    sameParts: sum(chosen('sameParts').map(({ count = 1 }) => count - 1)) * hoursPerSharedPart,
    adjMetal: (chosen('adjMetal').length - 1) * hoursPerSharedPart,
    diffShade: hoursForShade,
    commonTimes: sum(chosen('commonTimes').map(({ time }) => time)),
  }
}
