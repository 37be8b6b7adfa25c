import { Capacitor } from '@capacitor/core'
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceFiles } from './deviceFiles.ts'

const directory = Directory.Data
const info = 'process_1/info.json'

beforeEach(async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  await deviceFiles.write('process_1', 'info.json', '{"contractId":1}')
})
afterEach(async () => {
  vi.restoreAllMocks()
  await deviceFiles.deleteFolder('process_1')
})

test('a file is there and whole when the app was killed just before it got its name', async () => {
  await Filesystem.rename({ from: info, to: `${info}.new`, directory })
  expect(await deviceFiles.listFiles('process_1')).toEqual(['info.json'])
  expect(await deviceFiles.read('process_1', 'info.json')).toBe('{"contractId":1}')

  await deviceFiles.deleteFile('process_1', 'info.json')
  expect(await deviceFiles.listFiles('process_1')).toEqual([])
  expect(await deviceFiles.read('process_1', 'info.json')).toBeNull()
})

test('what was only begun to be written does not count', async () => {
  await Filesystem.writeFile({ path: `${info}.new`, data: '{"contr', directory, encoding: Encoding.UTF8 })
  expect(await deviceFiles.read('process_1', 'info.json')).toBe('{"contractId":1}')
})
