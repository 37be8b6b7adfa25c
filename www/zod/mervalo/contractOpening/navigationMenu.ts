/** A Swiss contract has a dozen chapters, so a floating menu leads to each. */
import { setChapterOpen } from '../../global/chapters.ts'
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { all, byId } from './elements.ts'
import { page } from './page.ts'

function itemFor(chapter: HTMLElement): HTMLElement {
  const title = chapter.querySelector('.chapterTitle')?.textContent
  const item = createElement(
    markup`<li class="floatingMenuItem"><button type="button"><span class="menuBarItemLabelItemLabel">${title}</span></button></li>`,
  )
  item.addEventListener('click', (event) => {
    // A list item can carry the attribute but is not disabled by it, so the handler has to ask.
    if (!item.hasAttribute('disabled')) page().onBookmarkMenuClick(event, chapter.id)
  })
  return item
}

const list = () => byId<HTMLElement>('floatingMenuContent')

function toggleList(isShown?: boolean): void {
  // Without an argument the list switches over; with one, the attribute is forced to the opposite,
  // since it says hidden and not shown. The result tells whether the attribute is there
  // afterwards.
  const isHidden = list()?.toggleAttribute('hidden', isShown === undefined ? undefined : !isShown)
  const button = document.querySelector('#bookmarksFloatingMenu a')
  if (button) button.ariaExpanded = String(!isHidden)
}

/** Only a wide window has room for it beside the form. */
function coversForm(): boolean {
  const form = document.querySelector('#main > article')
  // With the list starting at 900 and the form ending at 1000 they overlap, so the list closes
  // after a choice. Without a form the answer is yes as well.
  return !form || (list()?.getBoundingClientRect().left ?? 0) < form.getBoundingClientRect().right
}

function build(): HTMLElement {
  const menu = createElement(markup`<nav id="bookmarksFloatingMenu"><ul class="sf-menu"><li>
    <a href="#" role="button" class="navigationButton webButton" aria-expanded="false" aria-controls="floatingMenuContent"><span class="menuItemLabel"> ${message('vehicleRepair.lbl.bookmarksMenu')}</span></a>
    <ul id="floatingMenuContent" hidden></ul>
  </li></ul></nav>`)
  menu.querySelector('a')!.addEventListener('click', (event) => {
    event.preventDefault()
    toggleList()
  })
  // Must come before the update, which finds the list by its id and so only once it is in the
  // document.
  byId('main')?.prepend(menu)
  page().updateNavigationMenu()
  return menu
}

export const navigationMenu = {
  renderNavigationMenu(country: string): void {
    // Built at the first Swiss country and kept from then on; other countries merely hide it.
    const menu = byId('bookmarksFloatingMenu') ?? (country === 'CH' ? build() : null)
    if (menu) menu.hidden = country !== 'CH'
  },

  updateNavigationMenu(): void {
    // An element that is not displayed has no rectangles, whether it is hidden itself or by
    // something around it.
    const shown = all<HTMLElement>('#chapters > .chapter').filter((chapter) => chapter.getClientRects().length > 0)
    list()?.replaceChildren(...shown.map(itemFor))
  },

  onBookmarkMenuClick(event: Event, chapterId: string): void {
    event.stopPropagation()
    setChapterOpen(byId(chapterId))
    // Without an entry in the history: Back is to leave the page.
    location.replace(`#${chapterId}`)
    if (coversForm()) toggleList(false)
  },
}
