/** Draws the chapters of the company's data. */
import { markup, setMarkup } from '../../global/markup.ts'
import type { ChapterRecord } from '../../global/pageRecord.ts'
import { chapterBody, chapterList } from '../../global/templates.ts'
import { ratePage } from '../costrates/base/page/types.ts'
import { renderCompanyChapter } from './companyChapter.ts'
import { renderContactsChapter } from './contactsChapter.ts'
import type { CompanyData } from './records.ts'

export type CompanyPageData = Omit<CompanyData, 'chapters'> & { chapters: (ChapterRecord & { hide?: boolean })[] }

/**
 * Puts a chapter inside the chapter, and hands the rate page a copy of the data that lists only
 * this inner one. The caller's own list of chapters stays as it was.
 */
function renderCalculationChapter(data: CompanyPageData): Promise<void> {
  // Under this id the tab and the validator look for their chapter.
  const id = 'CalculationFactorChapter'
  setMarkup(chapterBody('costRatesCalculationChapter')!, markup`<div id="${id}"><div class="chapterBody"></div></div>`)
  return ratePage().renderChapterWithContent(null, { ...data, chapters: [{ id, jsFactor: 'calculationFactor' }] })
}

/**
 * Also decides what is shown: a chapter whose id has no entry here gets no frame.
 */
const renderers: Record<string, ((data: CompanyPageData) => unknown) | undefined> = {
  companyDataChapter: renderCompanyChapter,
  contactsChapter: renderContactsChapter,
  costRatesCalculationChapter: renderCalculationChapter,
}

export const companyData = {
  // Draws the frames first, as each renderer looks for its chapter's body. The promise resolves
  // when the slowest content is there.
  async render(data: CompanyPageData): Promise<void> {
    const chapters = data.chapters.filter(({ id }) => renderers[id])
    // A hidden chapter is only closed. Its content is still drawn, so its fields can be read when
    // saving.
    const frames = chapters.map((chapter) => (chapter.hide ? { ...chapter, open: false } : chapter))
    setMarkup(document.getElementById('content')!, chapterList(frames))
    await Promise.all(chapters.map(({ id }) => renderers[id]!(data)))
  },
}
