/*
 * Checks the base entity, entities nested in a parent's document, and the open or closed state of
 * panels. The central rule is that an entity works on the document it was given, so changes are
 * seen by whoever else holds it, including Vue's reactivity. A nested entity keeps no document of
 * its own but follows the parent's property, even when the parent loads another document or is
 * itself exchanged.
 */
import { describe, expect, it } from 'vitest'
import { computed, reactive } from 'vue'
import { EntitySkeleton } from './entitySkeleton.ts'
import { NestedEntity, NestedEntitySkeleton } from './nestedEntity.ts'
import { Panel, Toggle } from './panel.ts'
import type { DataRecord } from './paths.ts'
import { RemoteEntity } from './remoteEntity.ts'

describe('an entity', () => {
  it('works on the very document it was given', () => {
    const document = { car: { vin: 'A' } }
    const entity = new EntitySkeleton().loadJSON(document)
    entity.setProperty('car.vin', 'B')
    expect(document.car.vin).toBe('B')
    // The sharing works both ways: a change made outside is read through the entity.
    document.car.vin = 'C'
    expect([entity.getProperty('car.vin'), entity.getJSON()]).toEqual(['C', document])
    expect(entity.getData()).toBe(document)
  })

  it('redraws what shows a reactive document, also through another entity over it', () => {
    const document = reactive({ state: 'OPEN' })
    // The computed value builds a new entity on each run, so its dependency lies on the reactive
    // document and not on the entity.
    const shown = computed(() => new EntitySkeleton(document).getProperty('state'))
    expect(shown.value).toBe('OPEN')
    // The merge has to write through the reactive proxy, otherwise the computed value would keep
    // "OPEN".
    new EntitySkeleton(document).mergeJSON({ state: 'READY' })
    expect(shown.value).toBe('READY')
  })

  it('finds its id where the settings say', () => {
    // Settings without an `indexProperty` get "id" and keep their other members.
    const entity = new EntitySkeleton({ id: 1, zav: { id: 2 } }, { note: 'kept' })
    expect([entity.getId(), entity.getSettings()]).toEqual([1, { note: 'kept', indexProperty: 'id' }])
    // The index property is a dotted path, so both reading and writing the id go to the inner
    // object from here on.
    entity.setSetting('indexProperty', 'zav.id')
    expect(entity.getId()).toBe(2)
    expect(entity.setId(3).getProperty('zav.id')).toBe(3)
  })

  it('ignores writes and reads absent while it has no document', () => {
    // With no document each write is dropped without an error and no document gets created.
    const entity = new EntitySkeleton().setProperty('a', 1).setProperties({ a: 1 }).removeProperty('a')
    expect([entity.getProperty('a'), entity.hasProperty('a'), entity.getJSON()]).toEqual([undefined, false, undefined])
  })

  it('keeps attachments outside the document, under any name', () => {
    const entity = new EntitySkeleton({}).addAttachment('constructor', null)
    // Attachments live in a Map, so the inherited name "toString" is not mistaken for one.
    expect([entity.hasAttachment('constructor'), entity.hasAttachment('toString')]).toEqual([true, false])
    expect(entity.deleteAttachment('constructor').hasAttachment('constructor')).toBe(false)
  })
})

describe('a nested entity', () => {
  // Both ways of building a nested entity must pass the same test: the ready-made class, and the
  // mixin, which is told its parent and property before `bindDataProps`.
  const kinds = {
    plain: (parent: EntitySkeleton) => new NestedEntitySkeleton(parent, 'aggregate'),
    remote: (parent: EntitySkeleton) =>
      new (class extends NestedEntity(RemoteEntity) {})()
        .setParentEntity(parent)
        .setParentProperty('aggregate')
        .bindDataProps(),
  }

  it.each(Object.entries(kinds))('follows its parent to a new document (%s)', (_, create) => {
    const parent = new EntitySkeleton<DataRecord>({ aggregate: { power: 1 } })
    const nested = create(parent)
    nested.setProperty('power', 2)
    expect(parent.getProperty('aggregate.power')).toBe(2)
    // The nested entity was created before this load, yet it must read 3 and not the 2 it wrote
    // earlier.
    parent.loadJSON({ aggregate: { power: 3 } })
    expect(nested.getProperty('power')).toBe(3)

    // The new document has no "aggregate", so the nested write is dropped and the parent stays
    // empty.
    parent.loadJSON({})
    nested.setProperty('power', 4)
    expect([nested.getProperty('power'), parent.getJSON()]).toEqual([undefined, {}])
    // Loading, unlike setting a property, puts the missing object into the parent's document.
    nested.loadJSON({ power: 5 })
    expect(parent.getJSON()).toEqual({ aggregate: { power: 5 } })

    nested.setParentEntity(new EntitySkeleton({ aggregate: { power: 6 } }))
    expect([nested.getProperty('power'), nested.getParentEntityProperty()]).toEqual([6, { power: 6 }])
  })
})

it('opens and closes panels, which may start as neither', () => {
  // A new panel is neither open nor closed, and the first toggle opens it.
  const panel = new Panel()
  expect([panel.isPanelOpen(), panel.isPanelClosed()]).toEqual([false, false])
  expect(panel.togglePanel().isOpen()).toBe(true)
  expect(panel.togglePanel().isPanelClosed()).toBe(true)
  // A toggle, in contrast, starts as off.
  const toggle = new Toggle()
  expect([toggle.isOff(), toggle.toggle().isOn(), toggle.off().isOff()]).toEqual([true, true, true])
})
