/*
 * Checks how the templates list groups what it is sent, which template counts as selected, and how
 * it recovers from a failed request. `start` sets the page's answer before it creates the list and
 * hands back helpers that look only inside the list's element. The entries appear some time after
 * creation, so each test waits for inputs before it reads them.
 */
import { expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import type { ClaimTemplate } from '../printAndSendPage/records.ts'
import { templatesList, type TemplatesListOptions } from './templatesList.ts'

/**
 * The owner's id is the code of its first letter, so equal letters mean the same owner: "A" gives
 * 65.
 */
const template = (id: number, owner?: string, icon?: string): ClaimTemplate => ({
  id,
  name: `T${id}`,
  owner: owner ? { id: owner.charCodeAt(0), name: owner } : undefined,
  networkType: { name: 'NET', icon },
})

function start(answer: () => unknown, options?: Partial<TemplatesListOptions>) {
  answeringPage(answer)
  const element = document.body.appendChild(document.createElement('div'))
  const all = (selector: string) => [...element.querySelectorAll<HTMLElement>(selector)]
  const drawn = () => vi.waitFor(() => expect(all('input')).not.toEqual([]))
  return { list: templatesList(element, options), all, drawn }
}

test('a group begins wherever the owner changes, and the first template is chosen in its closed group', async () => {
  // Template 3 has no owner and stays in the group of A. Template 5 starts a third group although
  // A had one, because B stands between.
  const templates = [template(1, 'A', '/a.png'), template(2, 'A'), template(3), template(4, 'B'), template(5, 'A')]
  const { list, all, drawn } = start(() => templates, { withOpen: false })
  await drawn()
  const groups = all('.collapsableContent')
  expect(groups.map(({ textContent, hidden }) => [textContent, hidden])).toEqual([
    ['T1T2T3', true],
    ['T4', true],
    ['T5', true],
  ])
  expect([list.getSelected()?.id, all('img').length, all('.collapsable')[0]!.textContent]).toEqual([1, 1, 'AT1'])

  all('.collapsable')[1]!.click()
  all('.labelRadio')[3]!.click()
  expect([list.getSelected()?.id, groups[1]!.hidden]).toEqual([4, false])
})

test('after a failure nothing is chosen, and another try brings the list with "OPEN" first', async () => {
  // Only the first request fails; every later one gets the single template.
  const answer = vi
    .fn<() => unknown>()
    .mockReturnValueOnce(outOfOrder())
    .mockReturnValue([template(1)])
  const { list, all, drawn } = start(answer)
  await vi.waitFor(() => expect(all('[role="alert"]')).toHaveLength(1))
  expect(list.getSelected()).toBeNull()
  all('button')[0]!.click()
  await drawn()
  expect(list.getSelected()).toEqual({ name: 'OPEN', networkType: { name: 'OPEN' } })
})
