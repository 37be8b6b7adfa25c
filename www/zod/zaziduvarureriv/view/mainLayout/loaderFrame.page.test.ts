/*
 * Drives the loader through a fake frame: requests are caught in `posted`, answers are sent as
 * window messages, and `heard` collects what the callers get. The tests decide when the frame
 * counts as loaded and move the clock themselves. The queues in `loaderFrame` outlive a test, so
 * each one has to end with them empty.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { localizationData } from '../../model/localizationData.ts'
import { loaderFrame } from './loaderFrame.ts'

let frame: HTMLIFrameElement
let posted: Mock
const heard = vi.fn()

/** A frame that is loaded when the test says so, and only notes what it is sent. */
beforeEach(() => {
  vi.useFakeTimers()
  heard.mockClear()
  posted = vi.fn()
  localizationData.languageIso = 'de_DE'
  document.body.innerHTML = '<div id="zidAdMainPanel"></div>'
  // Catches the new frame instead of inserting it, so that no page is fetched and `load` fires
  // only on demand. It must be in place before `addLoaderFrame` appends.
  vi.spyOn(document.body.firstElementChild!, 'append').mockImplementation((added) => (frame = added as typeof frame))
  loaderFrame.addLoaderFrame('https://content.example/loader.html')
  loaderFrame.initializeLoaderMessageListener()
  // A message event accepts only a real window, port or service worker as its source, so a port
  // with a replaced `postMessage` plays the frame's window.
  const { port1: source } = new MessageChannel()
  Object.defineProperty(frame, 'contentWindow', { value: Object.assign(source, { postMessage: posted }) })
})
// Requests still open are given up here, which empties their queues. The fake clock has to run
// before the real one returns, or their timers would never fire.
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

const load = () => frame.dispatchEvent(new Event('load'))
/**
 * `from` is spread last, so a test can replace the source or the origin.
 */
const reply = (data: object, from: MessageEventInit = {}) =>
  dispatchEvent(
    new MessageEvent('message', { data, source: frame.contentWindow, origin: 'https://content.example', ...from }),
  )
const requests = () => posted.mock.calls.map(([request]) => request as unknown)

test('what is asked before the frame has loaded goes out in order, to its site only', () => {
  loaderFrame.loadPartsData('parts.json', heard)
  loaderFrame.loadImage(5, 'door.svg', heard)
  expect(requests()).toEqual([])
  load()
  expect(requests()).toEqual([
    { graphicsLoaderId: 'readTrans_parts', transfile: 'parts.json', lang: 'de_DE' },
    { graphicsLoaderId: 'read_parts', file: 'parts.json' },
    { graphicsLoaderId: 'groupSvg_5', svg: 'door.svg', lang: 'de_DE' },
  ])
  expect(new Set(posted.mock.calls.map(([, origin]) => origin))).toEqual(new Set(['https://content.example']))
})

// The second request is posted only after A has come. C finds no queue left and reaches nobody.
test('two requests under one id each get their own answer, once', () => {
  load()
  for (const file of ['first', 'second']) loaderFrame.loadCdnData('read_entries', file, (text) => heard(file, text))
  expect(requests()).toHaveLength(1)
  for (const data of ['A', 'B', 'C']) reply({ graphicsLoaderId: 'read_entries', data })
  expect(heard.mock.calls).toEqual([
    ['first', 'A'],
    ['second', 'B'],
  ])
})

test.each([{ source: window }, { origin: 'https://other.example' }])(
  'an answer of somebody else is ignored',
  (from) => {
    load()
    loaderFrame.loadImage(5, 'door.svg', heard)
    reply({ graphicsLoaderId: 'groupSvg_5', image: '<svg/>' }, from)
    expect(heard).not.toHaveBeenCalled()
  },
)

// Giving up forgets the frame's window, so the second request is queued but not posted until
// `load` fires again.
test('a silent loader is given up, and another try waits for the frame to come anew', () => {
  load()
  loaderFrame.loadImage(5, 'door.svg', heard)
  vi.advanceTimersByTime(30_000)
  loaderFrame.loadImage(5, 'door.svg', heard)
  expect(requests()).toHaveLength(1)
  load()
  reply({ graphicsLoaderId: 'groupSvg_5', image: '<svg/>' })
  expect(heard.mock.calls.map(([contents, error]) => contents ?? error)).toEqual(['No answer', '<svg/>'])
})
