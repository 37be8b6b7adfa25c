import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { renaming, serverNames } from './serverNames.ts'

const names = [
  ['total_loss', 'write_off'],
  ['vehicle_color', 'paint'],
  ['idle_fields', 'unused'],
  ['doubts', 'doubts'],
] as const

test('a server that names members otherwise gets and sends its own names, also in the paths of edits', () => {
  const file = new Blob(['total_loss'])
  const own = {
    edits: [{ op: 'replace', path: 'vehicle_data/vehicle_color_code', value: 'total_loss' }],
    result: { total_loss: true, doubts: [], comment: 'total_loss' },
    idle_fields: ['result/total_loss'],
    sections: 'vehicle_colors,vehicle_color',
    file,
    nothing: null,
  }
  const theirs = {
    edits: [{ op: 'replace', path: 'vehicle_data/paint_code', value: 'total_loss' }],
    result: { write_off: true, doubts: [], comment: 'total_loss' },
    unused: ['result/write_off'],
    sections: 'vehicle_colors,paint',
    file,
    nothing: null,
  }
  expect(renaming(names)(own)).toEqual(theirs)
  expect(renaming(names.map(([mine, other]) => [other, mine]))(theirs)).toEqual(own)
})

test('SERVER.md explains every name that the app has chosen', async () => {
  const page = await readFile('SERVER.md', 'utf8')
  expect(Object.keys(serverNames).filter((name) => !page.includes(`\`${name}\``))).toEqual([])
})
