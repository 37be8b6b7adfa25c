/** The overlay of a double request, and the way from a process number into the part selection. */
import { defineActions } from '../../../global/actions.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { encodeForm, withQuery } from '../../../global/requests.ts'
import { removeChapter, setChapterShown, setRecalcEnabled } from './frame.ts'
import { resultData } from './page.ts'

/**
 * Gives a function that sets the inline visibility and hands the same elements back, so a call can
 * be wrapped around a query.
 */
const withVisibility =
  (visibility: string) =>
  <Elements extends Iterable<HTMLElement>>(elements: Elements): Elements => {
    for (const { style } of elements) style.visibility = visibility
    return elements
  }

/** They keep their place. */
export const invisible = withVisibility('hidden')
/**
 * Writes an inline value instead of clearing it; `restoreFooterButtons` is what removes the
 * property.
 */
export const visible = withVisibility('visible')

/**
 * Searches the whole document, footer included, and finds the buttons present at the time of the
 * call.
 */
const buttonsBut = (exceptions: string) => document.querySelectorAll<HTMLElement>(`button:not(${exceptions})`)

/** A failure that is told meanwhile can still be closed. */
const hideOtherButtons = (): unknown =>
  invisible(buttonsBut('#dRok, #dRCancel, #drUndo, #drClose, .chapterToggle, #svCloseBtn'))

/** The footer outlives a redraw, and its buttons with it. */
export function restoreFooterButtons(): void {
  for (const { style } of document.querySelectorAll<HTMLElement>('#footer button')) style.removeProperty('visibility')
}

export function showDoubleRequestDialog(): void {
  const panel = document.getElementById('pnlDoubleRequest')
  if (!panel) return
  const overlay = createElement(markup`<div class="dR_modal"></div>`)
  panel.classList.add('dR_modal-content')
  // The overlay must take the panel's place before the panel moves into it. The other way round,
  // the overlay would have to be inserted into itself, which the DOM refuses.
  panel.replaceWith(overlay)
  overlay.append(panel)
  // Keeps the element itself, so `showDoubleRequestAgain` can put it back after `doClose` has
  // taken it out of the document.
  resultData().pnlDoubleRequest = overlay
  removeChapter('pnlInformation')
  hideOtherButtons()
}

/** False when there is none to show. */
export function showDoubleRequestAgain(): boolean {
  const { isDoubleRequest, pnlDoubleRequest } = resultData()
  if (isDoubleRequest || !pnlDoubleRequest) return false
  // Must come before the next line, which looks for the panel by its id in the document.
  document.getElementById('chapters')!.prepend(pnlDoubleRequest)
  setChapterShown('pnlDoubleRequest', true)
  hideOtherButtons()
  return true
}

export const pageLife = {
  doClose(_panel: unknown, button: Element): void {
    // Null when the button lies outside the double request; then just the recalculation and the
    // buttons are released.
    const overlay = button.closest('li#pnlDoubleRequest')?.parentElement
    if (overlay) {
      overlay.remove()
      // The panel has left the document with its overlay, so this hides its link.
      setChapterShown('pnlDoubleRequest', false)
      removeChapter('pnlInformation')
    }
    setRecalcEnabled(true)
    // The excepted buttons are not touched and keep the visibility they had.
    visible(buttonsBut('#drUndo, #drClose, .chapterToggle'))
  },

  // Asks the server for the address of the part selection and goes there with the process number.
  // The component and action asked depend on whether the page has a component name.
  doDVNButtonClick(dvn: number | string): void {
    const { pageComponentName, callerViewId, cid } = zavInstance
    zavInstance.ajaxCall<string>(
      {
        componentName: pageComponentName || 'global.PageflowNavigation',
        action: pageComponentName ? 'navigate' : 'navigatePageflow',
        caller: callerViewId,
        target: 'graphicSelectionPage',
      },
      {
        dataType: 'text',
        done(address) {
          // An address that already carries a `cid` keeps its own; otherwise the current one is
          // added, so that it does not appear twice.
          const query = /[?&]cid=/.test(address) ? { dvn } : { cid, dvn }
          // On an empty answer the user stays on the page.
          if (address) zavInstance.relocate(withQuery(address, encodeForm(query)))
        },
      },
    )
  },
}

defineActions({
  'olderResult.jump'([dvn], { event }) {
    // The link's href is "#", which the browser would otherwise follow.
    event.preventDefault()
    pageLife.doDVNButtonClick(String(dvn))
  },
})
