/** The order of a page's chapters and which of them are closed, kept for each user. */
import type { ChapterRecord } from '../../www/zod/global/pageRecord.ts'
import type { WebCall } from './call.ts'

interface ChapterState {
  order: string[]
  open: Record<string, boolean>
}

const statesIn = ({ store }: WebCall) => store.collection<ChapterState>('chapterState')
const keyOf = ({ conversation }: WebCall, page: string): string =>
  `${conversation.userId ?? conversation.clientId} ${page}`
const stateOf = (call: WebCall, page: string): ChapterState =>
  statesIn(call).get(keyOf(call, page)) ?? { order: [], open: {} }

export function setChapterOpen(call: WebCall, page: string, id: string, isOpen: boolean): void {
  const state = stateOf(call, page)
  statesIn(call).set(keyOf(call, page), { ...state, open: { ...state.open, [id]: isOpen } })
}

/** The ids may be some of the page's only, such as those of one tab. */
export function setChapterOrder(call: WebCall, page: string, ids: string[]): void {
  const state = stateOf(call, page)
  statesIn(call).set(keyOf(call, page), { ...state, order: [...state.order.filter((id) => !ids.includes(id)), ...ids] })
}

/** The chapters as the user left them. One that the user has never sorted keeps its place. */
export function arrangeChapters<Chapter extends ChapterRecord>(
  call: WebCall,
  page: string,
  chapters: Chapter[],
): Chapter[] {
  const { order, open } = stateOf(call, page)
  const isSorted = ({ id }: Chapter): boolean => order.includes(id)
  const sorted = chapters.filter(isSorted).toSorted((a, b) => order.indexOf(a.id) - order.indexOf(b.id))
  return chapters
    .map((chapter) => (isSorted(chapter) ? sorted.shift()! : chapter))
    .map((chapter) => ({ ...chapter, open: open[chapter.id] ?? chapter.open ?? true }))
}
