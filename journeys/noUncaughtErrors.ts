import { afterEach, expect } from 'vitest'
import { uncaughtErrors } from './support.ts'

afterEach(() => {
  expect(uncaughtErrors.splice(0), 'uncaught errors in the pages').toEqual([])
})
