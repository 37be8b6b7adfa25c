/** The two panels with an Italian result, on the real store of positions. */
import { vi } from 'vitest'
import type { ResultTree } from '../../calcResult/model/records.ts'
import { provide } from '../../modules.ts'
import { element, openPage } from '../../testing/partSelectionPage.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { calcResultPositions } from '../presenter/calcResultPositions.ts'
import { calcResultSummary } from '../presenter/calcResultSummary.ts'
import { italiaPositions } from '../presenter/italiaPositions.ts'
import { italiaSummary } from '../presenter/italiaSummary.ts'
import { mainLayout } from '../view/mainLayout.ts'

export const field = (id: string): HTMLInputElement => element(id) as HTMLInputElement

/**
 * Replaces the whole text at once and sends a single `input` event, since setting `value` fires
 * none. No `change` follows, so handlers that wait for that don't run.
 */
export function type(id: string, text: string): void {
  field(id).value = text
  field(id).dispatchEvent(new Event('input', { bubbles: true }))
}

/**
 * Builds the page with both panels but still without a result, which `deliver` brings later. The
 * coordinator is returned so that a test can check its two spies.
 */
export function openItalianPage() {
  openPage()
  // These stores are shared by the whole module, so values of an earlier test would otherwise
  // remain.
  for (const data of [calculationResultData, positionsData, selectablePartsData, activityRelatedData])
    data.resetToDefaults()
  browserData.mobileMode = false
  configurationData.productVariant = 'solvenra'
  Object.assign(localizationData, { decimalSeparator: ',', thousandsSeparator: '.', currencyDecimals: 2, vat: 22 })
  const coordinator = { updateButtons() {}, positionsModified: vi.fn(), activityRelatedDataModified: vi.fn() }
  provide('zod.controller.mainEventController', coordinator)
  provide('zod.controller.calculationController', { startSaveBatch() {}, endSaveBatch() {} })
  provide('zod.view.mainLayout', mainLayout)
  provide('zod.presenter.italiaSummary', italiaSummary)
  // Must come before `initialize`, so that the Italian members are the ones that run. They are
  // copied onto the shared object, and nothing here takes them off again.
  Object.assign(calcResultPositions, italiaPositions)
  Object.assign(calculationResultData, { defaultCalculationResult: 'italyCommon', hasCalcResult: false })
  element('zidAdCalcResultSide').hidden = false
  calcResultPositions.initialize(element('zidAdCalcResultPositionsData'))
  calcResultSummary.initialize(element('zidAdCalcResultSummaryData'))
  return coordinator
}

/**
 * Call it after openItalianPage, which chooses `italyCommon` as the result to show. The tree is
 * cloned, so changes made to the stored result don't reach the test's own data, and one tree can
 * be delivered repeatedly.
 */
export function deliver(tree: ResultTree): void {
  Object.assign(calculationResultData, { hasCalcResult: true, italyCommon: structuredClone(tree) })
  // The panels are given no result here, so the store has to be filled before they update.
  calcResultPositions.updateResult()
  calcResultSummary.updateResult()
}
