/*
 * Draws a list of tabs and after it one panel for each tab, in the same order. Ids tie the two
 * together: for the id `a` the link is `aTab` and points to the panel `a`, which names `aTab` as
 * its label. What a panel holds comes from `tabContent`, by default the tab's chapters.
 */
import { markup, type Markup, type MarkupValue } from '../markup.ts'
import type { Caption } from '../pageRecord.ts'
import { textOf } from './attributes.ts'
import { chapterList, type Chapter } from './chapter.ts'
import { defineTemplates } from './registry.ts'

export interface TabRecord {
  /** Of the tab's panel. */
  id: string
  desc: Caption
  chapters?: Chapter[]
  sortable?: boolean
}

/** What a template that builds on this one may replace. */
interface TabBlocks<Tab> {
  tabId?: string
  tabContent?(tab: Tab): MarkupValue
}

/**
 * Without `chapters` there is no list at all, while an empty array still draws an empty one.
 */
const chaptersOf = ({ chapters, sortable }: TabRecord): MarkupValue => chapters && chapterList(chapters, sortable)

/** Tabs and their panels; `startTabs` makes them work. */
export const tab = <Tab extends TabRecord>(
  tabs: readonly Tab[],
  { tabId = 'tabs', tabContent = chaptersOf }: TabBlocks<Tab> = {},
): Markup =>
  markup`<div id="${tabId}"><ul role="tablist">${tabs.map(
    ({ id, desc }) =>
      markup`<li role="presentation"><a role="tab" id="${id}Tab" href="#${id}" aria-controls="${id}">${textOf(desc)}</a></li>`,
  )}</ul>${tabs.map(
    (one) => markup`<div role="tabpanel" id="${one.id}" aria-labelledby="${one.id}Tab">${tabContent(one)}</div>`,
  )}</div>`

defineTemplates({ tab })
