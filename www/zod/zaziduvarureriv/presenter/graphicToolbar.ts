/*
 * Draws the window for selecting several parts in the drawing and passes what happens in it to the
 * main event controller. `display` builds the window anew for the mode in `layoutData`, carries
 * over the progress of the one before and attaches the listeners. The choice itself is kept in the
 * controls, not in this module, so the controller is told after each change and once after
 * drawing. OK and Cancel only call the controller, which ends or removes the selection.
 */
import '../css/quickSelection.css'
import { attribute, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { offeredQuickSelRcs } from '../util/inputHelper/domainSelections.ts'
import { enableChoice, enableOk } from '../util/svgHelper/selectionWindow.ts'
import { thumbnailOf } from '../util/thumbnail.ts'

const coordinator = () => use('zod.controller.mainEventController')

const sidesHelp = 'zozavarudu.help.selectSides'
/**
 * The help texts are shown one after another. 'multiImg' leaves out the one on the sides, because
 * its window shows a thumbnail in place of that choice.
 */
const modes = {
  square: { title: 'imageeditor.toolbox.tooltip.btnSelectSquare', help: ['zozavarudu.help.selectSquare', sidesHelp] },
  poly: { title: 'imageeditor.toolbox.tooltip.btnSelectPolygon', help: ['zozavarudu.help.selectPolygon', sidesHelp] },
  multi: { title: 'zozavarudu.lbl.menu.selMode', help: ['zozavarudu.help.selectMulti', sidesHelp] },
  multiImg: { title: 'imageeditor.toolbox.tooltip.btnSelectAssignImage', help: ['zozavarudu.help.selectMulti'] },
}
type Mode = keyof typeof modes

const sides = ['Left', 'Right', 'Single'] as const

function createChoice(): Markup {
  const { createRepairCodeSelection, createCheckboxButton } = use('zod.util.inputHelper')
  const boxes = sides.map((side) => {
    const text = message(`zozavarudu.lbl.${side.toLowerCase()}`)
    // The flags in `layoutData` give only the state at the start; clicks later change the button
    // alone.
    const isOn = Number(layoutData[`quickSel${side}`])
    return markup`<div>${createCheckboxButton(`vorAzUveection${side}`, null, { checked: isOn, info: text, inline: true })}</div>`
  })
  return markup`${createRepairCodeSelection('vorAzUveectionRc', null, { value: 'E', mandatory: true, rcs: offeredQuickSelRcs() })}
    <div class="zidAdSelectionSides">${boxes}</div>`
}

/** A rectangle ends with its second corner, and needs no OK. */
function createWindow(mode: Mode): Markup {
  const title = message(modes[mode].title)
  // The ids and the `disabled` on OK matter: `keepProgress` and `display` find the controls by
  // these ids, and OK stays locked until `enableOk` is called.
  return markup`<div id="zidAdGraphicToolbarDragHandle"${attribute('title', title)}>${title}</div>
    <div class="zidAdSelectionChoice">${mode === 'multiImg' ? thumbnailOf(layoutData.selectionImgId) : createChoice()}</div>
    <div class="ui-dialog-buttonpane">
      ${formattingHelper.getSvgImage('buttons', 'btnHelp', { id: 'vorAzUveectionHelp', title: 'common.lbl.help', cssClass: 'btnFlat32' })}
      <div class="ui-dialog-buttonset">
        <button type="button" id="vorAzUveectionCancel" class="btn_cancel btn32px"></button>
        ${mode !== 'square' && markup`<button type="button" id="vorAzUveectionOk" class="btn_ok btn32px" disabled></button>`}
      </div>
    </div>`
}

function showHelp(mode: Mode): void {
  const text = modes[mode].help.map((key) => message(key)).join('\n\n')
  use('zod.util.dialogHelper').showMessage(`*${text}`, 'common.lbl.help')
}

function toggleSide(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
  // A click may land on something inside the button, so the element that has the listener is
  // taken, not the target.
  const box = event.currentTarget as HTMLElement
  const isOn = box.dataset.checked !== '1'
  // `data-checked` holds the state as '1' or '0', and `aria-checked` follows it. Both are set
  // before the controller is told, so that it finds the new state.
  box.dataset.checked = isOn ? '1' : '0'
  box.ariaChecked = String(isOn)
  coordinator().graphicUpdateSelectableParts()
}

/** How far the selection is. When the device is turned, the window is built anew, and the work chosen must not change. */
function keepProgress(element: HTMLElement): () => void {
  const control = (name: string) => element.querySelector<HTMLSelectElement>(`#vorAzUveection${name}`)
  // Must run before the markup is replaced. The old controls keep their value and lock while they
  // are referred to here, and the function returned looks up the new ones. At the first drawing
  // there are none, and nothing is restored.
  const [codes, ok] = [control('Rc'), control('Ok')]
  const isComplete = ok && !ok.hasAttribute('disabled')
  return () => {
    const newCodes = control('Rc')
    // The work is carried over only if the new list offers it. Otherwise the preset 'E' stays, as
    // assigning an unknown value would leave the selection empty.
    if (codes && newCodes && [...newCodes.options].some(({ value }) => value === codes.value))
      newCodes.value = codes.value
    if (codes?.disabled) enableChoice(false)
    if (isComplete) enableOk(true)
  }
}

/** The small window over the drawing while several parts are chosen. The drawing reads and locks its controls by their ids. */
export const graphicToolbar = {
  element: null as HTMLElement | null,

  initialize(element: HTMLElement): void {
    graphicToolbar.element = element
  },

  getWidth: (): number => 230,
  // With touch on iOS this is 210 + 15 = 225, and without touch on another style 190.
  getHeight: (): number => (browserData.touch ? 210 : 190) + (browserData.style === 'iOS' ? 15 : 0),

  display(): void {
    const { element } = graphicToolbar
    const mode = layoutData.selectionMode
    if (!element || !mode) return
    // The progress is read before `setMarkup` throws the old window away, and restored once the
    // new controls are there.
    const restoreProgress = keepProgress(element)
    setMarkup(element, createWindow(mode))
    use('zod.util.dialogHelper').adjustButtonStyles(element)
    restoreProgress()
    use('zod.view.mainLayout').addTooltipEvents(element)
    // Not every mode has each control, so a missing one is passed over.
    const control = (name: string) => element.querySelector(`#vorAzUveection${name}`)
    control('Rc')?.setAttribute('aria-label', message('vehicleRepair.lbl.repairCode'))
    control('Rc')?.addEventListener('change', () => coordinator().graphicUpdateSelectableParts())
    for (const side of sides) control(side)?.addEventListener('click', toggleSide)
    control('Help')?.addEventListener('click', () => showHelp(mode))
    control('Cancel')?.addEventListener('click', () => coordinator().graphicsRemoveSelection())
    control('Ok')?.addEventListener('click', () => coordinator().graphicsEndSelection())
    // Setting the work by script fires no change event, so the controller is told here of the
    // choice the new window starts with.
    coordinator().graphicUpdateSelectableParts()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.graphicToolbar': typeof graphicToolbar
  }
}
