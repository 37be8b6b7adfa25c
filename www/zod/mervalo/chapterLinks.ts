/** The way to the chapters of a long page. */
import { action, defineActions } from '../global/actions.ts'
import { setChapterOpen } from '../global/chapters.ts'
import { createElement, markup, type Markup } from '../global/markup.ts'
import { message } from '../global/zavInstance.ts'
import './chapterLinks.css'

defineActions({
  // Without an entry in the history: Back is to leave the page.
  'chapters.goTo'([id], { event }) {
    event.preventDefault()
    const chapter = document.getElementById(String(id))
    setChapterOpen(chapter)
    chapter?.scrollIntoView()
  },
})

export const linkTo = (id: string, title: string): Markup =>
  markup`<a href="#${id}"${action('chapters.goTo', id)}>${title}</a>`

/** Each link in an `li`. */
export const linkList = (links: readonly Markup[]): Markup =>
  markup`<nav class="chapterLinks" aria-label="${message('vehicleRepair.lbl.bookmarksMenu')}"><ul>${links}</ul></nav>`

/** Above the chapters that the page shows, once they are drawn. The first is in sight beside them. */
export function addChapterLinks(): void {
  const [, ...others] = document.querySelectorAll('#chapters > .chapter:not([hidden])')
  document.querySelector('.chapterLinks')?.remove()
  if (others.length === 0) return
  const links = others.map(
    (chapter) => markup`<li>${linkTo(chapter.id, chapter.querySelector('.chapterTitle')!.textContent)}</li>`,
  )
  document.getElementById('chapters')?.before(createElement(linkList(links)))
}
