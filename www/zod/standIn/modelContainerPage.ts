/** Stand-in for the vehicle page that another system has. The repair calculation builds its own on it. */
import dayjs from 'dayjs'
import { markup } from '../global/markup.ts'
import { readPageNumber } from '../global/numbers.ts'
import type { PageData } from '../global/pageRecord.ts'
import { chapterBody, main } from '../global/templates.ts'
import { addValidationMethod, type Field, type FormRules } from '../global/validation.ts'
import { dateFieldOf } from '../global/widgets/dateField.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message, type ZavInstance } from '../global/zavInstance.ts'
import { drawForm, formPage, startForm } from './formPage.ts'
import { ModelPanelGroup } from './modelPage/modelPanelGroup.ts'
import type { ModelPageData } from './modelPage/records.ts'

export type ModelData = PageData & ModelPageData

export interface ModelContainerPage extends ZavInstance {
  /**
   * Missing until `renderDustSpecific` has made it.
   */
  modelPanelGroup: ModelPanelGroup
  /** The years that a calendar offers, counted from this one. */
  registrationDateYearRange: string
  addPanelGroupListeners(): void
  loadInitialPageDataReady(data: ModelData): void
  formatInput(selector: string): void
  formatOutput(selector: string): void
}

/**
 * A function rather than a constant, so that `zavInstance` is looked up at each use and not when
 * the module loads.
 */
const page = () => zavInstance as ModelContainerPage

export class ModelPanelGroupInternalClass {
  /** Empties the chapter's fields; switches stay as they are. */
  resetChapter({ id }: { id: string }): void {
    // The selector leaves out checkboxes and hidden inputs, so `chosenByHand` keeps its value.
    // Setting `value` fires no change event: whoever calls this must tell the panel group, as the
    // reset button does. A chapter that is not on the page is passed over.
    for (const field of chapterBody(id)?.querySelectorAll<Field>('input[type="text"], select, textarea') ?? [])
      field.value = ''
  }
}

const count = { validateNumber: { max: 999_999_999, decimalPlaces: 0, doFormat: false } }
const rules: FormRules = {
  txtVin: 'vinCharacters',
  txtConstructionTime: { required: true, pastDate: true },
  lastMFK: 'pastDate',
  txtMiles: count,
  txtOperatingHours: count,
}

// Spaces may stand at the ends but not inside, and an empty field passes.
addValidationMethod('vinCharacters', (value) => /^[a-z\d]*$/i.test(value.trim()))
addValidationMethod('pastDate', (value, field) => {
  // `null` gives an invalid day, whose year is NaN, so a text that is no date fails below. With
  // `undefined`, dayjs would take the present moment and the check would pass.
  const day = dayjs(dateFieldOf(field)?.getDate() ?? null)
  // An empty field passes, so a field that must be filled needs `required` as well. The earliest
  // year accepted is 1971.
  return value === '' || (day.year() > 1970 && !day.isAfter(dayjs()))
})

/**
 * Reads the number in the field and writes it back with or without grouping. `formatInput` and
 * `formatOutput` differ only in that flag.
 */
function formatCount(selector: string, withGrouping: boolean): void {
  const field = document.querySelector<HTMLInputElement>(selector)
  const number = readPageNumber(field?.value, field, { decimalPlaces: 0 })
  // A text that is no number stays for the user to mend.
  if (typeof number !== 'string') page().formatNumber(number ?? Number.NaN, field, { decimalPlaces: 0, withGrouping })
}

export const ModelContainerPageClass = ZavClass.extend({
  ...formPage,
  registrationDateYearRange: '-50:+0',
  formatInput: (selector: string) => formatCount(selector, false),
  formatOutput: (selector: string) => formatCount(selector, true),

  // The order matters: the form must stand before `drawChapters` fills it and before the listeners
  // look for the reset button. `startForm` comes last, when fields, rules and facts are in place.
  renderDust(given: PageData, drawChapters: (data: PageData) => unknown): void {
    const data = given as ModelData
    const buttons = markup`<button type="button" class="webButton chapterBtnReset">${message('common.btn.reset')}</button>`
    // Only the vehicle chapter gets the reset button; the others get `false`.
    // `addPanelGroupListeners` relies on finding it there.
    const chapters = data.chapters.map((one) => ({ ...one, buttons: one.id === 'pnlVehicleData' && buttons }))
    drawForm('modelForm', main({ ...data, chapters }))
    drawChapters(data)
    page().setValidateOptions('modelForm', rules)
    page().addPanelGroupListeners()
    page().loadInitialPageDataReady(data)
    // The setting is a text, so it is compared with 'true'; a plain truth test would also accept
    // 'false'.
    if (page().isHasVirtualKeyboard === 'true' && !data.isReadOnly) page().prepareVirtualKeyboards()
    startForm()
  },

  // Needs the body of the vehicle chapter, so the form must have been drawn.
  renderDustSpecific(data: PageData): void {
    const { vehicle, catalogue } = data as ModelData
    page().modelPanelGroup = new ModelPanelGroup(chapterBody('pnlVehicleData')!, vehicle, catalogue)
  },

  addPanelGroupListeners(): void {
    // First the fields are emptied, then the panel group rebuilds its lists from an empty code and
    // tells its listeners.
    document.querySelector('#pnlVehicleData .chapterBtnReset')!.addEventListener('click', () => {
      new ModelPanelGroupInternalClass().resetChapter({ id: 'pnlVehicleData' })
      page().modelPanelGroup.reset()
    })
  },

  loadInitialPageDataReady(data: ModelData): void {
    Object.assign(page(), data.facts)
  },
})
