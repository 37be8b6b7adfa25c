import { expect, test, vi } from 'vitest'
import { AddManualEquipmentModalController } from './addManualEquipmentModalController.ts'

function open() {
  const manualEquipment = {
    serial: [{ kind: 'serial', description: 'Jack' }],
    optional: [{ kind: 'optional', description: 'Tow bar' }],
    allowedManualEquipmentKinds: ['optional', 'additional'],
  }
  const close = vi.fn()
  const vm = new AddManualEquipmentModalController({ manualEquipment }, (key) => key, close)
  const shown = () => vm.equipmentCollection.filter((entry) => vm.filterByKind(entry)).map((entry) => entry.description)
  return { vm, close, shown }
}

test.each([
  [undefined, 'Roof box', true],
  ['Enter', 'Roof box', true],
  ['Tab', 'Tow bar ', true],
  ['x', 'Roof box', false],
  ['Enter', 'TOW BAR', false],
  ['Enter', '', false],
])('key %s with "%s" adds: %s', (key, text, isAdded) => {
  const { vm, shown } = open()
  vm._noop.userInput = text
  vm.addUserEquipment(key ? { key } : undefined, 'additional', text)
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
  expect(close).toHaveBeenCalledWith({ manualEquipment: { optional: [], additional } })
})
