/** The controls beside a field of a set that stands in a hierarchy follow the field, and the field follows them. */
import { radiosOf, splitId } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { BlockedPositions } from '../records.ts'
import { _retrieveFactorIds, controlsOf, isInheritControl } from '../rows/hierarchyControls.ts'
import { inheritedValue, isRestoring, radioFor, restoreInherited } from './restoring.ts'

const level = (): string | undefined => ratePage().hierarchyData?.hierarchyLevel
const parentBlockType = (id: string): number | undefined => ratePage().getParentBlockType(...splitId(id))

function setBlockType(id: string, type: number): void {
  const [factorName, property] = splitId(id)
  const factor = ratePage().data.costRateFactors[factorName]
  if (!factor) return
  const positions = (factor.blockedPositions ??= {}) as BlockedPositions
  if (type > 0) positions[property] = type
  else delete positions[property]
}

export function handleHierchyCheck(control: HTMLInputElement | HTMLSelectElement): void {
  const ids = _retrieveFactorIds(control)
  for (const id of ids) setBlockType(id, isInheritControl(control) ? 0 : Number(control.value))
  if (!isInheritControl(control)) return
  if (control.checked) restoreInherited(ids)
  const mainId = control.id.replace(/_hie_inherit$/, '')
  const { allow } = controlsOf(mainId)
  if (!allow || level() !== 'MIDDLE') return
  allow.disabled = control.checked
  if (control.checked) allow.value = String(parentBlockType(mainId) ?? '')
}

const hasText = (field: HTMLElement): boolean => !('value' in field) || String(field.value).trim() !== ''

/** Radios can't be emptied: they count as empty while they show the parent's choice. */
function isEmpty(id: string): boolean {
  const field = document.getElementById(id)
  if (field) return !hasText(field) || field.matches('table, span')
  return radiosOf(...splitId(id)).every((radio) => !radio.checked || radio === radioFor(id, inheritedValue(id)))
}

/** An empty field would also slip past a bound of the parent. */
function _checkAndRestoreInheritedValue(inherit: HTMLInputElement): void {
  if (!_retrieveFactorIds(inherit).every(isEmpty)) return
  inherit.checked = true
  handleHierchyCheck(inherit)
}

/** A change by hand unlinks the field from its parent; emptying it brings the parent's value back. */
export function handleHierchyFactorValueChange(
  field: HTMLElement,
  mainId = field.id,
  valuePresent = field.matches('[type="checkbox"]') || hasText(field),
): void {
  if (isRestoring()) return
  const { allow, inherit } = controlsOf(mainId)
  const isInheritable = (inheritedValue(field.id) ?? inheritedValue(mainId)) !== undefined
  for (const control of [allow, inherit])
    if (control) Object.assign(control, { hidden: !isInheritable && !valuePresent, disabled: false })
  if (!inherit) return
  inherit.checked = false
  inherit.disabled = !isInheritable
  if (isInheritable && !valuePresent) _checkAndRestoreInheritedValue(inherit)
}
