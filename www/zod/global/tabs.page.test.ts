import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { activeSection, createAccordion, setAccordionDisabled, startAccordion } from './accordion.ts'
import { createElement, markup } from './markup.ts'
import { activeTab, createTabs, setTabDisabled, startTabs } from './tabs.ts'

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

test('a disabled tab is passed over, and a late panel is filled once, or again after a failure', async () => {
  const tabs = createElement(
    createTabs(
      't',
      ['a', 'b', 'c'].map((id) => ({ id, label: id, disabled: id === 'b' })),
    ),
  )
  document.body.replaceChildren(tabs)
  const filled: number[] = []
  startTabs(tabs, 0, undefined, async (_, index) => {
    if (filled.push(index) === 2) throw Object.assign(new Error('No answer'), { isShown: true })
  })
  document.getElementById('bTab')!.click()
  document.getElementById('aTab')!.focus()
  await userEvent.keyboard('{ArrowRight}')
  await page.getByRole('tabpanel').getByRole('button', { name: 'Try again' }).click()
  setTabDisabled(tabs, 1, false)
  document.getElementById('cTab')!.focus()
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}')
  expect([filled, document.getElementById('c')!.innerHTML]).toEqual([[0, 2, 2, 1], ''])
})

test('an accordion always has one open section, which arrow keys alone never change', async () => {
  const accordion = createElement(
    createAccordion(
      'm',
      ['A', 'B'].map((title) => ({ title, content: `in ${title}` })),
    ),
  )
  document.body.replaceChildren(accordion)
  const told = vi.fn()
  startAccordion(accordion, 5, told)
  await page.getByRole('button', { name: 'A' }).click()
  await userEvent.keyboard('{ArrowDown}')
  expect(activeSection(accordion)).toBe(0)
  await userEvent.keyboard('{Enter}')
  setAccordionDisabled(accordion, true)
  document.getElementById('m-header0')!.click()
  expect([told.mock.calls, page.getByRole('region').element().textContent]).toEqual([[[1]], 'in B'])
})

test('the many tabs of a narrow page stay in sight, each on one line', () => {
  const tabs = [...'abcdefgh'].map((id) => ({ id, label: 'Verbringungskosten' }))
  document.body.replaceChildren(createElement(markup`<article style="width: 600px">${createTabs('t', tabs)}</article>`))
  const article = document.querySelector('article')!
  const words = document.createRange()
  words.selectNodeContents(document.getElementById('hTab')!)
  expect([words.getClientRects().length, article.scrollWidth]).toEqual([1, 600])
})
