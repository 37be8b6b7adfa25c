import { setMarkup } from './markup.ts'
import { reportFailure } from './reportFailure.ts'
import type { RequestData } from './requests.ts'

/** Opening, closing and sorting the sections of a page. The server keeps how the user left them. */
export interface PageChapters {
  /** `btn` is the button in the header. A panel without content fetches it, and then calls `onOpen`. */
  togglePanel(btn: Element, id: string, componentName?: string | null, onOpen?: () => void): void
  showPanel(btn: Element, id: string, componentName?: string | null): void
  toggleChapter(btn: Element, componentName?: string | null): void
  /** Makes the lists of class "sortable" sortable. */
  loadDragDrop(isWicket?: boolean): void
  /** The same for the list `chapters`. */
  chapterSort(): void
}

const helper = 'chapterSortingRemoteHelper'
const collapsed = 'icePnlClpsblColpsdHdr'
const expanded = 'icePnlClpsblHdr'

/** The user goes on working meanwhile. */
const tell = (componentName: string | null | undefined, data: RequestData): void =>
  void zavInstance.ajaxCall(
    { componentName: componentName || helper, ...data },
    { type: 'POST', dataType: 'text', global: false },
  )

/** Without an entry in the history: Back is to leave the page. */
const markInAddress = (id: string): void => history.replaceState(history.state, '', `#anchor_${id}`)

function panelOf(btn: Element): { header?: Element | null; content?: HTMLElement | null } {
  const header = btn.parentElement?.parentElement?.closest('div')
  return { header, content: header?.parentElement?.querySelector<HTMLElement>('.icePnlClpsblCnt') }
}

async function loadPanel(content: HTMLElement, chapterId: string, componentName?: string | null): Promise<void> {
  const request = { componentName: componentName || helper, action: 'getChapterHTML', chapterId }
  const [html, { cleanMarkup }] = await Promise.all([
    zavInstance.ajaxCall<string>(request, { dataType: 'html' }),
    import('./cleanMarkup.ts'),
  ])
  setMarkup(content, cleanMarkup(html, { withFields: true }))
}

type OnMoved = (chapters: string[]) => void

async function makeSortable(list: HTMLElement, handle: string, onMoved: OnMoved): Promise<void> {
  const { default: Sortable } = await import('sortablejs')
  Sortable.get(list)?.destroy()
  Sortable.create(list, {
    handle,
    draggable: '>li',
    animation: 150,
    onUpdate: () => onMoved([...list.children].map(({ id }) => id)),
  })
}

/** The library comes when the pointer first reaches a list: few users ever move a chapter. */
function makeSortableInTime(lists: string, handle: string, onMoved: OnMoved): void {
  for (const list of document.querySelectorAll<HTMLElement>(lists)) {
    // Shows the handles, also to fingers, and before the pointer is on its way to a button beside them.
    list.classList.add('ui-sortable')
    const start = (): void => void makeSortable(list, handle, onMoved).catch(reportFailure)
    list.addEventListener('pointerover', start, { once: true })
  }
}

/** Of the chapter in which the element stands. As a click on its header does it, so the server hears of it. */
export function setChapterOpen(inside: Element | null | undefined, isOpen = true): void {
  inside?.closest('.chapter')?.querySelector<HTMLElement>(`.chapterToggle[aria-expanded="${!isOpen}"]`)?.click()
}

export const chapters: PageChapters = {
  togglePanel(btn, id, componentName, onOpen) {
    const { header, content } = panelOf(btn)
    if (!header || !content) return
    const open = !header.classList.toggle(collapsed)
    header.classList.toggle(expanded, open)
    if (open && content.innerHTML.trim() === '') {
      const showLoaded = (): void => {
        content.hidden = header.classList.contains(collapsed)
        onOpen?.()
        markInAddress(id)
      }
      return void loadPanel(content, id, componentName).then(showLoaded).catch(reportFailure)
    }
    tell(componentName, { action: 'toggleChapter', chapterId: id, open })
    content.hidden = !open
    if (open) markInAddress(id)
  },

  showPanel(btn, id, componentName) {
    const { header, content } = panelOf(btn)
    if (!content || !header?.classList.replace(collapsed, expanded)) return
    tell(componentName, { action: 'toggleChapter', chapterId: id, open: true })
    content.hidden = false
  },

  toggleChapter(btn, componentName) {
    const header = btn.closest('.chapterHeader')
    if (!header) return
    const chapterId = header.parentElement!.dataset.chapter ?? header.parentElement!.id
    const isClosed = header.classList.toggle('chapterHidden')
    header.querySelector('[aria-expanded]')?.setAttribute('aria-expanded', String(!isClosed))
    header.nextElementSibling?.toggleAttribute('hidden', isClosed)
    // Unlike a panel, a chapter reports what it was before the click.
    tell(componentName, { action: 'toggleChapter', page: zavInstance.callerViewId, chapterId, open: isClosed })
    markInAddress(chapterId)
  },

  loadDragDrop: (isWicket) =>
    makeSortableInTime('ul.sortable', '.pnlChapterBtnDragDrop', (chapters) => {
      const page = document.querySelector<HTMLInputElement>('#pageNameForChapterSorting')?.value
      if (page) tell(helper, { action: 'setChapterOrder', page, addSuffix: !isWicket, chapters })
    }),

  chapterSort: () =>
    makeSortableInTime('#chapters', '.chapterDD', (chapters) =>
      tell(helper, { action: 'setChapterOrder', page: zavInstance.callerViewId, chapters }),
    ),
}
