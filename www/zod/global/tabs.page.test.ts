import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { createElement } from './markup.ts'
import { activeTab, createTabs, startTabs } from './tabs.ts'

test('tabs are changed by clicks and arrow keys, and only a change is told', async () => {
  const tabs = createElement(
    createTabs('t', [{ id: 'a', label: 'A', content: '<b>' }, ...['b', 'c'].map((id) => ({ id, label: id }))]),
  )
  document.body.replaceChildren(tabs)
  const told = vi.fn()
  startTabs(tabs, 1, told)
  const shown = () => ['a', 'b', 'c'].filter((id) => !document.getElementById(id)!.hidden)
  expect([activeTab(tabs), shown()]).toEqual([1, ['b']])

  await userEvent.click(document.getElementById('bTab')!)
  await userEvent.click(document.getElementById('aTab')!)
  expect([shown(), document.getElementById('a')!.textContent]).toEqual([['a'], '<b>'])
  await userEvent.keyboard('{ArrowLeft}{Enter}')
  expect([activeTab(tabs), shown(), document.activeElement!.id]).toEqual([2, ['c'], 'cTab'])
  expect(told.mock.calls).toEqual([[0], [2]])
})
