/** What the page adds to the fields that the server describes. */
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { chapterBody, chapterCol } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import type { SettingsChapter } from '../records.ts'
import { settingsTools } from '../settingsTools.ts'
import { renderPrintTexts } from './printTexts.ts'
import { inputOf } from './state.ts'
import { renderLacquerTable, renderVatTable } from './tables.ts'

/**
 * Looked up at each call, because the boxes exist only once their chapter is drawn.
 */
const surchargeBoxes = () =>
  [inputOf('chkShowSparePartSurcharge')!, inputOf('chkSparePartSurchargeSeparated')!] as const

/**
 * The boxes exclude each other, and the first wins. With only the second ticked, the first is
 * disabled until the second is cleared.
 */
export function reviseSparePartSurcharge(): void {
  const [shown, separated] = surchargeBoxes()
  // Must come before the last step: if it stayed ticked, each box would disable the other and
  // neither could be reached.
  if (shown.checked) separated.checked = false
  separated.disabled = shown.checked
  shown.disabled = separated.checked
}

/**
 * Keyed by chapter id; a chapter without an entry shows its record alone.
 */
const additions: Record<string, ((body: HTMLElement) => void) | undefined> = {
  user_partsPanel() {
    for (const box of surchargeBoxes()) {
      box.addEventListener('click', () => {
        // Before the first click both can be reached: the one that is ticked now holds.
        settingsTools.checkSelection(box.id, box.checked)
        reviseSparePartSurcharge()
      })
    }
  },

  user_zidAdPanel() {
    zavInstance.setKeypressNumberOnly('[name="fiWorkNumberSetting"]')
    settingsTools.checkShowCalculatorsSetting()
    inputOf('chkShowCalculators')?.addEventListener('click', settingsTools.checkShowCalculatorsSetting)
  },

  customer_lacquerPanel: renderLacquerTable,

  customer_generalPanel(body) {
    const title = markup`<h3 class="subChapterTitle">${message('vehicleRepair.lbl.settingsForPrint')}</h3>`
    // The table's block is followed by the rows that came after the VAT choice, so the title lands
    // between the table and those rows.
    renderVatTable().after(createElement(title))
    const unit = markup`<label for="inpFeeAE">${message('vehicleRepair.lbl.processingFeeUnit')}</label>`
    inputOf('inpFeeAE')?.parentElement!.append(createElement(unit))
    renderPrintTexts(body)
  },
}

export function renderChapter({ id, body: record }: SettingsChapter): void {
  const body = chapterBody(id)!
  setMarkup(body, chapterCol({ ...record.chapterCol, skipChapterColClass: true }))
  body.classList.toggle('chapterHidden', body.hasAttribute('hidden'))
  // Runs last, since the additions look up fields that were only now put into the page.
  additions[id]?.(body)
}
