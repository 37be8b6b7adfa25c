import { expect, test } from 'vitest'
import { isUntouched } from './untouched.ts'

/** As the vehicle page has it: beside its record it knows the app, which leads back to it. */
class Entity {
  readonly app: unknown = { page: this }
  data: unknown
  constructor(data: unknown) {
    this.data = data
  }
}

const entry = { value: 'typed', text: 'typed', replaces: 'old', at: 0 }
const pageWith = (plate: string) => ({ tab: { case2: new Entity({ vehicle_data: { plate, notes: 'same' } }) } })

test.each([
  ['still there', 'old', true],
  ['changed by a colleague', 'new', false],
])('what an entry in the record of an entity replaced is %s', (_, onServer, expected) => {
  expect(isUntouched([entry], pageWith('typed'), pageWith(onServer))).toBe(expected)
})
