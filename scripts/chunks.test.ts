/*
 * Builds the program once, in memory and with its real Vite settings, and checks which source
 * files load together. The checks look up the chunk that holds a file, follow its static imports
 * to the chunks that must come with it, and compare the files in them with what is unwanted.
 * Imports made later, on demand, do not count.
 */
import { fileURLToPath } from 'node:url'
import { build, type Rolldown } from 'vite'
import { beforeAll, expect, test } from 'vitest'

const file = (name: string) => fileURLToPath(new URL(`../${name}`, import.meta.url))

let chunks: Rolldown.OutputChunk[]

beforeAll(async () => {
  const { output } = (await build({
    configFile: file('vite.config.ts'),
    logLevel: 'silent',
    build: { write: false, minify: false },
  })) as Rolldown.RolldownOutput
  chunks = output.filter((found) => found.type === 'chunk')
}, 120_000)

const chunkWith = (path: string) => chunks.find(({ moduleIds }) => moduleIds.includes(file(`www/zod/${path}`)))!

/** The chunks that must run before this one. */
function neededBy(chunk: Rolldown.OutputChunk): Rolldown.OutputChunk[] {
  // The set grows while the loop runs over it, so indirect imports are followed too, and a circle
  // ends because a set takes each chunk once. The chunk itself is in the result only if it is part
  // of a circle, which the test for chunks that need each other uses.
  const named = (names: string[]) => chunks.filter(({ fileName }) => names.includes(fileName))
  const needed = new Set(named(chunk.imports))
  for (const { imports } of needed) for (const other of named(imports)) needed.add(other)
  return [...needed]
}

const filesLoadedWith = (path: string): string[] =>
  [chunkWith(path), ...neededBy(chunkWith(path))].flatMap(({ moduleIds }) => moduleIds)

test.each([
  ['global/markup.ts', /zaziduvarureriv|node_modules/],
  ['modules.ts', /zaziduvarureriv|node_modules/],
  ['zaziduvarureriv/components/calculator.ts', /zaziduvarureriv\/(controller|css|presenter|view)|node_modules/],
  ['zaziduvarureriv/main.ts', /www\/zod\/(calcResult|mervalo)|node_modules/],
  ['zaziduvarureriv/presenter/partSearch.ts', /datatables/],
  ['zaziduvarureriv/mobile/initializeZidadOffline.ts', /www\/zod\/(modules|global|zaziduvarureriv\/(?!mobile))/],
])('%s loads without %s', (path, unwanted) => {
  expect(filesLoadedWith(path).filter((id) => unwanted.test(id))).toEqual([])
})

test('no chunks need each other', () => {
  expect(chunks.filter((chunk) => neededBy(chunk).includes(chunk)).map(({ name }) => name)).toEqual([])
})

test('the app starts with one chunk of its own', () => {
  // The start chunk is not in its own `neededBy`, so any app file found here lies in a second
  // chunk.
  const start = chunks.find(({ moduleIds }) => moduleIds.includes(file('www/app/main.ts')))!
  const appFiles = neededBy(start).flatMap(({ moduleIds }) => moduleIds.filter((id) => id.includes('/www/app/')))
  expect(appFiles).toEqual([])
})
