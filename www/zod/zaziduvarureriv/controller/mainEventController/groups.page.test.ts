/*
 * Tests in a real page the two ways to a group that need a click by the user: the retry button
 * after a failed read, and the menu for a part that stands in several groups. Both tests use the
 * panel made before each of them, once as the drawing area and once as the parent of the menu.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../../styles/theme.css'
import { closeCoordinator, openCoordinator, spyModule } from '../../testing/coordinator.ts'
import { browserData } from '../../model/browserData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { mainEventController } from '../mainEventController.ts'

let panel: HTMLElement

beforeEach(() => {
  openCoordinator()
  layoutData.selectedTab = 'group'
  panel = document.createElement('div')
  panel.style.height = '400px'
  document.body.replaceChildren(panel)
})
afterEach(closeCoordinator)

test('a group that could not be read can be tried again', async () => {
  browserData.mobileMode = true
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { display } = spyModule('zod.presenter.groupGraphics', { element: panel })
  const { getGroupData } = spyModule('zod.controller.mobileController', { getGraphicsId: String })
  const stored = { entries: {}, positions: {}, graphics: '<svg/>' }
  // Two kinds of failure come first: a rejected read, then an answer without a drawing. The third
  // read delivers a complete group.
  getGroupData!.mockRejectedValueOnce('No file').mockResolvedValueOnce({}).mockResolvedValueOnce(stored)
  const shown = vi.fn<() => void>()
  mainEventController.constructionGroupSelected(10, 55, null, shown)
  for (const attempt of [1, 2]) {
    await vi.waitFor(() => expect(panel.querySelector('button')).not.toBeNull())
    // After attempt 1 there is one read, after attempt 2 there are two, and nothing has been
    // displayed yet.
    expect([getGroupData!.mock.calls.length, display!.mock.calls.length]).toEqual([attempt, 0])
    const button = panel.querySelector('button')!
    await userEvent.click(button)
    // Taken away by hand, so that the next round waits for a newly offered button instead of
    // finding the old one.
    button.remove()
  }
  await vi.waitFor(() => expect(display).toHaveBeenCalledWith(10, 55))
  expect(shown).toHaveBeenCalledOnce()
})

test('a part that stands in several groups asks for one of them', async () => {
  graphicsData.groups = { 10: '<svg/>', 20: '<svg/>' }
  // With no left number, the right one is used. Group 99 has no entry in the list of groups and so
  // gets no menu item.
  const part = { dvnRight: 1235, constGrps: [20, 10, 99] }
  // Returns the group that is current when the callback runs, so the results tell which group was
  // opened.
  const shown = vi.fn(() => layoutData.currentGroup)
  mainEventController.constructionGroupSelectionForPart(part, panel, { x: 0, y: 0 }, shown)
  const entries = [...document.querySelectorAll<HTMLElement>('.zidAdContextMenuItem')]
  // The order is that of the group list, 10 before 20, and not that of the part.
  expect(entries.map(({ textContent }) => textContent.trim())).toEqual(['Front', 'Side'])
  await userEvent.click(entries[1]!)
  await vi.waitFor(() => expect(shown).toHaveReturnedWith(20))
  mainEventController.constructionGroupSelectionForPart({ ...part, constGrps: [10] }, panel, { x: 0, y: 0 }, shown)
  // A part without groups selects nothing and does not run the callback, so the results stay at
  // two.
  mainEventController.constructionGroupSelectionForPart({ ...part, constGrps: [] }, panel, { x: 0, y: 0 }, shown)
  expect(shown.mock.results.map(({ value }) => value as number)).toEqual([20, 10])
})
