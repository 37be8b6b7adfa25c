/** Marks the descriptors of a set that stands in a hierarchy, so that their rows get its controls. */
import { blockType } from '../constants.ts'
import { fieldId } from '../names.ts'
import { beginsLocked } from '../page/lockTest.ts'
import { accordionProperty } from '../rows/elements.ts'
import type { Descriptor } from '../types.ts'
import type { FactorTab } from './factorTab.ts'

function collectAllDataForInheritanceProcess(tab: FactorTab): Descriptor[] {
  const panels = tab.accordions.flatMap((record) => Object.values(record).flat())
  const all = [...(tab.tabData ?? []), ...panels, ...tab.accordion1VData, ...tab.accordion2VData]
  // Appendices of a radio are treated as positions of their own. Those of other fields come in
  // only as members of their field's group.
  return [...all, ...all.flatMap(({ type, appendices = [] }) => (type === 'radio' ? appendices : []))]
}

/** The fields that are inherited and locked together with this one. */
function _getAppendicesForHierarchy(descriptor: Descriptor, all: readonly Descriptor[]): Descriptor[] {
  // The names stand in one string, parted by commas; a name without a descriptor is dropped.
  const dependants = (descriptor.hierarchyDependendant?.split(',') ?? []).flatMap(
    (name) => all.find(({ id }) => id === name.trim()) ?? [],
  )
  // A dependant that has appendices is replaced by them and is not a member itself.
  const members = dependants.flatMap((dependant) => (dependant.appendices?.length ? dependant.appendices : dependant))
  return [...(descriptor.appendices ?? []), ...members]
}

export function processInheritanceFactors(tab: FactorTab): void {
  const { prefix, hierarchyLevel, blockedPositions } = tab
  const isLocked = beginsLocked(hierarchyLevel, prefix)
  const all = collectAllDataForInheritanceProcess(tab)
  for (const descriptor of all) {
    if (descriptor.withoutInheritance) continue
    const { id, type, radioName } = descriptor
    // bindHierarchy forms its main id by the same choice of radioName, accordion property or id.
    // The two must agree, or changes would be reported for another field than the one that leads
    // the group.
    const key = radioName ?? (type === 'accordion' ? accordionProperty(descriptor) : id)
    const members = _getAppendicesForHierarchy(descriptor, all).map((member) => member.id)
    if (type !== 'radio' && (type !== 'title' || radioName)) descriptor.hierarchyLevel = hierarchyLevel
    if (members.length > 0 || (type === 'title' && radioName))
      descriptor.hierarchyGroupFields = [key, ...members].map((property) => fieldId(prefix, property))
    // The stored lock type is overwritten, though only in the tab's own copy of the factor.
    // getContent calls this before createRows, whose blockPositions reads the same object and so
    // finds the new locks.
    if (isLocked) blockedPositions[key] = blockType.ALWAYS
    descriptor.blockType = blockedPositions[key]
  }
}
