/*
 * Checks how file links are built and how templates are fetched, with `fetch` replaced so that no
 * request leaves the test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ServerRequests } from '../shell/serverRequests.ts'
import { createDocumentsService } from './documentsService.ts'

const server = new ServerRequests({ selectedApiDomain: 'claims.example' })
/**
 * `String` stands in for both date formats, as no test here looks at dates.
 */
const service = createDocumentsService(server, { qvDate: String, formatDateTime: String })
afterEach(() => vi.unstubAllGlobals())

// The rows cover sorted names, dropped nulls, a base that has a query already, repeated names for
// arrays, and dates and objects as values.
test.each([
  ['/doc/7', { size: '1 x', download: false, none: null }, '/doc/7?download=false&size=1%20x'],
  ['/doc/7', {}, '/doc/7?'],
  ['/doc/7?v=2', { id: [1, 2] }, '/doc/7?v=2&id=1&id=2'],
  ['/', { at: new Date(0), of: { a: 1 } }, '/?at=1970-01-01T00%3A00%3A00.000Z&of=%7B%22a%22%3A1%7D'],
])('%s with %j is %s', (base, parameters, link) => {
  expect(service.getFileUrl(base, parameters)).toBe(link)
})

test('templates come as `content`; an answer that is no JSON is a failure', async () => {
  // One response for each call, since a body can be read only once.
  const fetch = vi.fn().mockResolvedValueOnce(new Response('[]')).mockResolvedValueOnce(new Response(''))
  vi.stubGlobal('fetch', fetch)
  expect(await service.getTemplatesFromCategory('DUNNING')).toEqual({ content: [] })
  await expect(service.getTemplates()).rejects.toThrow(SyntaxError)
  expect(fetch.mock.calls.map(([address]) => new URL(address).search)).toEqual([
    '?withVersions=false&categories=DUNNING',
    '?withVersions=false',
  ])
})
