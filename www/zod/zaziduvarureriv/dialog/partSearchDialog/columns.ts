/*
 * Turns found parts into table cells and sets how the columns sort. A hidden fifth column, index
 * 4, holds a rank letter that each visible column sorts by first, so the kinds of hits stay
 * together whatever the user sorts by.
 */
import { message } from '../../../global/zavInstance.ts'
import type { GroupKey, Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { renderers } from '../../util/dataTableHelper/renderers.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import type { PartSearchDialog } from './types.ts'

const { renderString } = renderers

/**
 * Group 0, a missing key and an unknown group all give "-".
 */
export const nameOfGroup = (key: Maybe<GroupKey>): string => {
  const name = key ? vehicleDependentData.groupNamesById[key] : null
  return name ? formattingHelper.getNameWithConstructionTime(name) : '-'
}

export const cells = {
  // Numbers 5010 and 5011 become "5010 / 5011"; a part with one number shows just that.
  formatDvns: (_dvn, purpose, { dvnLeft, dvnRight }) =>
    renderString([dvnLeft, dvnRight].filter(Boolean).join(' / ') || '-', purpose),
  formatConstGrp: (group, purpose) => renderString(nameOfGroup(group as Maybe<GroupKey>), purpose),
  /** Parts of the drawings come first, then those of the catalogue, then what can only be ordered. */
  renderInternalSort(_hit, _purpose, { group, dvnLeft, dvnRight, etn }) {
    // Only the exact 0 means no drawing; a hit without any group value would also rank as A.
    if (group !== 0) return 'A'
    if ((dvnLeft ?? dvnRight ?? null) !== null) return 'B'
    return (etn ?? null) === null ? 'D' : 'C'
  },
} satisfies Partial<PartSearchDialog>

/** A pair has both names in one text. What they have in common is said once: "Door handle left / right". */
function pairName(names: string): string {
  const [left = '', right] = names.split('@')
  if (right === undefined) return left
  const [ofLeft, ofRight] = [left.trim().split(' '), right.trim().split(' ')]
  // For "Door handle left@Door handle right" the first differing word has index 2, which leaves
  // "right". If no word differs the result is -1, raised to 0, and the second name is repeated in
  // full.
  const differing = ofRight.findIndex((word, index) => word !== ofLeft[index])
  return [left.trim(), ofRight.slice(Math.max(0, differing)).join(' ')].join(' / ')
}

export const renderNames = (names: Maybe<string>, purpose: string) => renderString(pairName(names ?? ''), purpose)

/** Whichever column the hits are sorted by, their rank comes first. */
export const hitColumns = (
  render: Record<'formatDvns' | 'formatNames' | 'formatConstGrp' | 'formatPartNos', unknown>,
) =>
  [
    {
      title: message('vehicleRepair.lbl.processNumber'),
      data: 'dvnLeft',
      width: '60px',
      className: 'dt-center',
      render: render.formatDvns,
      orderData: [4, 0],
    },
    {
      title: message('vehicleRepair.lbl.processName'),
      data: 'desc',
      render: render.formatNames,
      orderData: [4, 1, 0],
    },
    {
      title: message('vehicleRepair.lbl.constructionGroup'),
      data: 'group',
      width: '100px',
      render: render.formatConstGrp,
      orderData: [4, 2, 1, 0],
    },
    {
      title: message('vehicleRepair.lbl.sparePartNumber'),
      data: 'partNos',
      width: '100px',
      render: render.formatPartNos,
      orderData: [4, 3, 1, 0],
    },
    { data: null, visible: false, render: cells.renderInternalSort },
  ].map((column) => ({ defaultContent: '', ...column }))
