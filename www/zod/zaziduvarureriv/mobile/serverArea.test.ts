/*
 * Checks on a device in memory that what is stored under one mark can't be seen under another, for
 * files and key values alike.
 */
import { expect, test } from 'vitest'
import { memoryDevice } from '../testing/memoryDevice.ts'
import { withinArea } from './serverArea.ts'

test('a contract of one server never meets the one with the same number of another', async () => {
  const device = memoryDevice()
  await device.files.write('process_5', 'contract.json', 'first')
  let mark = ''
  const { files, keyValues } = withinArea(device, () => mark)
  keyValues.setItem('drawings', 'first')
  const seen = async () => [
    await files.listFolders(),
    await files.read('process_5', 'contract.json'),
    keyValues.getItem('drawings'),
  ]
  // The loop sets the outer `mark`, which `withinArea` reads anew at each call. The second one has
  // a colon, so its folder ends in `8443` after an underscore.
  for (mark of ['@two.example', '@more.two.example:8443']) {
    expect(await seen()).toEqual([[], null, null])
    await files.write('process_5', 'contract.json', mark)
    expect(await seen()).toEqual([['process_5'], mark, null])
  }
  await files.deleteFolder('process_5')
  expect(await seen()).toEqual([[], null, null])
  mark = ''
  expect(await seen()).toEqual([['process_5'], 'first', 'first'])
})
