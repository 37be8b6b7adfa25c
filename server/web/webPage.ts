import type { Caption, ChapterRecord, FooterButton, MenuEntry } from '../../www/zod/global/pageRecord.ts'
import type { Audience, WebCall } from './call.ts'

/** A row of the table of pages. */
export interface WebPage {
  title: Caption
  /** Its `pageComponentName`. "getHtml" and "navigate" are answered for it without more ado. */
  component: string
  /** Where it is offered. The pages of the flow are the main menu, and Back and Next lead through them. */
  menu?: 'flow' | 'right' | 'administration'
  /** Further names by which menu steps ask for it. */
  targets?: string[]
  audience?: Audience
  /** Goes without saying for the pages of the flow. */
  needsContract?: boolean
  /** Shown inside another page: no menu, no footer. */
  isBare?: boolean
  /** In the order in which a user sees them at first. Other members reach the page as they are. */
  chapters?(call: WebCall): ChapterRecord[]
  /** The body of a chapter that is fetched when it is first opened. */
  chapterHtml?(call: WebCall, chapterId: string): string | undefined
  /** They stand in the footer after Back. */
  buttons?(call: WebCall): FooterButton[]
  /** Stands in the place of Next at the end of the flow, unless that is inside another site. */
  lastButton?(call: WebCall): FooterButton | undefined
  /** What the help menu has on this page only. */
  helpEntries?: MenuEntry[]
  /** The page's own data. */
  data?(call: WebCall): object
  /** Takes the form that a menu step posts. When it throws, the user stays on the page. */
  storeForm?(call: WebCall): void
  /** What differs in a conversation with the older pages. */
  older?: Partial<Omit<WebPage, 'older'>>
}
