/*
 * Checks how the layout travels to a cookie per screen type and, after a delay, to the server.
 * Fake timers stand for the two seconds of gathering, and a mocked ajaxCall never answers by
 * itself, so a call counts as running until a test invokes its success or fail handler through
 * options().
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestFailure } from '../../global/requests.ts'
import type { ZavInstance } from '../../global/zavInstance.ts'
import { browserData } from './browserData.ts'
import { layoutData } from './layoutData.ts'

const ajaxCall = vi.fn<ZavInstance['ajaxCall']>()
const sent = () => ajaxCall.mock.calls.map(([data]) => JSON.parse((data as { layoutData: string }).layoutData))
const options = () => ajaxCall.mock.calls.at(-1)![1]!
const cookie = `zidAdLayout${layoutData.getScreenType()}`

beforeEach(() => {
  vi.useFakeTimers()
  // The storing code looks up zavInstance on the global object at each call, so the stub must be
  // there before a timer fires.
  vi.stubGlobal('zavInstance', { ajaxCall })
  layoutData.createCookie(cookie, '')
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  ajaxCall.mockReset()
  browserData.mobileMode = false
  layoutData.resetToDefaults()
})

test('an arrangement comes back for the same screen, without what the user does not arrange', () => {
  layoutData.graphicTbPos = 'l,b'
  layoutData.constructionGroupsTop = true
  layoutData.currentGroup = 7
  layoutData.save()
  layoutData.resetToDefaults()
  // Set to false so that the true below can come only from load, which hides the groups when they
  // are on top.
  layoutData.constructionGroupsHidden = false
  layoutData.load()
  expect(layoutData).toMatchObject({
    graphicTbPos: 'l,b',
    currentGroup: 0,
    constructionGroupsHidden: true,
    fromCookie: true,
  })
})

// The first text fails to parse, the second yields no record, and the third holds a null that load
// filters out, so the default stays.
test.each(['{broken', 'null', '{"graphicTbPos":null}'])('a stored %s changes no position', (text) => {
  layoutData.createCookie(cookie, text)
  layoutData.load()
  expect(layoutData.graphicTbPos).toBe('r,t')
})

test('changes within two seconds travel together; those made during the call follow it', () => {
  layoutData.currentGroup = 7
  layoutData.save()
  layoutData.toolbarSize = 48
  layoutData.save()
  vi.advanceTimersByTime(2000)
  expect(sent()).toMatchObject([{ currentGroup: 7, toolbarSize: 48 }])
  expect(sent()[0]).not.toHaveProperty('selectedTab')
  layoutData.currentGroup = 8
  layoutData.save()
  vi.advanceTimersByTime(10_000)
  expect(ajaxCall).toHaveBeenCalledTimes(1)
  // Success ends the running call; as 8 was saved meanwhile, this starts another wait of two
  // seconds.
  options().success!(null)
  vi.advanceTimersByTime(2000)
  expect(sent()[1]).toMatchObject({ currentGroup: 8 })
  options().success!(null)
  // Nothing has changed since the last answer, so this save starts no call.
  layoutData.save()
  vi.advanceTimersByTime(10_000)
  expect(ajaxCall).toHaveBeenCalledTimes(2)
})

test('a failed save is tried again, without a word to the user', () => {
  layoutData.currentGroup = 7
  layoutData.save()
  vi.advanceTimersByTime(2000)
  // Whoever takes the failure keeps the page from showing it.
  options().fail!(new RequestFailure(500, 'Server error'))
  vi.advanceTimersByTime(2000)
  expect(sent()).toHaveLength(2)
})

test('the phone stores no layout', () => {
  browserData.mobileMode = true
  layoutData.currentGroup = 7
  layoutData.save()
  vi.advanceTimersByTime(2000)
  expect(ajaxCall).not.toHaveBeenCalled()
  // Still the empty text from beforeEach: save returned before writing the cookie.
  expect(layoutData.readCookie(cookie)).toBe('')
})

test('a cookie keeps any text under any name', () => {
  layoutData.createCookie('a=b;c', 'x; "y" = ü')
  expect(layoutData.readCookie('a=b;c')).toBe('x; "y" = ü')
  expect(layoutData.readCookie('a')).toBeNull()
})
