/*
 * Tests the module registry with a real module, `zod.enum.inputTypes`, rather than an invented
 * one. The registry's state is shared by the whole file, so it is emptied after each test;
 * otherwise a module loaded by one test would already be there in the next.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  fetchFiles,
  forgetModules,
  isModuleId,
  load,
  loadByName,
  loaded,
  provide,
  use,
  type ModuleId,
} from './modules.ts'

afterEach(forgetModules)

test('a module is found by its id and loaded once', async () => {
  expect(loaded('zod.enum.inputTypes')).toBeUndefined()
  expect(() => use('zod.enum.inputTypes')).toThrow('zod.enum.inputTypes')
  const [first, second] = await Promise.all([load('zod.enum.inputTypes'), load('zod.enum.inputTypes')])
  expect(first.MANUAL).toBe(2)
  expect(second).toBe(first)
  expect(use('zod.enum.inputTypes')).toBe(first)
})

// Each dot after the beginning becomes a slash, so no name can climb out of its folder.
// `constructor` has no known beginning and is never looked up among the files.
test.each([
  'zod.util.nothing',
  'zod.../../app/main',
  'enum.inputTypes',
  'vehicleRepair.enum.inputTypes',
  'constructor',
])('%s is no module and is refused', async (name) => {
  expect(isModuleId(name)).toBe(false)
  await expect(loadByName(name as ModuleId)).rejects.toThrow(`Unknown module ${name}`)
})

test('a module whose file was only fetched takes no part yet', async () => {
  const isWanted = vi.fn((path: string) => path === 'zaziduvarureriv/enum/inputTypes.ts')
  await fetchFiles(isWanted)
  // Shows that the file was really found; without this the next check would pass even if nothing
  // had been fetched.
  expect(isWanted).toHaveReturnedWith(true)
  expect(loaded('zod.enum.inputTypes')).toBeUndefined()
})

test('a stand-in put in place while the file loads is kept', async () => {
  // Not awaited, so that `provide` comes before the file has arrived.
  const request = load('zod.enum.inputTypes')
  const standIn = { MANUAL: 2 } as const
  provide('zod.enum.inputTypes', standIn)
  expect(await request).toBe(standIn)
})
