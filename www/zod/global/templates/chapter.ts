import { action } from '../actions.ts'
import { attribute, markup, type Markup, type MarkupValue } from '../markup.ts'
import type { ChapterRecord } from '../pageRecord.ts'
import { message } from '../zavInstance.ts'
import { listOf, textOf } from './attributes.ts'
import { defineTemplates } from './registry.ts'

export interface Chapter extends ChapterRecord {
  /** They stand in the header, beside the handle. */
  buttons?: MarkupValue
  content?: MarkupValue
  /** Of an element around header and body, for pages that know their chapters by two ids. */
  frameId?: string
}

const headerAndBody = ({ title, open = true, buttons, content }: Chapter): Markup => markup`
  <div class="chapterHeader${!open && ' chapterHidden'}">
    <h2 class="chapterLeftButtons">
      <button type="button" class="btn16ChapterHead chapterToggle" aria-expanded="${String(open)}"${action('page.toggleChapter')}><span class="chapterTitle">${textOf(title)}</span></button>
    </h2>
    <div class="chapterRightButtons">${buttons}<span class="chapterDD" title="${message('common.tt.moveChapter')}"></span></div>
  </div>
  <div class="chapterBody"${!open && markup` hidden`}>${content}</div>
`

function frame(record: Chapter): Markup {
  const { id, frameId } = record
  const inner = headerAndBody(record)
  return markup`<li id="${id}" class="chapter">${
    frameId ? markup`<div id="${frameId}" data-chapter="${id}">${inner}</div>` : inner
  }</li>`
}

/** The items of a list of chapters. */
export const chapter = (chapters: Chapter | readonly Chapter[] | undefined): Markup =>
  markup`${listOf(chapters).map(frame)}`

export const chapterList = (chapters: readonly Chapter[], sortable = false): Markup =>
  markup`<ul id="chapters"${attribute('class', sortable && 'sortable')}>${chapter(chapters)}</ul>`

/** Where a page draws the content of a chapter. */
export const chapterBody = (id: string): HTMLElement | null =>
  document.getElementById(id)?.querySelector('.chapterBody') ?? null

defineTemplates({ chapter })
