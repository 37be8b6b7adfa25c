import { afterEach, expect, test } from 'vitest'
import { forgetModules, load, loadByName, loaded, provide, use } from './modules.ts'

afterEach(forgetModules)

test('a module is found by its id and loaded once', async () => {
  expect(loaded('zod.enum.inputTypes')).toBeUndefined()
  expect(() => use('zod.enum.inputTypes')).toThrow('zod.enum.inputTypes')
  const [first, second] = await Promise.all([load('zod.enum.inputTypes'), load('zod.enum.inputTypes')])
  expect(first.MANUAL).toBe(2)
  expect(second).toBe(first)
  expect(use('zod.enum.inputTypes')).toBe(first)
})

test('a name that is no module is refused', async () => {
  await expect(loadByName('zod.util.nothing')).rejects.toThrow('Unknown module zod.util.nothing')
  await expect(loadByName('zod.../../app/main')).rejects.toThrow('Unknown module')
})

test('a stand-in put in place while the file loads is kept', async () => {
  const request = load('zod.enum.inputTypes')
  const standIn = { MANUAL: 2 } as const
  provide('zod.enum.inputTypes', standIn)
  expect(await request).toBe(standIn)
})
