/*
 * Runs deviceFiles against the real Filesystem plugin in a browser and checks that a file survives
 * an interrupted write and the move to another directory on iOS. Each test starts with one
 * complete info.json.
 */
import { Capacitor } from '@capacitor/core'
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceFiles } from './deviceFiles.ts'

const directory = Directory.Data
const info = 'process_1/info.json'

beforeEach(async () => {
  // Without this, write would store the file directly and read would ignore a ".new" file.
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  await deviceFiles.write('process_1', 'info.json', '{"contractId":1}')
})
afterEach(async () => {
  vi.restoreAllMocks()
  await deviceFiles.deleteFolder('process_1')
})

test('a file is there and whole when the app was killed just before it got its name', async () => {
  // Recreates the moment between the removal of the old file and the renaming of the new one.
  await Filesystem.rename({ from: info, to: `${info}.new`, directory })
  expect(await deviceFiles.listFiles('process_1')).toEqual(['info.json'])
  expect(await deviceFiles.read('process_1', 'info.json')).toBe('{"contractId":1}')

  await deviceFiles.deleteFile('process_1', 'info.json')
  // A leftover "info.json.new" would be listed as info.json, so this shows that both are gone.
  expect(await deviceFiles.listFiles('process_1')).toEqual([])
  expect(await deviceFiles.read('process_1', 'info.json')).toBeNull()
})

test('what was only begun to be written does not count', async () => {
  await Filesystem.writeFile({ path: `${info}.new`, data: '{"contr', directory, encoding: Encoding.UTF8 })
  expect(await deviceFiles.read('process_1', 'info.json')).toBe('{"contractId":1}')
})

test('on iOS the files of earlier versions leave the cloud backup, and each is still there', async () => {
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios')
  // The query makes it another module for the browser, with its own state, so it looks for its
  // directory again as after a restart.
  const nextStart = new URL('./deviceFiles.ts?nextStart', import.meta.url).href
  const { deviceFiles: updated } = (await import(/* @vite-ignore */ nextStart)) as { deviceFiles: typeof deviceFiles }
  // Both calls begin at once and have to wait for the same move.
  const [folders, text] = await Promise.all([updated.listFolders(), updated.read('process_1', 'info.json')])
  expect([folders, text]).toEqual([['process_1'], '{"contractId":1}'])
  expect((await Filesystem.readdir({ path: '', directory })).files).toEqual([])
  // For what follows here.
  const place = { from: 'process_1', to: 'process_1', directory: Directory.LibraryNoCloud, toDirectory: directory }
  // The store imported at the top still works in the older directory, where the clean-up expects
  // the folder.
  await Filesystem.rename(place)
})
