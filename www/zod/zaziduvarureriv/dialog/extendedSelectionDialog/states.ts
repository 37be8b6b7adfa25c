/** How the tabs of a part look, as it follows from the part's working copy. */
import { use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { defaultCopies, groupCopies, isSelected } from '../../controller/positionsController/workingCopies.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, Maybe, PartPosition, RepairCode } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import type { SelectableDetailPanel } from '../../presenter/positionDetails/detailPanel.ts'
import { isUnpainted } from '../../presenter/positionDetails/hailPosDetails/hailMap.ts'
import { isLocked } from './offer.ts'
import { copiesOf, isCode } from './parts.ts'
import { dialog } from './types.ts'

export interface TabState {
  /** "+" for a replacement that extends a repair. */
  checked: '0' | '1' | '+'
  disabled: boolean
  /** Counts as chosen. */
  selected: boolean
  /** Stands back for the selected group. */
  replaced: boolean
  /** Paint that comes with the hail repair, or could come in its place. */
  ofHail?: boolean
}

/** The open panel knows best: what it shows is not stored yet. */
const openHailPanel = (dvn: Dvn): Maybe<SelectableDetailPanel> =>
  dialog.selDvn === dvn && dialog.selRc === 'hail' ? dialog.detailPanel : null

/** Outside Switzerland a hail repair brings its paint along, in one of two ways, and a new part does in some countries. */
function hailLacquer(dvn: Dvn, copies: PartPosition): { implied: RepairCode; other: RepairCode } | null {
  const hail = copies.group === 'hail' ? groupCopies(copies, 'hail') : undefined
  if (copies.group !== 'hail' || vehicleDependentData.dataCountry.trim() === 'CH') return null
  if (isSelected(hail?.E) && !isSelected(hail.L)) return null
  if (openHailPanel(dvn)?.replacesUnpainted?.()) return null
  return isSelected(hail?.M) ? { implied: 'M', other: 'L' } : { implied: 'L', other: 'M' }
}

const isOnlyPressed = (dvn: Dvn): boolean =>
  openHailPanel(dvn)?.leavesPaint?.() ?? isUnpainted(groupCopies(copiesOf(dvn), 'hail') ?? {})

export function statesOf(dvn: Dvn): Map<CodeOrGroup, TabState> {
  const copies = copiesOf(dvn)
  const { getConflictingRcs } = use('zod.controller.positionsController')
  const { readOnly } = configurationData
  const replaced = copies.group === 'default' ? [] : getConflictingRcs(copies.group)
  const states = new Map<CodeOrGroup, TabState>()
  for (const name of use('zod.util.inputHelper').rcOrder.filter((entry) => entry !== '-')) {
    const isReplaced = replaced.includes(name)
    const copy = isCode(name) ? defaultCopies(copies)[name] : null
    const selected = isCode(name) ? isSelected(copy) && !isReplaced : copies.group === name
    states.set(name, {
      checked: selected ? (copy?.isExtensionPos ? '+' : '1') : '0',
      // What is selected already can be given up.
      disabled: readOnly || (isLocked() && !(isCode(name) && selected)),
      selected,
      replaced: isReplaced,
    })
  }
  const lacquer = hailLacquer(dvn, copies)
  if (lacquer) {
    const common = { selected: true, replaced: false, ofHail: true }
    const isPainted = lacquer.implied === 'M' || !isOnlyPressed(dvn)
    states.set(lacquer.implied, {
      ...common,
      selected: isPainted,
      checked: isPainted ? '1' : '0',
      disabled: true,
    })
    states.set(lacquer.other, { ...common, checked: '0', disabled: readOnly })
  }
  return states
}
