/** The vehicle page with all additional information: miles, operating hours, last inspection, note on performance, condition. */
import dayjs from 'dayjs'
import { markup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import type { PageData } from '../global/pageRecord.ts'
import { chapterCol, type ColumnRow, type InputEntry } from '../global/templates.ts'
import { comboboxEditable } from '../global/widgets/comboboxEditable.ts'
import { dateField, dateFieldOf } from '../global/widgets/dateField.ts'
import { selectMenuOf } from '../global/widgets/selectMenu.ts'
import { message } from '../global/zavInstance.ts'
import type { ModelPageData, ModelVehicle } from '../standIn/modelPage/records.ts'
import { ModelContainerPageMvlClass, type ModelPageMvl } from './modelContainerPageMvl.ts'
import { countField, renderAdditionalChapter, resetAdditionalChapter } from './modelPage/additionalChapter.ts'
import { conditionFields, notesOnPerformance, startCondition } from './vehicleCondition.ts'

/**
 * Read through a function, so that each use gets the current zavInstance with this page's type.
 */
const page = () => zavInstance as ModelPageMvl
/**
 * The cast hides a missing element: getElementById may still return null, and callers that expect
 * this say so in the type argument.
 */
const field = <E = HTMLInputElement>(id: string): E => document.getElementById(id) as E

const row = (name: string, input: InputEntry): ColumnRow => ({
  label: message(`vehicleRepair.lbl.${name}`),
  input: [input],
})

/**
 * Builds the chapter's two columns, miles, operating hours and last inspection on the left, note
 * and condition on the right. The hidden span carries the tooltip that
 * createDatepickerRegistrationDate reads later, so its id has to stay the same in both places.
 */
function buildDisplayAdditionalData(vehicle: ModelVehicle): Markup {
  const noVal = { key: '', value: message('vehiclerepair.lbl.pleaseEnterOrSelect') }
  const left = [
    row('milesTachometer', countField('txtMiles', vehicle.cafiMilesTacho)),
    row('operatingHours', countField('txtOperatingHours', vehicle.cafiOpHours)),
    row('lastMFK', { id: 'lastMFK', name: 'lastMFK', value: vehicle.cafiLastKFM }),
  ]
  const right = [
    row('noteOnPerformance', { tmpl: 'select', id: 'selNoteOnPerformance', noVal, options: notesOnPerformance() }),
    row('vehicleCondition', { id: 'cafiVehicleCondition', html: conditionFields(63) }),
  ]
  return markup`${[left, right].map((rows) => chapterCol({ rows, skipChapterColClass: true }))}
    <span id="lastMFKButtonTitle" hidden>${message('common.tt.choose.date')}</span>`
}

function createDatepickerRegistrationDate(): void {
  const input = field<HTMLInputElement | null>('lastMFK')
  // Does nothing if the field is absent or already has its calendar, so a repeated call does not
  // set up a second one.
  if (!input || dateFieldOf(input)) return
  // parseInt takes the leading number and ignores what follows. It is added to today's year, so a
  // range that begins with -50 allows dates from 1 January fifty years ago up to today.
  const yearsBack = Number.parseInt(page().registrationDateYearRange, 10)
  input.setAttribute('zavtype', 'datepicker inputmask')
  dateField(input, {
    minDate: dayjs().add(yearsBack, 'year').startOf('year').toDate(),
    maxDate: new Date(),
    buttonTitle: field('lastMFKButtonTitle').textContent,
  })
}

function formatNumberForVehicle(input: HTMLInputElement): string {
  // formatInput works on the element found by its id, so the result is read back from the input
  // afterwards.
  page().formatInput(`#${input.id}`)
  return input.value
}

export const pageClass = ModelContainerPageMvlClass.extend({
  buildDisplayAdditionalData,
  createDatepickerRegistrationDate,
  formatNumberForVehicle,

  renderDustSpecific(data: PageData): void {
    // Comes first, because the lines below look up the chapter's fields by id, and adding a
    // listener to a missing one would throw.
    renderAdditionalChapter(data)
    const { cafiNoteOnPerf, cafiVehicleCondition } = pageData<ModelPageData>().vehicle
    createDatepickerRegistrationDate()
    comboboxEditable(field('selNoteOnPerformance'), { defaultValue: cafiNoteOnPerf, id: 'noteOnPerformance' })
    startCondition(cafiVehicleCondition)
    // The numbers are formatted on change, when an entry is finished, and not at each key.
    for (const input of [field('txtMiles'), field('txtOperatingHours')])
      input.addEventListener('change', () => formatNumberForVehicle(input))
  },

  /** The empty note shows its hint as a placeholder, which is not stored. */
  clearVehicleInfoAdditionalChapter(): void {
    resetAdditionalChapter()
    // The menu drawn for the condition select does not follow a reset of the select by itself
    // here, so it is refreshed afterwards; without such a menu the step is skipped.
    selectMenuOf(field('vehicleConditionTag'))?.refresh()
  },
})
