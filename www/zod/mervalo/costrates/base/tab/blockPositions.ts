/** Marks the descriptors of the fields that the user must not change. */
import { ratePage } from '../page/types.ts'
import type { BlockedPositions } from '../records.ts'
import type { Descriptor } from '../types.ts'

interface Locks {
  isLocked(property: string | undefined): boolean
  /** From a field to the others of its row, and to those that depend on it. */
  spreads: boolean
}

/**
 * Marks are written into the descriptors while the list is walked. A locked appendix marks its
 * parent, and the parent's mark then reaches the appendices that follow: with first, b and c
 * behind a, a lock on b leaves a, b and c marked and first open.
 */
function _blockPositionsSelf(descriptors: readonly Descriptor[], locks: Locks, parent?: Descriptor): void {
  for (const descriptor of descriptors) {
    if ((locks.spreads && parent?.blocked) || locks.isLocked(descriptor.id) || locks.isLocked(descriptor.name)) {
      descriptor.blocked = true
      if (locks.spreads && parent) parent.blocked = true
    }
    _blockPositionsSelf(descriptor.appendices ?? [], locks, descriptor)
  }
}

/**
 * With perHour locked, lumpSum of the same name is marked together with its text field flat, and
 * so is d when perHour's includeChanges names it. A radio marked here counts as locked itself when
 * the loop comes to it later.
 */
function _blockRelatedPostions(descriptors: readonly Descriptor[]): void {
  const block = (...fields: Descriptor[]): void => fields.forEach((field) => (field.blocked = true))
  for (const radio of descriptors) {
    if (radio.type !== 'radio' || !radio.blocked) continue
    const dependsOnIt = ({ id }: Descriptor): boolean => radio.includeChanges?.some((entry) => entry.id === id) ?? false
    for (const other of descriptors) {
      const { appendices = [] } = other
      if (other.type === 'radio' && other.name === radio.name && !other.blocked)
        block(other, ...appendices.filter(({ type }) => type === 'text'))
      if (dependsOnIt(other) || appendices.some(dependsOnIt)) block(other, ...appendices.filter(dependsOnIt))
    }
  }
}

export function blockPositions(prefix: string, own: BlockedPositions, descriptors: readonly Descriptor[]): void {
  const page = ratePage()
  const locks: Locks = {
    isLocked: (property) => property !== undefined && page.checkBlockedTypeRestriction(prefix, property, own[property]),
    spreads: !page.currentAdditionalData.dontBlockRelatedPositions,
  }
  _blockPositionsSelf(descriptors, locks)
  // Reads the marks of the pass above, so it can't come first. Both see just the descriptors of
  // one createRows call; a radio in one panel doesn't reach the fields of another.
  if (locks.spreads) _blockRelatedPostions(descriptors)
}
