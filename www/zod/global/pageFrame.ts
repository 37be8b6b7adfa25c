/** What stands around every web page: the menu bar above it and the footer below. */
import { action, defineActions, listenForActions } from './actions.ts'
import { createElement, markup, setMarkup, type Markup } from './markup.ts'
import type { PageData } from './pageRecord.ts'
import { footer, menuBar, textOf } from './templates.ts'
import { message } from './zavInstance.ts'

defineActions({
  /** Saves the page, then goes to the target. */
  'page.leave': ([target]) => zavInstance.menuClick({ post: true, target: String(target) }),
  /** The menu has some twenty entries to pass with the keyboard. */
  'page.toContent'() {
    const content = document.getElementById('main')!
    content.tabIndex = -1
    content.focus()
  },
  'page.toggleChapter': (_, { element }) => zavInstance.toggleChapter(element),
})

/** The data of the running page, with those that only this page has. */
export const pageData = <Own = unknown>(): PageData & Own => zavInstance.data as PageData & Own

const subject = ({ openContract }: PageData): Markup =>
  openContract
    ? markup`<div id="openContract"><b>${openContract.name}</b><span>${openContract.vehicle}</span></div>`
    : markup`<img id="productLogo" src="/img/app-logo.svg" alt="${message('mervalo.lbl.product')}">`

const lockNotice = ({ readOnlyReason }: PageData): Markup | false =>
  readOnlyReason !== undefined &&
  markup`<p id="readOnlyNotice" role="status"><b>${message('mervalo.lbl.readOnly')}</b> ${readOnlyReason}.</p>`

/** Gives the menu bar the classes by which pages size its labels. */
export function markMenuBar(): void {
  document.querySelectorAll('#menuBarTop nav > ul').forEach((list) => list.classList.add('sf-menu'))
  for (const label of document.querySelectorAll('#ulMainMenu > li:not(:last-child) > a > span'))
    label.classList.add('menuItemLabel')
}

export function drawFrame(data: PageData): void {
  listenForActions()
  const title = [textOf(data.title), data.openContract?.name, message('mervalo.lbl.product')]
  document.title = title.filter(Boolean).join(' · ')
  if (data.isBare) return
  const header = document.getElementById('header')!
  const way = markup`<button type="button" id="toContent" class="webButton"${action('page.toContent')}>${message('mervalo.btn.toContent')}</button>`
  setMarkup(header, markup`${way}<div id="menubarBlock">${subject(data)}${menuBar(data)}</div>${lockNotice(data)}`)
  // On a phone the menu is a row that scrolls.
  header.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest', inline: 'center' })
  // The links of the menu lead nowhere by themselves: the page is saved first.
  header.addEventListener(
    'click',
    (event) => (event.target as Element).closest('a[href="#"]') && event.preventDefault(),
  )
  document.getElementById('footer')!.replaceWith(createElement(footer(data)))
}
