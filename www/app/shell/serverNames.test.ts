/*
 * Checks the renaming of members and the filling of empty lists on small records, then holds the
 * tables in serverNames.ts against what a running server really sends. For that, a started server
 * is read address by address, and the member names found are compared with the app's sources,
 * SERVER.md and a list of common names. The files are read by relative paths, so the tests need
 * the repository root as working directory.
 */
import { readdir, readFile } from 'node:fs/promises'
import { expect, onTestFinished, test } from 'vitest'
import { startServer } from '../../../server/app.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { resources } from './resources.ts'
import { fromServer, renaming, serverNames } from './serverNames.ts'

/**
 * The last pair names both sides alike, so renaming leaves it out of its map.
 */
const names = [
  ['total_loss', 'write_off'],
  ['vehicle_color', 'paint'],
  ['idle_fields', 'unused'],
  ['doubts', 'doubts'],
] as const

test('a server that names members otherwise gets and sends its own names, also in the paths of edits', () => {
  const file = new Blob(['total_loss'])
  // "vehicle_color_code" is found by its stem: "_code" is cut off, "vehicle_color" becomes
  // "paint", and the ending returns as "paint_code". "vehicle_colors" is another whole word and
  // stays. The text "total_loss" changes only under members that hold names, such as
  // `idle_fields`, not under `value` or `comment`.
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
  // The way back works for the texts in "unused" too, because renaming looks at the name on either
  // side to see that a member holds names.
  expect(renaming(names.map(([mine, other]) => [other, mine]))(theirs)).toEqual(own)
})

test('a list that the server gives as null is an empty one; any other null says that a value was emptied', () => {
  const answer = { salvage: { bids: null, price: null }, doubts: [{ kind: 'noPrice', parts: null }] }
  expect(fromServer(answer)).toEqual({ salvage: { bids: [], price: null }, doubts: [{ kind: 'noPrice', parts: [] }] })
})

const wordsOf = (text: string): Set<string> => new Set(text.match(/\w+/g))
/**
 * Only words between backticks on one line count as explained, so a name in plain prose does not.
 */
const explained = wordsOf((await readFile('SERVER.md', 'utf8')).match(/`[^`\n]+`/g)!.join(' '))

test('SERVER.md explains every name that the app has chosen', () => {
  expect(Object.keys(serverNames).filter((name) => !explained.has(name))).toEqual([])
})

/** The members of all that can be read, each with an example. */
async function readAll(): Promise<Map<string, unknown>> {
  const server = await startServer()
  // This binds the server to the running test, so readAll has to be called from inside one.
  onTestFinished(() => server.close())
  const { store } = server.world
  // The key is the token that the requests below send as Access-Token.
  store.collection('session').set('anna', { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' })
  const found = new Map<string, unknown>()
  function note(value: unknown): void {
    if (value === null || typeof value !== 'object') return
    for (const [name, member] of Object.entries(value)) {
      // The indexes of an array are no names, but its items are still walked. An array replaces an
      // earlier example, so a name that is a list anywhere is kept as one, even if null came
      // first.
      if (!Array.isArray(value) && (Array.isArray(member) || !found.has(name))) found.set(name, member)
      note(member)
    }
  }
  for (const { id, calculations, participants } of store.collection<CaseRecord>('case').all().slice(0, 3)) {
    const ids: Record<string, string | undefined> = {
      ...{ id, caseId: id, caseID: id, vehicleId: id },
      ...{ calculationId: calculations.calculations[0]?.id, participantId: participants.participants[0]?.id },
    }
    for (const address of Object.values({ ...resources, ...resources.inbox })) {
      if (typeof address !== 'string') continue
      // A place without an id goes together with its slash, so one address may turn into that of a
      // whole list.
      const path = address
        .replace('[ws_domain]', '')
        .replaceAll(/\/:(\w+)/g, (_, name: string) => (ids[name] ? `/${ids[name]}` : ''))
      const answer = await fetch(server.address + path, { headers: { 'Access-Token': 'anna' } })
      const text = await answer.text()
      // Refusals, files and answers that are a bare array add nothing.
      if (answer.ok && text.startsWith('{')) note(JSON.parse(text))
    }
  }
  return found
}

/** Those that any server has. One that only the stand-in has is missing elsewhere: it belongs into `serverNames` and SERVER.md. */
const common = wordsOf(await readFile('www/app/testing/commonNames.txt', 'utf8'))

test('the app reads no name that neither other servers know nor SERVER.md explains, and takes null for each of its lists', async () => {
  // The lookbehind leaves out the tests themselves, whose made-up names would count as read by the
  // app.
  const files = (await readdir('www/app', { recursive: true })).filter((name) => /(?<!test)\.(ts|vue)$/.test(name))
  const sources = await Promise.all(files.map((name) => readFile(`www/app/${name}`, 'utf8')))
  const mentioned = wordsOf(sources.join(' '))
  const read = [...(await readAll())].filter(([name]) => mentioned.has(name))
  // "vehicle_color_code" is known once "vehicle_color" is explained, while a common name must
  // match in full.
  const isKnown = (name: string): boolean => common.has(name) || explained.has(name.replace(/_(?:code|value)$/, ''))
  expect(read.map(([name]) => name).filter((name) => !isKnown(name))).toEqual([])

  const lists = read.filter(([, member]) => Array.isArray(member)).map(([name]) => name)
  // These are also names of other values.
  const manifold = ['content', 'data', 'type']
  // A name still null after fromServer is absent from its set of lists. Exactly the three
  // ambiguous ones may be.
  expect(lists.filter((name) => Reflect.get(fromServer({ [name]: null }), name) === null).toSorted()).toEqual(manifold)
})
