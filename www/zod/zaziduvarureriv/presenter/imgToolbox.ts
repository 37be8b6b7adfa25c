/*
 * Fills the tool window with the rows of a drawing tool or with the panel that the image brings
 * along, and answers which height, width and title that content needs. Each question goes through
 * panelFor and toolOf, of which at most one yields something for a given content. The element is
 * shared by the functions below, so initialize has to run before anything is shown or bound.
 */
import { attribute, createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import type { ToolboxContent } from '../view/imagesLayout.ts'
import { endInputRow, rows, startInputRow } from './imgToolbox/rows.ts'
import { tools } from './imgToolbox/tools.ts'

type OptionValue = string | number

const toolWidth = 170
const panelFor = (content: ToolboxContent) => (content === 'custom' ? imageData.optionsPanelComponent : null)
const toolOf = (content: ToolboxContent) => (content && content !== 'custom' ? tools[content] : null)

let element: HTMLElement

/** What the tool window holds: the options of a drawing tool, or those of the image. */
export const imgToolbox = {
  initialize(content: HTMLElement): void {
    element = content
    element.replaceChildren()
  },

  /** 0 when there is nothing to show. */
  getRequiredHeight: (content: ToolboxContent): number =>
    panelFor(content)?.getHeight() ?? toolOf(content)?.height ?? 0,
  getRequiredWidth: (content: ToolboxContent): number =>
    panelFor(content)?.getWidth() ?? (toolOf(content) ? toolWidth : 0),
  getTitle: (content: ToolboxContent): string =>
    panelFor(content)?.getTitle() ?? message(toolOf(content)?.label ?? 'imageeditor.toolbox.lbl.toolbox'),

  showToolbox(content: ToolboxContent): void {
    // With neither a tool nor a panel the window is just left empty.
    const [panel, tool] = [panelFor(content), toolOf(content)]
    element.replaceChildren()
    if (tool) {
      const hint = createElement(markup`<p class="imgOptHint">${message(`imageeditor.toolbox.hint.${content}`)}</p>`)
      element.append(...tool.rows.map((name) => rows[name]()), hint)
    } else if (panel) {
      // The markup has to be in place first, so that initElements can find the elements it binds.
      setMarkup(element, panel.getHtml())
      panel.initElements()
    }
  },

  startInputRow,
  endInputRow,

  createCheckbox(id: string, value: unknown, _off: OptionValue = 0, on: OptionValue = 1): Markup {
    // Compared as text, so a stored '1' and a stored 1 both count as checked.
    const isOn = String(value) === String(on)
    return markup`<input type="checkbox" id="${id}" class="imgOptCheckbox" data-checked="${Number(isOn)}"${attribute('checked', isOn && '')}>`
  },

  // The checkbox must already be in the tool window, since it is looked up there by its id. A
  // change writes the on or off value into currentOptions, with the type the caller passed.
  assignCheckboxToOption(id: string, option: string, off: OptionValue = 0, on: OptionValue = 1): void {
    const box = element.querySelector<HTMLInputElement>(`#${id}`)!
    box.disabled = !imageData.isSaveAllowed
    box.addEventListener('change', () => {
      box.dataset.checked = box.checked ? '1' : '0'
      imageData.currentOptions[option] = box.checked ? on : off
      imgToolbox.setOptionsModified()
    })
  },

  // The flag is set before the toolbar is updated, because the save button depends on it.
  setOptionsModified(): void {
    imageData.modifiedOptions = true
    use('zod.controller.imgEventController').updateToolbar()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgToolbox': typeof imgToolbox
  }
}
