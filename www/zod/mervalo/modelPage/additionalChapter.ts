/** What both variants of the chapter below the vehicle data share. */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import type { PageData } from '../../global/pageRecord.ts'
import { chapterBody, type InputEntry } from '../../global/templates.ts'
import { ModelPanelGroupInternalClass, type ModelData } from '../../standIn/modelContainerPage.ts'
import type { ModelVehicle } from '../../standIn/modelPage/records.ts'
import { ModelContainerPageMvlClass, type ModelPageMvl } from '../modelContainerPageMvl.ts'

/**
 * Each variant of the page brings its own version of these two members; the code below calls them
 * through `page()`.
 */
interface AdditionalInfoPage extends ModelPageMvl {
  buildDisplayAdditionalData(vehicle: ModelVehicle): Markup
  clearVehicleInfoAdditionalChapter(): void
}

const id = 'vehicleInfoAdditionalChapter'
const page = () => zavInstance as AdditionalInfoPage

/**
 * Describes a text field, not a number field, so an entry that is no valid count stays visible for
 * the user to mend.
 */
export const countField = (name: string, value: string | null | undefined): InputEntry => ({
  id: name,
  name,
  value,
  class: 'count virtualKeyboard',
  maxlength: 9,
  inputmode: 'numeric',
  'data-keyboard-layout': 'custom-integer',
})

/**
 * The base class must draw first: this fills and moves a chapter that has to be in the document
 * already.
 */
export function renderAdditionalChapter(data: PageData): void {
  ModelContainerPageMvlClass.members.renderDustSpecific(data)
  const [chapter, body] = [document.getElementById(id)!, chapterBody(id)!]
  const vehicleData = document.getElementById('pnlVehicleData')!
  chapter.classList.add('root_modelPanelGroup', 'rootModelPanelGroup')
  chapter.querySelector<HTMLElement>('.chapterHeader')!.hidden = true
  const content = page().buildDisplayAdditionalData((data as ModelData).vehicle)
  setMarkup(body, markup`<div class="icePnlClpsblCnt columns">${content}</div>`)
  // One button empties both chapters. The page is looked up at the click, so the variant's own
  // method runs.
  vehicleData
    .querySelector('.chapterBtnReset')!
    .addEventListener('click', () => page().clearVehicleInfoAdditionalChapter())
  // Moves the element, with its content and listeners, to its place behind the vehicle data,
  // whatever order the record gave.
  vehicleData.after(chapter)
}

/**
 * A new panel group is made just for this call; the chapter is found by its id alone.
 */
export const resetAdditionalChapter = (): void => new ModelPanelGroupInternalClass().resetChapter({ id })
