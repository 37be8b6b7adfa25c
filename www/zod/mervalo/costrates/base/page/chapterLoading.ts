/*
 * Draws the chapters of a set into the frames under `#chapters`. Frames are added first, then the
 * modules load side by side and draw one after the other, each leaving the descriptors of its
 * fields in `vMap`. A refresh empties the chapters and takes the same path again. All loadings
 * share one counter, by which a newer loading or a removal stops an older one.
 */
import { markup, setMarkup } from '../../../../global/markup.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { chapter, chapterBody } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { isModuleId, loadByName, type ModuleId } from '../../../../modules.ts'
import type { CostRateChapter, CostRateData } from '../records.ts'
import type { ChapterModule } from '../types.ts'
import { ratePage, type ChapterLoading } from './types.ts'

const listOfSets = 'costRatesContextChapter'
/** They have no fields of their own. */
const withoutFields = new Set(['lacquerCostFactor', 'context'])

/** The name comes from the server: only that of a module which is there gives an id. */
export function factorModuleId(jsFactor: string | undefined): ModuleId | undefined {
  const id = `vehicleRepair.costRates.${jsFactor}`
  return isModuleId(id) ? id : undefined
}

/** The chapters that get a frame. */
export const shownChapters = (chapters: readonly CostRateChapter[] = []): CostRateChapter[] =>
  chapters.filter(({ jsFactor }) => !jsFactor || factorModuleId(jsFactor))

const frames = (): Element[] => [...(document.getElementById('chapters')?.children ?? [])]

function appendFrames(chapters: readonly CostRateChapter[]): void {
  // A frame that is already there stays in its place and is used again.
  const missing = shownChapters(chapters).filter(({ id }) => !document.getElementById(id))
  document.getElementById('chapters')?.insertAdjacentHTML('beforeend', chapter(missing).toString())
}

/** Other tabs look at its fields, wherever the user has moved it. */
const isFirst = ({ jsFactor }: CostRateChapter): number => Number(jsFactor === 'calculationFactor')

/**
 * A failure to load or to draw ends in this chapter's own frame, so the loop goes on with the
 * next.
 */
async function draw({ id, jsFactor = '' }: CostRateChapter, loading: Promise<unknown>, data: CostRateData) {
  try {
    const module = (await loading) as ChapterModule
    await module.renderChapter(data)
    ratePage().getViewData(module, jsFactor)
    parent.postMessage({ type: 'chapterLoaded', message: jsFactor }, '*')
  } catch (error) {
    // Half a tab would be read back, but not checked.
    const body = chapterBody(id)
    if (body) setMarkup(body, markup`<p role="alert">${message('vehicleRepair.lbl.costrates.chapterFailed')}</p>`)
    reportFailure(error)
  }
}

let loadings = 0

export const chapterLoading: ChapterLoading = {
  vMap: {},

  async renderChapterWithContent(chapters, data, callback) {
    const page = ratePage()
    const own = (loadings += 1)
    if (chapters) appendFrames(chapters)
    page.updateAddtionalData(data)
    // `addRules` appends, so bounds from an earlier drawing would otherwise pile up.
    page.vMap = {}
    // The sort is stable: apart from `calculationFactor`, the server's order remains.
    const entries = shownChapters(data.chapters)
      .filter(({ jsFactor }) => jsFactor)
      .toSorted((a, b) => isFirst(b) - isFirst(a))
    const modules = entries.map(({ jsFactor }) => loadByName(factorModuleId(jsFactor)!))
    // Waits for failed modules too. `draw` awaits each promise again and meets the rejection
    // there.
    await Promise.allSettled(modules)
    // The counter is compared before each chapter, so an outdated loading still finishes the one
    // it is drawing.
    for (const [index, entry] of entries.entries()) if (own === loadings) await draw(entry, modules[index]!, data)
    if (own === loadings) callback?.()
  },

  refreshChapters(reply) {
    const page = ratePage()
    const { costRateFactors, additionalData = page.currentAdditionalData, chapters = page.data.chapters } = reply
    page.removeFactorChaptersContent()
    // What was wrong with the fields that go.
    page.hideValidationPanel()
    // Must follow the emptying, which sets `costRateFactors` to an empty object.
    Object.assign(page.data, { costRateFactors, chapters })
    return page.renderChapterWithContent(chapters, { ...reply, additionalData, chapters })
  },

  getViewData(module, jsFactor) {
    if (withoutFields.has(jsFactor)) return
    const { vMap } = ratePage()
    // The bounds were added while the fields were drawn.
    const bounds = vMap[jsFactor]?.filter(({ rules }) => rules?.customMinMax) ?? []
    // The module's own descriptors come first, and `descriptorOf` takes the first with a matching
    // id.
    vMap[jsFactor] = [...(module.getVData?.() ?? []), ...bounds]
  },

  addRules(factorModuleName, id, type, rules) {
    const { vMap } = ratePage()
    vMap[factorModuleName] = [...(vMap[factorModuleName] ?? []), { id, rules, type }]
  },

  removeFactorChapters() {
    // Stops a loading under way from drawing into frames that are about to go.
    loadings += 1
    for (const frame of frames()) if (frame.id !== listOfSets) frame.remove()
    Object.assign(ratePage().data, { costRateFactors: {}, currentCRSelection: undefined, contextLnr: undefined })
  },

  removeFactorChaptersContent() {
    const page = ratePage()
    for (const frame of frames()) if (page.shouldEmptyChapter(frame)) chapterBody(frame.id)?.replaceChildren()
    page.data.costRateFactors = {}
  },
}
