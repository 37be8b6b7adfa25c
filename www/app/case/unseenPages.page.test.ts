import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import { entryKey, writeEntry } from '../fields/keptEntries.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { startTestApp } from '../testing/startTestApp.ts'
import { useServices } from '../useServices.ts'
import { unseenPages } from './unseenPages.ts'

afterEach(() => vi.unstubAllGlobals())

const lost = () => Promise.reject(new TypeError('The connection broke'))
const pending = () => new Promise<never>(() => {})
const refused = async () => new Response('{}', { status: 404 })

test.each([
  { what: 'that got no answer', answers: [lost, refused], areDone: [false, true] },
  { what: 'that still waits for one', answers: [pending], areDone: [false] },
  { what: 'that never gets one', answers: Array(5).fill(lost), areDone: [false, false, false, false, true] },
  { what: 'that its entry did not need', answers: [lost], areDone: [true], isTried: true },
])('a visit to a page with a part $what: $areDone', async ({ answers, areDone, isTried }) => {
  let answered: Promise<unknown> | undefined
  const page = defineComponent(() => {
    const { server, storage } = useServices()
    const typed = { value: 150, text: '150', replaces: 120, at: isTried ? steadyTime() : 1 }
    const stored = storage.getStorage()
    writeEntry(stored, entryKey(stored, '/page', '|Power'), { label: 'Power', typed, unanswered: [] })
    answered = server.get('offices').catch(() => {})
    return () => null
  })
  const services = startTestApp(undefined, page)
  services.storage.getStorage().selectedApiDomain = location.host
  const open = unseenPages(services)
  const visits: boolean[] = []
  for (const answer of answers) {
    vi.stubGlobal('fetch', answer)
    const work = async (): Promise<void> => {
      await nextTick()
      if (answer !== pending) await answered
    }
    visits.push(await open('/page', work))
  }
  expect(visits).toEqual(areDone)
})
