/*
 * Checks findOperation from both sides: chosen paths against the expected name and parameters,
 * then templates from resources against their own names.
 */
import { expect, test } from 'vitest'
import { resources } from '../www/app/shell/resources.ts'
import { findOperation } from './addresses.ts'

test.each([
  ['/api/cases/7', 'case', { id: '7' }],
  ['/api/cases', 'case', {}],
  ['/api/cases/7/lock', 'caseLock', { id: '7' }],
  ['/api/vehicles/7/notes', 'vehicleNotes', { vehicleId: '7' }],
  ['/api/vehicles/7/notes/a%2Fb', 'vehicleNotes', { vehicleId: '7', noteId: 'a/b' }],
  ['/api/inbox/entries/3/import', 'inbox.entryImport', { id: '3' }],
  ['/api/nothing', undefined, undefined],
])('%s', (path, operation, parameters) => {
  const found = findOperation(path)
  expect(found?.operation).toBe(operation)
  expect(found?.parameters).toEqual(parameters)
})

test('every address leads back to its own resource', () => {
  // Nested tables are left out by the typeof check. In the others each placeholder becomes "x",
  // and the names that don't come back are collected.
  const wrong = Object.entries(resources).filter(
    ([name, template]) =>
      typeof template === 'string' &&
      findOperation(template.replace('[ws_domain]', '').replaceAll(/:\w+/g, 'x'))?.operation !== name,
  )
  expect(wrong).toEqual([])
})
