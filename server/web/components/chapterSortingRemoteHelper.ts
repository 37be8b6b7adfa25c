/*
 * Keeps which chapters of a page are open and in which order they stand, and gives a chapter's
 * markup. Each action finds its page through `pageOf` and stores the state under that page's name.
 */
import type { Component, WebCall } from '../call.ts'
import { setChapterOpen, setChapterOrder } from '../chapters.ts'
import { Flow, type NamedPage } from '../flow.ts'
import { refusal } from '../../refusals.ts'

function pageOf(call: WebCall): NamedPage {
  // An empty `page` falls back to the conversation's page just as a missing one does.
  const flow = new Flow(call)
  return flow.enter(flow.find(call.parameters.get('page') || call.conversation.page))
}

export const chapterSortingRemoteHelper: Component = {
  getChapterHTML(call) {
    const page = pageOf(call)
    const id = call.parameters.get('chapterId') ?? ''
    const html = page.chapterHtml?.(call, id)
    // Thrown before the chapter is stored as open; an empty string still counts as markup.
    if (html === undefined) throw refusal('unknownItem', call.language)
    setChapterOpen(call, page.name, id, true)
    return html
  },

  toggleChapter(call) {
    const { parameters } = call
    const open = parameters.get('open') === 'true'
    // A chapter, which names its page, tells what it was before the click; a panel tells what it is now.
    setChapterOpen(call, pageOf(call).name, parameters.get('chapterId') ?? '', parameters.has('page') ? !open : open)
  },

  setChapterOrder(call) {
    setChapterOrder(call, pageOf(call).name, call.parameters.getAll('chapters[]'))
    return ''
  },
}
