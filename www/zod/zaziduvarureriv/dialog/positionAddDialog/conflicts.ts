/** New work may take the place of other work on the same part. Here no tick is seen to go, so the user is told before OK. */
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import {
  activateTemporaryPosition,
  createTemporaryPartPosition,
  getConflictingPositionRcs,
} from '../../controller/positionsController/workingCopies.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import type { RepairCode, RepairPosition } from '../../model/records.ts'
import { identifierOf } from '../positionEditDialog/fields.ts'
import type { PositionAddDialog } from './types.ts'

const groupNames: Record<RepairCode, string | undefined> = {
  hail: 'vehicleRepair.lbl.hail',
  goodwill: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
}

const nameOf = (code: RepairCode): string => message(groupNames[code] ?? `zozavarudu.lbl.repairCodes.${code}`)

export const showConflictingRcs: PositionAddDialog['showConflictingRcs'] = (warnings, conflictingRcs) => {
  if (!conflictingRcs?.length) return
  const opening = message(`vehicleRepair.lbl.conflictingRcs.${conflictingRcs.length === 1 ? 'single' : 'multiple'}`)
  warnings.append(
    createElement(markup`<div class="zidAdWarning">${opening} ${conflictingRcs.map(nameOf).join(', ')}</div>`),
  )
  warnings.hidden = false
}

const replacingTypes: InputType[] = [
  inputTypes.GRAPHICAL,
  inputTypes.MANUAL,
  inputTypes.EXTERNAL,
  inputTypes.HAIL_DAMAGE,
]

/** Tried on copies, since some work stays in spite of its code: a repair that the new part only extends. */
function codesReplacedBy(position: RepairPosition): RepairCode[] {
  if (!replacingTypes.includes(position.type)) return []
  const code = position.type === inputTypes.HAIL_DAMAGE ? 'hail' : position.repairCode!
  const [parts, identifier] = [{}, identifierOf(position)]
  const copies = createTemporaryPartPosition(parts, identifier)
  const conflicting = getConflictingPositionRcs(copies, code)
  activateTemporaryPosition(parts, identifier, code)
  const staying = getConflictingPositionRcs(copies, code)
  return conflicting.filter((other) => !staying.includes(other))
}

/** At the top of the dialog in which the new position is entered. */
export function warnOfConflicts(position: RepairPosition, content: HTMLElement): void {
  const warnings = createElement(markup`<div role="status" hidden></div>`)
  showConflictingRcs(warnings, codesReplacedBy(position))
  if (warnings.hidden) return
  content.prepend(warnings)
  // Under another description it is work of its own.
  const description = content.querySelector<HTMLInputElement>('#editDesc')
  description?.addEventListener('input', () => (warnings.hidden = description.value.trim() !== position.processName))
}
