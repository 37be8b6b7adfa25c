/*
 * Checks that purging drops the drawings of other groups but leaves the zone drawing alone.
 */
import { expect, test } from 'vitest'
import { graphicsData } from './graphicsData.ts'

test('little memory keeps the drawings of the two shown groups', () => {
  graphicsData.zone = '<svg/>'
  for (const group of [1, 2, 10001]) graphicsData.addGroup(group, `<svg id="g${group}"/>`)
  graphicsData.purgeData(2, 10001)
  expect(Object.keys(graphicsData.groups)).toEqual(['2', '10001'])
  // Group 7 has no drawing, so only 10001 stays and 7 gets no entry.
  graphicsData.purgeData(7, 10001)
  expect(Object.keys(graphicsData.groups)).toEqual(['10001'])
  expect(graphicsData.zone).toBe('<svg/>')
})
