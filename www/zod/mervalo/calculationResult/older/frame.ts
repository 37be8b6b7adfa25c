/** What stands around the chapters: title, commands, the links to the chapters, and the recalculation button. */
import { action } from '../../../global/actions.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { attrs, chapterList, textOf } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { linkList, linkTo } from '../../chapterLinks.ts'
import { commands } from './commands.ts'
import { resultData } from './page.ts'

/**
 * `panel` ties the parts together: it is the id of the chapter's element and the `data-panel` of
 * its link, and the functions below find both by it.
 */
export interface ChapterFrame {
  panel: string
  /** A message key. */
  title: string
  /** What the ids of its link and its frame end with, where that is not the panel's name. */
  entry?: string
}

export const entryId = (name: string): string => `li_vehicleRepair_calculationResult_${name}`
export const frameId = (name: string): string => `pnlDraggable_vehicleRepair_calculationResult_${name}`

/**
 * The id may end in `entry`, but `data-panel` holds the panel's name. That lets `showChapter` get
 * from the one to the other.
 */
const link = ({ panel, title, entry = panel }: ChapterFrame): Markup =>
  markup`<li id="${entryId(entry)}" data-panel="${panel}">${linkTo(panel, message(title))}</li>`

const buttons = (): Markup[] =>
  commands
    .filter(({ isOffered }) => isOffered?.(resultData()) ?? true)
    .map(({ id, label, isDisabled }) => {
      // The id serves twice: as the button's id in the page and as the argument that tells
      // 'olderResult.command' which command was clicked.
      const button = { id, disabled: isDisabled?.(resultData()), click: ['olderResult.command', id] }
      return markup`<button type="button" class="webButton"${attrs(button)}>${message(label)}</button>`
    })

export function mainTemplate(chapters: readonly ChapterFrame[]): Markup {
  // Uses the same fallback from `entry` to `panel` as the link, so that the ids of link and frame
  // end alike.
  const frames = chapters.map(({ panel, title, entry = panel }) => ({ id: panel, title, frameId: frameId(entry) }))
  return markup`<form id="calculationResultForm" name="calculationResultForm" enctype="application/x-www-form-urlencoded" class="webFields">
    <div class="pageHeading"><h1 class="pageTitle">${textOf(resultData().title)}</h1>${buttons()}</div>
    ${linkList(chapters.map(link))}
    <div id="content">${chapterList(frames)}</div>
  </form>`
}

const linkOf = (panel: string): Element | null => document.querySelector(`.chapterLinks [data-panel="${panel}"]`)

/** A chapter and its link come and go together. */
export function setChapterShown(panel: string, isShown: boolean): void {
  // Either element may be missing; the other is still switched.
  for (const element of [document.getElementById(panel), linkOf(panel)]) element?.toggleAttribute('hidden', !isShown)
}

/**
 * For good, unlike hiding: `setChapterShown` finds nothing to bring back afterwards.
 */
export function removeChapter(panel: string): void {
  for (const element of [document.getElementById(panel), linkOf(panel)]) element?.remove()
}

/**
 * Callers pass the id of the list entry, which need not end in the panel's name, so the panel is
 * read from the link itself. An unknown id changes nothing.
 */
export function showChapter(_tableId: string, listEntryId: string): void {
  const panel = document.getElementById(listEntryId)?.dataset.panel
  if (panel) setChapterShown(panel, true)
}

/** In the footer it stays in sight, however far down the user ticks. */
export function placeRecalcButton(): void {
  // The footer is not redrawn with the page, so a button from an earlier drawing would remain and
  // the id would exist twice.
  document.getElementById('btnActualize')?.remove()
  const caption = message('vehicleRepair.btn.recalculate')
  const button = markup`<button type="button" id="btnActualize" class="btn32"${action('olderResult.recalculate')}>${caption}</button>`
  document.getElementById('footerLeftButtons')?.append(createElement(button))
  // Has to follow the append, because the button is looked up in the document. It starts disabled,
  // as nothing has been ticked yet.
  setRecalcEnabled(false)
}

/**
 * Does nothing while the button has not been placed. The two classes exclude each other and change
 * together with `disabled`.
 */
export function setRecalcEnabled(isEnabled: boolean): void {
  const button = document.querySelector<HTMLButtonElement>('#btnActualize')
  if (!button) return
  button.classList.toggle('btnActualise', isEnabled)
  button.classList.toggle('btnActualise-dis', !isEnabled)
  button.disabled = !isEnabled
}
