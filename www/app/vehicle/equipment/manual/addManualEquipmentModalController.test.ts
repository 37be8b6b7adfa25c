/*
 * Checks the dialog's controller without its view: adding, filtering, the result handed to
 * `close`, and changes that outlast an opening. `open` builds a fresh controller each time;
 * passing the same `device` again stands for opening the dialog again on the same device.
 */
import { expect, test, vi } from 'vitest'
import { AddManualEquipmentModalController, type ManualChanges } from './addManualEquipmentModalController.ts'

function device() {
  let changes: ManualChanges | undefined
  return {
    read: () => changes,
    // The copy keeps later edits in the controller from changing what was noted.
    note: (value: ManualChanges) => void (changes = structuredClone(value)),
    drop: () => void (changes = undefined),
  }
}

/**
 * `storedSince` replaces whole lists, as if the server held something else by now.
 */
function open(kept = device(), storedSince = {}) {
  const manualEquipment = {
    serial: [{ kind: 'serial', description: 'Jack' }],
    optional: [{ kind: 'optional', description: 'Tow bar' }],
    allowedManualEquipmentKinds: ['optional', 'additional'],
    ...storedSince,
  }
  const close = vi.fn()
  const vm = new AddManualEquipmentModalController({ manualEquipment, kept }, (key) => key, close)
  const shown = () => vm.equipmentCollection.filter((entry) => vm.filterByKind(entry)).map((entry) => entry.description)
  return { vm, close, shown }
}

// Only no key, Enter and Tab add. "TOW BAR" is refused because case is ignored, whereas the
// trailing blank makes "Tow bar " a different text.
test.each([
  [undefined, 'Roof box', true],
  ['Enter', 'Roof box', true],
  ['Tab', 'Tow bar ', true],
  ['x', 'Roof box', false],
  ['Enter', 'TOW BAR', false],
  ['Enter', '  ', false],
])('key %s with "%s" adds: %s', (key, text, isAdded) => {
  const { vm, shown } = open()
  vm._noop.userInput = text
  vm.addUserEquipment(key ? { key } : undefined, 'additional', text)
  // Entries start in the order of the manual kinds, optional before serial, and new ones go to the
  // end.
  expect(shown()).toEqual(['Tow bar', 'Jack', ...(isAdded ? [text] : [])])
  expect(vm._noop.userInput).toBe(isAdded ? '' : text)
})

test('a filter shows its kind only', () => {
  const { vm, shown } = open()
  vm._noop.filter.serial = true
  expect(shown()).toEqual(['Jack'])
})

test('the result empties the allowed kinds without entries, and holds what was still being typed', () => {
  const { vm, close } = open()
  vm.removeAll()
  vm._noop.userInput = 'Roof box'
  vm.ok()
  const additional = [{ kind: 'additional', description: 'Roof box', selected: true, user_input: true }]
  // "serial" is not among the allowed kinds, so it is left out instead of being sent as an empty
  // list.
  expect(close).toHaveBeenCalledWith({ manualEquipment: { optional: [], additional } })
})

const additional = (description: string) => [{ kind: 'additional', description }]

test.each([
  ['nothing has changed', {}, ['Jack', 'Roof box']],
  ['a colleague has added one', { additional: additional('Mats') }, ['Mats', 'Jack', 'Roof box']],
  ['the changes have arrived', { additional: additional('Roof box'), optional: [] }, ['Jack', 'Roof box']],
])('changes come back at each opening until they are cancelled, when on the server %s', (_, storedSince, expected) => {
  const kept = device()
  const { vm } = open(kept)
  // The first entry is "Tow bar", so the kept changes are one removal, one addition and a text not
  // added yet.
  vm.removeUserEquipment(vm.equipmentCollection[0]!)
  vm.addUserEquipment(undefined, 'additional', 'Roof box')
  Object.assign(vm, { selectedEquipmentKind: 'optional' })._noop.userInput = 'Spoil'
  vm.keepChanges()
  // Opening and keeping once more must not lose changes, even when the server's lists contain them
  // already.
  open(kept, storedSince).vm.keepChanges()

  const again = open(kept, storedSince)
  expect(again.shown()).toEqual(expected)
  expect(again.vm).toMatchObject({ isRestored: true, selectedEquipmentKind: 'optional', _noop: { userInput: 'Spoil' } })
  again.vm.close()
  // Cancelling has dropped the draft, so the server's lists appear unchanged.
  expect(open(kept).shown()).toEqual(['Tow bar', 'Jack'])
})
