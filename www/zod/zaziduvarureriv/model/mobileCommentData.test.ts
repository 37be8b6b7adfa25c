/*
 * Checks that comments typed on the phone are collected for saving, appear at once in the data
 * that is read for display, and are dropped on a reset. The tests share both data objects, so both
 * are reset after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { mobileCommentData } from './mobileCommentData.ts'
import { processCommentData } from './processCommentData.ts'

afterEach(() => {
  mobileCommentData.resetToDefaults()
  processCommentData.resetToDefaults()
})

test('a comment on a part is kept for the server and shown at once', () => {
  processCommentData.initializeData({ comments: { 4711: 'from the server' } })
  // Comments from the server don't count as changes; only `addProcessComment` fills the list asked
  // here.
  expect(mobileCommentData.isProcessCommentsModified()).toBe(false)
  mobileCommentData.addProcessComment(4711, 'scratched', 12, 'Door')
  // The part is the key, so the second comment replaces the first.
  mobileCommentData.addProcessComment(4711, 'dented', 12, 'Door')
  expect(mobileCommentData.getProcessComments()).toEqual({
    4711: { dvn: 4711, dvnText: 'dented', textNumber: 12, commentText: 'Door' },
  })
  expect(processCommentData.getByDvn(4711)).toBe('dented')
  expect(processCommentData.getByDvn(1)).toBe('')
})

test('the next contract starts without the order comment of the last', () => {
  mobileCommentData.saveOrderComment('', true)
  // An emptied comment is still a change, unlike the null of an untouched one.
  expect([mobileCommentData.getOrderComment(), mobileCommentData.isOrderCommentModified()]).toEqual(['', true])
  mobileCommentData.resetToDefaults()
  expect([mobileCommentData.getOrderComment(), mobileCommentData.isOrderCommentModified()]).toEqual([null, false])
})
