/** For chapters that the server draws. */
import { setMarkup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { entryId, frameId, setChapterShown, setRecalcEnabled } from './frame.ts'
import { remoteHelper } from './redraw.ts'

/**
 * The module that cleans the markup is loaded on demand, so the target is filled only once the
 * promise has resolved. Both reload methods therefore await it before they look at the rows or
 * show the target.
 */
async function showFromServer(target: Element, html: string): Promise<void> {
  const { cleanMarkup } = await import('../../../global/cleanMarkup.ts')
  setMarkup(target, cleanMarkup(html, { withFields: true }))
}

export const reloading = {
  /** Puts the calculation type into a chapter's title, in place of what follows its last dash. */
  updateChapter(panelName: string, calcTypeText: string, isHidden?: boolean): void {
    const title = document.getElementById(frameId(panelName))?.querySelector('.chapterTitle')
    if (title) {
      const dash = title.textContent.lastIndexOf(' - ')
      // `calcTypeText` must bring its own dash: "Parts - old" and "- new" give "Parts - new".
      // Without one, the next call would find no dash and append its text instead of replacing the
      // old one.
      title.textContent = `${dash > 0 ? title.textContent.slice(0, dash) : title.textContent} ${calcTypeText}`
    }
    setChapterShown(document.getElementById(entryId(panelName))?.dataset.panel ?? panelName, !isHidden)
  },

  async reloadCalc(): Promise<void> {
    setRecalcEnabled(false)
    const chapters = await postAction<Record<string, string>>({ componentName: remoteHelper, action: 'reload' })
    for (const [key, html] of Object.entries(chapters)) {
      const item = document.getElementById(`li_${key}`)
      const content = item?.querySelector<HTMLElement>('.icePnlClpsblCnt')
      if (!item || !content || html.startsWith('function')) continue
      await showFromServer(content, html)
      // Judged after the filling, because a chapter without a single table row disappears together
      // with its entry.
      item.hidden = !item.querySelector('tr')
      if (content.previousElementSibling?.matches('.icePnlClpsblColpsdHdr')) content.hidden = true
    }
  },

  async reloadChapter(selector: string, chapter: string): Promise<void> {
    const request = { componentName: remoteHelper, action: 'rerender', chapter }
    const html = await zavInstance.ajaxCall<string>(request, { dataType: 'text' })
    // Looked up after the answer, so that a redraw during the request cannot leave an element that
    // is no longer shown.
    const target = document.querySelector<HTMLElement>(selector)
    if (!target) return
    await showFromServer(target, html)
    target.hidden = false
  },
}
