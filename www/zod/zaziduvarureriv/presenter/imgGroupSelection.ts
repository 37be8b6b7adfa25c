/*
 * Fills a dropdown with the image groups and hands the chosen one to the controller, which loads
 * it. `initialize` creates the select element that `showGroupDropdown` later refills.
 */
import { markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import { imageGroupName } from '../util/imgGroups.ts'

let dropdown: HTMLSelectElement

/** Chooses whose images the image management shows: all, those of no part, or those of one part. */
export const imgGroupSelection = {
  initialize(element: HTMLElement): void {
    setMarkup(
      element,
      markup`<label id="imgGroupDropdownRow">${message('imageeditor.lbl.group')}<select id="imgGroupDropdown"></select></label>`,
    )
    dropdown = element.querySelector('select')!
    dropdown.addEventListener('change', () => use('zod.controller.imgEventController').loadGroup(dropdown.value))
    imgGroupSelection.showGroupDropdown()
  },

  showGroupDropdown(): void {
    dropdown.replaceChildren(...imageData.groups.map((group) => new Option(imageGroupName(group), group)))
    // The options have to exist before a value can select one of them. Setting it by script fires
    // no change event, so a refill doesn't load the group again.
    dropdown.value = imageData.currentGroup ?? ''
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgGroupSelection': typeof imgGroupSelection
  }
}
