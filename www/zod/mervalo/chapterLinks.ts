/** The way to the chapters of a long page. */
import { action, defineActions } from '../global/actions.ts'
import { createElement, markup, type Markup } from '../global/markup.ts'
import { message } from '../global/zavInstance.ts'
import './chapterLinks.css'

/** As a click on its header does it, so the server hears of it. */
export function setChapterOpen(id: string, isOpen: boolean): void {
  document.querySelector<HTMLElement>(`#${id} .btn16ChapterHead[aria-expanded="${!isOpen}"]`)?.click()
}

defineActions({
  // Without an entry in the history: Back is to leave the page.
  'chapters.goTo'([id], { event }) {
    event.preventDefault()
    setChapterOpen(String(id), true)
    document.getElementById(String(id))?.scrollIntoView()
  },
})

const linkTo = (chapter: Element): Markup =>
  markup`<li><a href="#${chapter.id}"${action('chapters.goTo', chapter.id)}>${chapter.querySelector('.chapterTitle')!.textContent}</a></li>`

/** Above the chapters that the page shows, once they are drawn. The first is in sight beside them. */
export function addChapterLinks(): void {
  const [, ...others] = document.querySelectorAll('#chapters > .chapter:not([hidden])')
  const label = message('vehicleRepair.lbl.bookmarksMenu')
  document.querySelector('.chapterLinks')?.remove()
  if (others.length === 0) return
  document
    .getElementById('chapters')
    ?.before(
      createElement(markup`<nav class="chapterLinks" aria-label="${label}"><ul>${others.map(linkTo)}</ul></nav>`),
    )
}
