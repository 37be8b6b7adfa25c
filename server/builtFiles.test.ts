/*
 * Serves a small built app from a temporary folder through a real Fastify server and asks it with
 * fetch. The setup fills the root and address that the tests and the cleanup share.
 */
import Fastify from 'fastify'
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { compressFolder } from '../scripts/compressFiles.ts'
import { serveBuiltFiles } from './builtFiles.ts'

const files = { 'index.html': '<p>start</p>'.repeat(200), 'assets/app-1a2b.js': 'start();'.repeat(200) }
const app = Fastify()
let root: string
let address: string

beforeAll(async () => {
  root = await mkdtemp(join(tmpdir(), 'built-'))
  await mkdir(join(root, 'assets'))
  for (const [name, content] of Object.entries(files)) await writeFile(join(root, name), content)
  await compressFolder(root)
  await serveBuiltFiles(app, root)
  // Port 0 lets the system pick a free one. Listening comes last because Fastify takes no further
  // plugins afterwards.
  address = await app.listen({ port: 0, host: '127.0.0.1' })
})

afterAll(async () => {
  await app.close()
  await rm(root, { recursive: true })
})

// No file stands at the last path, so the not-found handler sends the start page, with the same
// encoding and caching as at '/'.
test.each([
  ['/assets/app-1a2b.js', 'gzip, br', 'assets/app-1a2b.js', 'br', /immutable/],
  ['/assets/app-1a2b.js', 'gzip', 'assets/app-1a2b.js', 'gzip', /immutable/],
  ['/assets/app-1a2b.js', 'identity', 'assets/app-1a2b.js', null, /immutable/],
  ['/', 'br', 'index.html', 'br', /no-cache/],
  ['/inner/dashboard', 'br', 'index.html', 'br', /no-cache/],
] as const)('%s is served to a browser that takes %s', async (path, accepted, name, encoding, keeping) => {
  const answer = await fetch(address + path, { headers: { 'Accept-Encoding': accepted } })
  // fetch has already unpacked the body, so it equals the original text under each encoding.
  expect(await answer.text()).toBe(files[name])
  expect(answer.headers.get('Content-Encoding')).toBe(encoding)
  expect(answer.headers.get('Cache-Control')).toMatch(keeping)
})

test('a script of an earlier build is missed, and not answered with the start page', async () => {
  // The handler sends no page for a miss below /assets/, where a browser would take the HTML for a
  // script.
  expect((await fetch(`${address}/assets/app-0000.js`)).status).toBe(404)
})
