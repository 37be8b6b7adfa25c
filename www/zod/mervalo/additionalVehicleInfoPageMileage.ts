/** The vehicle page with the mileage in miles below the vehicle data. */
import { markup, type Markup } from '../global/markup.ts'
import type { PageData } from '../global/pageRecord.ts'
import { chapterCol } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import type { ModelVehicle } from '../standIn/modelPage/records.ts'
import { ModelContainerPageMvlClass, type ModelPageMvl } from './modelContainerPageMvl.ts'
import { countField, renderAdditionalChapter, resetAdditionalChapter } from './modelPage/additionalChapter.ts'

const page = () => zavInstance as ModelPageMvl

export const pageClass = ModelContainerPageMvlClass.extend({
  renderDustSpecific(data: PageData): void {
    renderAdditionalChapter(data)
    const miles = document.querySelector<HTMLInputElement>('#txtMiles')!
    miles.addEventListener('focus', () => {
      page().formatInput('#txtMiles')
      // Rewriting the text has ended its selection, and what is typed would be added to the old number.
      miles.select()
    })
    miles.addEventListener('blur', () => page().formatOutput('#txtMiles'))
    page().formatOutput('#txtMiles')
  },

  buildDisplayAdditionalData({ cafiMilesTacho }: ModelVehicle): Markup {
    const input = [{ ...countField('txtMiles', cafiMilesTacho), zavtype: 'formatMileage' }]
    const rows = [{ label: message('vehicleRepair.lbl.milesTachometer'), input }]
    return markup`<div id="rowOdometerMiles">${chapterCol({ rows, skipChapterColClass: true })}</div><div></div>`
  },

  clearVehicleInfoAdditionalChapter: resetAdditionalChapter,
})
