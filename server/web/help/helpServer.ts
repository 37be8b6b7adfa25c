/** Stands in for the help server: a folder for each edition and language, with the pages and their search. */
import type { FastifyInstance } from 'fastify'
import type { HelpHit } from '../../../www/zod/global/tools/records.ts'
import { escape } from '../../escape.ts'
import { page } from '../../htmlPage.ts'
import { entryOf } from '../../joinTables.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { helpLevels, helpTopics } from './texts.ts'
import type { WrittenLanguage } from '../../language.ts'

/**
 * An unknown name falls back to the index topic, so a wrong link still shows a help page.
 */
function helpPage(name: string, level: unknown, language: WrittenLanguage): string {
  const topic = (entryOf(helpTopics, name) ?? helpTopics.index!)[language]
  // A missing or unknown level gives -1, which is raised to 0 so that the first level is shown. A
  // repeated query parameter arrives as an array, equals no level and ends up the same way.
  const depth = Math.max(
    0,
    helpLevels.findIndex((known) => known === level),
  )
  // Levels add up: for the second one the depth is 1, the slice takes two entries, and the page
  // has two paragraphs. The texts are escaped here because the joined result is passed on as
  // markup.
  const paragraphs = helpLevels.slice(0, depth + 1).map((shown) => `<p>${escape(topic[shown])}</p>`)
  const compact = '<style>body { margin: 12px 0; padding: 0 } h1 { font-size: 20px }</style>'
  return page(escape(topic.title), compact + paragraphs.join(''), language)
}

/**
 * Finds the topics that contain every word, in whatever order and also inside longer words: "set"
 * matches "settings". Title and all levels count, whichever level the reader has chosen.
 */
function search(text: string, language: WrittenLanguage): HelpHit[] {
  // An empty text splits into one empty word, which every topic contains, so an empty search lists
  // all topics.
  const words = text.toLowerCase().split(/\s+/)
  return Object.entries(helpTopics).flatMap(([name, { [language]: topic }]) => {
    // The space keeps the end of one text from forming a word with the start of the next.
    const content = Object.values(topic).join(' ').toLowerCase()
    return words.every((word) => content.includes(word)) ? { name, title: topic.title } : []
  })
}

export function mountHelp(app: FastifyInstance): void {
  // The pattern admits only lower-case letters, an underscore and two more letters as the folder,
  // so other addresses below the base path do not land here.
  app.get<{ Params: { folder: string; file: string }; Querystring: Record<string, unknown> }>(
    `${serverBasePath}:folder(^[a-z]+_[a-z][a-z]$)/:file`,
    ({ params, query }, reply) => {
      // Only the ending counts. A folder for any other language, such as one ending in "_fr", is
      // answered in English.
      const language = params.folder.endsWith('_de') ? 'de' : 'en'
      // Must come before the page is built, which would take this file name for an unknown topic
      // and show the index.
      if (params.file === 'search.json') return { pages: search(String(query.search ?? ''), language) }
      // The extension is removed because topics are keyed by bare names: "modelPage.htm" looks up
      // "modelPage".
      return reply.type('text/html').send(helpPage(params.file.replace(/\.htm$/, ''), query.level, language))
    },
  )
}
