/*
 * Shows the phone's cost rates at two screen widths, checks which chapters start open, and then
 * tries to save a wrong rate. The refused save must reject without a reason, open the chapter of
 * that rate and leave the entry in the form.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import '../testing/englishPage.ts'
import { markup, setMarkup } from '../global/markup.ts'
import { setOf } from './costrates/testing/ratesPage.ts'
import { showCostRates } from './mobileCostRatesPage/show.ts'

/**
 * The third factor is missing from the expected lists because `renderDustSpecific` filters its
 * chapter out.
 */
const factors = {
  LabourCostFactor: { labourLumpSum: 5 },
  CustomFactor: { rate1: 7 },
  VevavCalculationFactor: { layerMono: 19.5 },
}
const openChapters = (): string[] =>
  [...document.querySelectorAll('.chapter')]
    .filter((chapter) => !chapter.querySelector<HTMLElement>('.chapterBody')!.hidden)
    .map(({ id }) => id)

const both = ['LabourCostFactorChapter', 'CustomFactorChapter']

test.each([
  [390, false, []],
  [390, true, both],
  [1180, false, ['LabourCostFactorChapter']],
])('on a screen of %i px, with unsaved rates: %j, these chapters start open: %j', async (width, isUnsaved, open) => {
  await page.viewport(width, 820)
  setMarkup(document.body, markup`<div id="costRates_container"></div>`)
  const { messages } = zavInstance
  const { chapters, ...rest } = setOf(structuredClone(factors))
  // One chapter comes closed in the record: at 1180 px that is respected, while unsaved rates open
  // it even at 390 px.
  const arranged = chapters.map((chapter) => ({ ...chapter, open: chapter.id !== 'CustomFactorChapter' }))
  const set = { ...rest, chapters: arranged, hierarchyData: {}, isReadOnly: false, isUnsaved }
  const rates = await showCostRates({ messages }, set)
  expect(openChapters()).toEqual(open)

  // At 390 px without unsaved rates this chapter is still closed, so the save itself has to open
  // it.
  document.querySelector<HTMLInputElement>('#LabourCostFactor_labourLumpSum')!.value = '-1'
  await expect(rates.doSaveCostRates()).rejects.toBeUndefined()
  expect(openChapters()).toContain('LabourCostFactorChapter')
  expect(rates.fulfillFactors()).toMatchObject({ LabourCostFactor: { labourLumpSum: -1 }, CustomFactor: { rate1: 7 } })
})
