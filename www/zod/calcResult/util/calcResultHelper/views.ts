/** A whole result: in tabs, or as one page. */
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { createTabs, startTabs } from '../../../global/tabs.ts'
import { message } from '../../../global/zavInstance.ts'
import type { ResultData } from '../../model/records.ts'
import { currentTypeOf } from './blocks.ts'
import { sectionsOf, tabsOf } from './chapters.ts'
import { addDropdown, type Option } from './choices.ts'
import { renderCalculationResultData } from './messages.ts'
import { renderFilter, renderTypeSelection, resizeCalcResult } from './navigation.ts'
import { renderer } from './state.ts'
import './views.css'

/**
 * The value of `displayStyle` that asks for one page; with another value, or none, the tabs are
 * drawn.
 */
const SINGLE_PAGE = 1

type Areas = [big: HTMLElement, small: HTMLElement, scroll: HTMLElement]

/**
 * Relies on `renderFrame` having written the three areas as the first children, in this order. The
 * cast doesn't check it.
 */
const areasOf = (frame: Element): Areas => [...frame.children].slice(0, 3) as Areas
const fit = (frame: Element): void => resizeCalcResult(frame, ...areasOf(frame))

function onPanelResize(event: Event): void {
  event.stopPropagation()
  // `currentTarget` is the frame that listens, whereas `target` could be an element inside it.
  fit(event.currentTarget as Element)
}

/** Navigation above, the rest scrolling below it. A host reads from `data-result-type` what is shown. */
function renderFrame(element: HTMLElement, prefix: string, data: ResultData, fill: (...areas: Areas) => void): void {
  const areas = ['NaviBig', 'NaviSmall', 'Scroll']
  setMarkup(
    element,
    markup`${areas.map((area) => markup`<div id="${prefix}${area}" class="calcResult${area}"></div>`)}`,
  )
  element.classList.add('calcResultDialogAutoResize')
  element.dataset.resultType = currentTypeOf(data) ?? ''
  // A redraw comes here again with the same element. As the listener is one shared function, the
  // browser doesn't register it twice.
  element.addEventListener('panelResize', onPanelResize)
  // The areas are filled before they are fitted, so that the fitting meets their final contents.
  fill(...areasOf(element))
  fit(element)
  if (renderer.isReadOnly) return
  // `common` is kept as it was at the time of drawing. If `data.common` is another object when the
  // answer arrives, the amounts are dropped, and so they are when no type was chosen.
  const { common, currentCalculationResult: calcTypeName } = data
  zavInstance
    .ajaxCall<object>({
      componentName: 'vehicleRepair.calculationResultRemoteHelper',
      action: 'changeCalcTypeByName',
      calcTypeName: calcTypeName ?? '',
    })
    // A newer calculation has brought its own.
    .done((amounts) => calcTypeName && data.common === common && renderer.typeChosenFunction?.(amounts))
}

/**
 * Hands itself on as the function that redraws after a change of type, so the same element is
 * filled again from the same `data`.
 */
export function renderCalculationResult(element: HTMLElement, prefix: string, data: ResultData): void {
  renderFrame(element, prefix, data, (big, small, scroll) => {
    renderTypeSelection({ big, small }, element, prefix, data, renderCalculationResult)
    renderFilter(big, small, scroll, prefix, data)
    renderCalculationResultData(scroll, prefix, data)
  })
}

export function renderDefaultTabs(element: Element, prefix: string, data: ResultData): void {
  // Tabs from an earlier call are removed first, else their ids would exist twice.
  element.querySelector(`#${prefix}Tabs`)?.remove()
  const tabs = tabsOf(data)
  const heads = tabs.map(({ key, title }) => ({ id: `${prefix}_${key}`, label: message(title) }))
  const container = element.appendChild(createElement(createTabs(`${prefix}Tabs`, heads)))
  // The panels follow the bar in the order of `tabs`, so an index given by `startTabs` fits both
  // lists.
  const [bar, ...panels] = container.children
  bar!.classList.add('ui-tabs-nav')
  for (const panel of panels) {
    panel.classList.add(`${prefix}TabPanel`)
    // One of plain text could else not be scrolled by the keyboard.
    panel.setAttribute('tabindex', '0')
  }
  // Has to precede `startTabs`: the first tab is drawn from there and would otherwise still see
  // the old filter.
  renderer.currentFilter = 'complete'
  startTabs(
    container,
    0,
    // It can't be measured while another tab hides it.
    (index) => index === 0 && fit(panels[0]!),
    (panel, index) => (index === 0 ? renderCalculationResult : tabs[index]!.draw)(panel, prefix, data),
  )
}

function scrollToTitle(scroll: Element | null, id: string): void {
  const title = scroll?.querySelector(`#${CSS.escape(id)}`)
  // Both positions are relative to the window, so their difference is the way still to scroll.
  // With the title at 500, the area at 100 and `scrollTop` at 50, it becomes 450.
  if (scroll && title) scroll.scrollTop += title.getBoundingClientRect().top - scroll.getBoundingClientRect().top
}

export function renderCompleteNavigation(
  big: Element,
  small: Element,
  scroll: Element,
  prefix: string,
  data: ResultData,
): void {
  const options: Option[] = [
    ['', 'common.lbl.pleaseSelect'],
    ...sectionsOf(data).map(({ key, title }): Option => [key, title]),
  ]
  // Both navigations get the same dropdown under different ids, as the size of the frame decides
  // which of them is seen.
  for (const [ending, navigation] of Object.entries({ NaviDropBig: big, NaviDropSmall: small })) {
    const dropdown = addDropdown(navigation, {
      id: prefix + ending,
      labelKey: 'vehicleRepair.lbl.bookmarksMenu',
      options,
      current: '',
      choose(key) {
        scrollToTitle(scroll, `${prefix}_${key}`)
        // Back to the empty option, so that choosing the same chapter again counts as a change.
        // Without this a reader who has scrolled away couldn't return to it.
        dropdown.value = ''
      },
    })
  }
}

export function renderCompleteResult(element: HTMLElement, prefix: string, data: ResultData): void {
  // The frame's ids carry `Complete`, while the chapters keep the plain prefix.
  renderFrame(element, `${prefix}Complete`, data, (big, small, scroll) => {
    renderTypeSelection({ big, small }, element, `${prefix}Complete`, data, () => {
      renderCompleteResult(element, prefix, data)
      // The redraw has replaced the areas, so the scroll area is taken from the element again; the
      // `scroll` of the outer call is no longer on the page.
      scrollToTitle(areasOf(element)[2], `${prefix}_calculation`)
    })
    renderCompleteNavigation(big, small, scroll, prefix, data)
    for (const { key, title, draw } of sectionsOf(data)) {
      // The id of the title is the target of the bookmarks and of `goToChapter`, so both depend on
      // this form.
      scroll.append(
        createElement(markup`<h2 id="${prefix}_${key}" class="calcResultChapterTitle">${message(title)}</h2>`),
      )
      draw(scroll, prefix, data)
    }
  })
}

export function renderDefault(element: Element, prefix: string, data: ResultData): void {
  if (data.displayStyle !== SINGLE_PAGE) return renderDefaultTabs(element, prefix, data)
  const wrapper = createElement(markup`<div id="${prefix}Complete"></div>`)
  // The wrapper is put into the page before it is drawn, since elements outside the page have no
  // size to fit to.
  renderCompleteResult(element.appendChild(wrapper), prefix, data)
}

export function goToChapter(chapter: string, data: ResultData): void {
  // This one chapter has another key in each view.
  const depreciation = data.displayStyle === SINGLE_PAGE ? 'deprecation' : 'depreciation'
  // The prefix is fixed here, so this finds chapters of a result drawn with the prefix
  // `calcResult`. Both spellings of the one chapter are accepted and turned into the key of the
  // current view. For a chapter that isn't there nothing happens.
  const id = `calcResult_${/^depreci?ation$/.test(chapter) ? depreciation : chapter}`
  if (data.displayStyle === SINGLE_PAGE) scrollToTitle(document.getElementById('calcResultCompleteScroll'), id)
  else document.querySelector<HTMLElement>(`#calcResultTabs [aria-controls="${CSS.escape(id)}"]`)?.click()
}
