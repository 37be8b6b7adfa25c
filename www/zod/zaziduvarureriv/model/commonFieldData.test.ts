/*
 * Looks through the merged catalogue for names that lead nowhere, without drawing or storing a
 * field.
 */
import { expect, test } from 'vitest'
import { commonFieldData } from './commonFieldData.ts'
import type { FieldDescriptor } from './fields.ts'
import { emptyPosition } from './positionsData/emptyPosition.ts'

/**
 * The catalogue also holds helper functions; they describe no input and are dropped here.
 */
const fields = Object.entries(commonFieldData).filter(
  (entry): entry is [string, FieldDescriptor] => typeof entry[1] === 'object',
)

test('working copies of positions keep what the fields write', () => {
  expect(fields.filter(([, { field }]) => field && !(field in emptyPosition))).toEqual([])
})

test('a field names only fields that exist', () => {
  // '*updateRC' is accepted as a dependency besides the names of the fields.
  const names = [...fields.map(([name]) => name), '*updateRC']
  const unknown = fields.flatMap(([, { changeDependencies = [] }]) => changeDependencies)
  expect(unknown.filter((name) => !names.includes(name))).toEqual([])
})
