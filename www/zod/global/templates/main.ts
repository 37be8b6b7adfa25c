import { markup, setMarkup, type Markup } from '../markup.ts'
import type { Caption } from '../pageRecord.ts'
import { textOf } from './attributes.ts'
import { chapterList, type Chapter } from './chapter.ts'
import { defineTemplates } from './registry.ts'
import { tab, type TabRecord } from './tab.ts'

const heading = (title: Caption): Markup => markup`<h1 class="pageTitle">${textOf(title)}</h1>`

/** The body of a page of chapters. Menu bar and footer are there before a page draws itself. */
export const main = ({ title, chapters = [] }: { title: Caption; chapters?: Chapter[] }): Markup =>
  markup`${heading(title)}<div id="content">${chapterList(chapters)}</div>`

/** The same with the chapters in tabs. */
export const mainTabs = ({ title, tabs }: { title: Caption; tabs: TabRecord[] }): Markup =>
  markup`${heading(title)}<div id="content">${tab(tabs)}</div>`

export const showInArticle = (content: Markup): void => setMarkup(document.querySelector('#main article')!, content)

defineTemplates({ main, mainTabs })
