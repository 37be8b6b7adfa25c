/*
 * Opens a dialog with one row per part and a switch for each side that the part has. Every change
 * works out the state of that one part anew and keeps it in a map. Saving turns the collected
 * states into a single colour for the caller, and nothing else reports back.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { stripeColor } from './groupTable.ts'
import type { TitledPart } from './parts.ts'
import { resultColorOf, stateOf, type Sides, type SwitchState } from './switchStates.ts'

const switches = {
  left: { box: 'myonoffswitch', marker: 'switchDivId', label: 'mervalo.lbl.trial.left' },
  right: { box: 'myonoffswitchright', marker: 'switchDivIdRight', label: 'mervalo.lbl.trial.right' },
}

const plainMarker = 'onoffswitch-inner'
/**
 * A state or side that isn't listed leaves the marker's class as it is.
 */
const markerClasses: Partial<Record<SwitchState, Partial<Record<keyof Sides, string>>>> = {
  switchBothGreen: { left: 'onoffswitchGreen-inner' },
  switchBothRed: { right: 'onoffswitchRed-inner' },
  switchBothBlue: { left: plainMarker, right: plainMarker },
}

/**
 * A missing side still gets its empty cell, which keeps the titles in one column. The ids join a
 * name and the part's index, such as myonoffswitch2 and myonoffswitchright2, and changeColor finds
 * the switches by them.
 */
function switchCell({ index, sides }: TitledPart, side: keyof Sides): Markup {
  const { box, marker, label } = switches[side]
  return markup`<td class="trialSwitchCell">${
    sides[side] &&
    markup`<label class="onoffswitch"><input type="checkbox" role="switch" id="${box}${index}"><span id="${marker}${index}" class="${plainMarker}"></span>${message(label)}</label>`
  }</td>`
}

/**
 * The stripe follows the index among all titles, not the row's place: if part 2 is left out, parts
 * 1 and 3 are neighbours and both striped.
 */
const row = (part: TitledPart): Markup =>
  markup`<tr data-index="${part.index}" style="background-color: ${part.index % 2 ? stripeColor : 'transparent'}">
    ${switchCell(part, 'left')}<td>${part.title}</td>${switchCell(part, 'right')}
  </tr>`

/** `onApply` gets the colour for the parts' group, which is empty when no switch is on. */
export function openQuickSelector(parts: TitledPart[], onApply: (color: string) => void): void {
  // Holds only parts with a state. It starts empty at each opening, so earlier choices aren't
  // taken over.
  const switchCommon = new Map<number, SwitchState>()

  function changeColor({ index, sides }: TitledPart): void {
    // A switch that the part doesn't have isn't found and so counts as off.
    const isOn = (side: keyof Sides): boolean => table.querySelector(`#${switches[side].box}${index}:checked`) !== null
    const state = stateOf(sides, { left: isOn('left'), right: isOn('right') })
    // Deleting first drops a part whose switches are now off, and moves a changed one to the end
    // of the map.
    switchCommon.delete(index)
    if (!state) return
    switchCommon.set(index, state)
    for (const side of ['left', 'right'] as const) {
      const name = markerClasses[state]?.[side]
      if (name) table.querySelector(`#${switches[side].marker}${index}`)!.className = name
    }
  }

  const { content: table } = zavInstance.createDlg(null, markup`<table id="click">${parts.map(row)}</table>`, () => ({
    title: message('mervalo.lbl.trial.quickSelector'),
    width: 350,
    buttons: {
      save: {
        id: 'btnUpdateVehicleBackBegin',
        cssClass: 'btn_ok',
        text: message('mervalo.lbl.trial.saveExit'),
        click(dialog) {
          dialog.close()
          onApply(resultColorOf(switchCommon.values()))
        },
      },
    },
  }))!
  // `change` bubbles from the checkboxes, so one listener on the row serves both sides.
  for (const part of parts)
    table.querySelector(`[data-index="${part.index}"]`)!.addEventListener('change', () => changeColor(part))
}
