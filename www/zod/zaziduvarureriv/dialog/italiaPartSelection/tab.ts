/*
 * Shows one side of a part with its inputs and its table of times, and turns what is chosen there
 * into positions. The constructor reads the stored positions, restores a `Selection` from them and
 * draws both areas. After that every tap or typed time goes into the `Selection` first, and
 * `#update` carries its state back to inputs, buttons and marks. Prices and other fields live in
 * their inputs alone until `#read` collects them. Call `validatePositions` before
 * `submitPositions`, because only the former returns errors.
 */
import './tab.css'
import { blockAt } from '../../../calcResult/util/calcResultHelper/blocks.ts'
import { markup, setMarkup } from '../../../global/markup.ts'
import { isSet } from '../../../global/values.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { asItCounts, endOverwritten, typedInResult } from '../../controller/positionsController/italiaOverwrites.ts'
import {
  createNewDefaultPosition,
  updatePartNameAndZodInfo,
} from '../../controller/positionsController/newPositions.ts'
import { addPosition, changePosition, removePosition } from '../../controller/positionsController/store.ts'
import { chosenAlternativeFor } from '../../model/chosenAlternative.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, RepairPosition, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { isOutOfDate, shownTree } from '../../presenter/calcResult/sidePanel.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { bindDivider } from './divider.ts'
import { drawInputArea, fieldsOf, inputId, submitInputs, type Field } from './inputArea.ts'
import { hundredths, timesOf, type Code } from './levels.ts'
import { Selection, shownCodes } from './selection.ts'
import { drawTimesTable, formatHundredths, showMarks, tap } from './timesTable.ts'

/** In the order in which they are checked and stored. */
const allRCs: readonly Code[] = ['E', 'I', 'A', 'L']

/**
 * A removed position can still be found in the store, so it is treated here as missing. Otherwise
 * it would be shown as chosen, and `submitPositions` would change it instead of adding a new one.
 */
function storedPosition(dvn: Dvn, code: Code): RepairPosition | null {
  const position = positionsData.getPositionByDvnAndRc(dvn, code)
  return position?.internalState === positionsData.STATE_REMOVED ? null : position
}

/** The level belongs to the time that the position has itself. */
function shownPosition(position: RepairPosition): RepairPosition {
  // If the times differ, `shown` cannot be the stored object itself, so the deletion leaves the
  // store alone. Without a level, `Selection.restore` looks for one that matches the time shown.
  const shown = asItCounts(position)
  if (shown.italiaTime !== position.italiaTime) delete shown.italiaWorkLevel
  return shown
}

/**
 * A level is written only together with a time. When `endOverwritten` leaves `italiaTime` out of
 * the change, a level sent alone would describe a time that the position does not have.
 */
function storeInto(stored: RepairPosition, values: Partial<RepairPosition>): void {
  const change = endOverwritten(stored, values)
  if (!('italiaTime' in change)) delete change.italiaWorkLevel
  changePosition(stored, change)
}

/** The insurers' times of one side of a part. The store changes only by `submitPositions`. */
export class ItaliaDetailTab {
  /**
   * Undefined when the catalogue data has no part for this `dvn`; the tab is drawn all the same,
   * so each use must allow for that.
   */
  readonly part: SelectablePart | undefined
  /** As they counted when the tab was built. */
  readonly positions: Partial<Record<Code, RepairPosition>> = {}
  /**
   * Holds the choice, the times and the levels. Change it first and call `#update` afterwards; a
   * time written only into an input is replaced by the next `#update`.
   */
  readonly #selection: Selection
  readonly #fields: Record<Code, Field[]>
  readonly #showInputs: () => void
  /**
   * Taken as the last step of the constructor, after `#update` has written the restored times into
   * the inputs. Taken earlier, that filling in would count as an edit.
   */
  readonly #contentAtFirst: string

  constructor(
    readonly element: HTMLElement,
    readonly prefix: string,
    readonly dvn: Dvn,
  ) {
    const { readOnly } = configurationData
    this.part = selectablePartsData.partsByDvn[dvn]
    for (const code of allRCs) {
      const position = storedPosition(dvn, code)
      if (position) this.positions[code] = shownPosition(position)
    }
    this.#fields = fieldsOf(this.part)
    this.#selection = new Selection(timesOf(this.part))
    // Removal and paint may have a time in the result without a position, and join a replacement or repair unasked.
    for (const repairCode of ['A', 'L'] as const) {
      // These times must be entered before `restore`, which fills in a time from the table only
      // where none is entered. With 1.5 hours typed in the result for paint, 150 is already there
      // when a replacement brings paint along, and it stays.
      const { italiaTime } = typedInResult({ processNumber: dvn, repairCode })
      if (isSet(italiaTime)) this.#selection.entered[repairCode] = hundredths(italiaTime)
    }
    // When read-only, nothing is joined to a lone replacement, so the tab shows just what is
    // stored.
    this.#selection.restore(this.positions, !readOnly)

    const footnotes = this.part?.footnotesItalia
    element.classList.add('zidAdItaliaTab')
    setMarkup(
      element,
      markup`<div class="zidAdItaliaInputs">${drawInputArea(prefix, this.#fields, this.positions, readOnly)}</div>
        <button type="button" class="zidAdItaliaDivider">${message('zozavarudu.lbl.italia.ownInputs')}</button>
        ${drawTimesTable(this.#selection, readOnly)}
        ${footnotes && markup`<p class="zidAdItaliaFootnotes">${formattingHelper.escapeQuotes(footnotes)}</p>`}`,
    )
    // Needs the markup set above, as do all later steps that look up an input or a button.
    this.#showInputs = bindDivider(element, this.#find('.zidAdItaliaInputs'), this.#find('.zidAdItaliaDivider'))
    element
      .querySelector(`#${prefix}_info`)
      ?.addEventListener('click', () => use('zod.controller.mainEventController').showPartInformation(dvn))
    this.#showWhatCounts()
    inputHelper.addInputHelpers(element, true)
    loaded('zod.view.mainLayout')?.addTooltipEvents(element)
    if (!readOnly) this.#listen()
    this.#update()
    this.#contentAtFirst = this.#content()
  }

  /**
   * The codes come in the fixed order of `shownCodes`, not in the order of the taps. Switching
   * paint off and on again therefore gives the same text as before and is no edit.
   */
  #content(): string {
    const inputs = this.element.querySelectorAll<HTMLInputElement | HTMLSelectElement>('input, select')
    return JSON.stringify([this.selectedRcs, ...[...inputs].map(({ value }) => value)])
  }

  isEdited(): boolean {
    return this.#content() !== this.#contentAtFirst
  }

  get selectedRcs(): Code[] {
    return shownCodes.filter((code) => this.#selection.selected.has(code))
  }

  #find<Found extends HTMLElement>(selector: string): Found {
    return this.element.querySelector<Found>(selector)!
  }

  #input(code: Code, column: Field['column']): HTMLInputElement {
    return this.#find(`#${inputId(this.prefix, code, column)}`)
  }

  /** While nothing is typed: the price of the catalogue or of the chosen alternative, and the times that the result has. */
  #showWhatCounts(): void {
    // With an outdated result there are no rows, and the time placeholders become empty instead of
    // showing old times. Placeholders are not values, so `#content` does not see them.
    const rows = isOutOfDate() ? undefined : blockAt(shownTree(), ['ItaliaPositions'])?.listData
    // Compared as numbers, so that a text with a leading zero still matches: '0471' and 471 are
    // the same part.
    const row = rows?.find(({ processNo }) => Number(processNo) === Number(this.dvn))
    const { dvnLeft, priceLeft, priceRight, price } = this.part ?? {}
    // The price of the own side comes first, even if it is 0; only a missing one gives way to the
    // common price.
    const inCatalogue = formattingHelper.formatCurrency((this.dvn === dvnLeft ? priceLeft : priceRight) ?? price)
    const alternative = chosenAlternativeFor({ processNumber: this.dvn, repairCode: 'E' })
    this.#input('E', 'price').placeholder = String(alternative?.partPrice ?? inCatalogue)
    if (this.positions.E) this.#input('E', 'time').placeholder = String(row?.timeLA ?? '')
    if (this.positions.A) this.#input('A', 'time').placeholder = String(row?.timeSR ?? '')
    if (this.positions.L) this.#input('L', 'time').placeholder = String(row?.timeVE ?? '')
  }

  /**
   * `Selection` keeps a missing time as undefined, so null is turned into that. 1.25 hours become
   * 125.
   */
  #typedTime(code: Code): number | undefined {
    const hours = inputHelper.getTimeInput(this.#input(code, 'time').id, false, 'hours', 'hours')
    return hours === null ? undefined : hundredths(hours)
  }

  #listen(): void {
    const selection = this.#selection
    // One listener serves all buttons. Those with `data-toggle` switch a code on or off; the
    // others belong to the table, and `tap` finds out which cell, title or heading was meant.
    this.element.addEventListener('click', ({ target }) => {
      const button = (target as Element).closest<HTMLElement>('[data-toggle], .zidAdItaliaTimes > button')
      if (!button) return
      if (button.dataset.toggle) selection.toggle(button.dataset.toggle as Code)
      else tap(selection, button)
      // Comes before the event, so that whoever hears it and asks `isEdited` finds the inputs
      // already renewed. The event starts at the tab's element and bubbles upwards, so it does not
      // reach the listeners of the time inputs below.
      this.#update()
      // A choice by tap is input too, which the browser asks about before the page is left.
      this.element.dispatchEvent(new Event('input', { bubbles: true }))
    })
    for (const code of allRCs) {
      for (const event of inputHelper.anyInputModification.split(' ')) {
        this.#input(code, 'time').addEventListener(event, () => {
          // `type` does not select the code. It need not, since `#update` unlocks an input only
          // while its code is selected.
          selection.type(code, this.#typedTime(code))
          this.#update()
        })
      }
    }
  }

  #update(): void {
    const { selected, entered } = this.#selection
    for (const code of allRCs) {
      // `Object.is` takes two not-a-numbers as equal, so unreadable text stays for the user to
      // correct. With `!==` it would be overwritten at each keystroke.
      const input = this.#input(code, 'time')
      // What the user is typing stays as it is written.
      if (!Object.is(this.#typedTime(code), entered[code])) input.value = formatHundredths(entered[code])
      inputHelper.setInvalid(input.id, Number.isNaN(entered[code]))
      this.#find(`[data-toggle="${code}"]`).ariaPressed = String(selected.has(code))
      const isLocked = configurationData.readOnly || !selected.has(code)
      for (const { column } of this.#fields[code]) inputHelper.setDisabled(inputId(this.prefix, code, column), isLocked)
    }
    showMarks(this.#find('.zidAdItaliaTimes'), this.#selection)
  }

  /**
   * `submitInputs` adds the values of the inputs to the object that already has the level. Without
   * a level the key is left out altogether, so it cannot overwrite anything with undefined.
   */
  #read(code: Code): Partial<RepairPosition> {
    const level = this.#selection.levels[code]
    const values = level ? { italiaWorkLevel: level } : {}
    submitInputs(this.prefix, code, this.#fields[code], values)
    return values
  }

  /** The inputs come into view when one of them is wrong. */
  validatePositions(): string[] {
    // `#read` is called here only for the checks that it sets off; its values are dropped. Codes
    // that are not selected are not checked.
    inputHelper.startBatchValidation()
    for (const code of allRCs) if (this.#selection.selected.has(code)) this.#read(code)
    const errors = inputHelper.endBatchValidation()
    if (errors.length > 0) this.#showInputs()
    return errors
  }

  /**
   * Reports nothing. Each position is looked up now, since a save that ended meanwhile has numbered all of them anew. A side that was
   * only looked at keeps its positions, which may have no times of their own.
   */
  submitPositions(): void {
    // Being unedited is not enough to stop here. A stored replacement that stood alone was joined
    // by removal and paint in `restore`, before the first content was taken: nothing is edited,
    // yet 'A' and 'L' have no positions and must be added.
    const isAsStored = this.selectedRcs.every((code) => this.positions[code])
    if (isAsStored && !this.isEdited()) return
    for (const code of allRCs) {
      const stored = storedPosition(this.dvn, code)
      if (!this.#selection.selected.has(code)) {
        // Only a position that the tab had when it was built is removed. One that was added since
        // then was never shown here, so its absence from the selection says nothing.
        if (stored && this.positions[code]) removePosition(stored.internalId, true)
      } else if (stored) storeInto(stored, this.#read(code))
      else addPosition({ ...this.#newPosition(code), ...this.#read(code) }, true)
    }
  }

  /**
   * The caller spreads the values of the inputs over this one, so what was entered wins over the
   * defaults.
   */
  #newPosition(code: Code): RepairPosition {
    const position = createNewDefaultPosition(this.part, this.dvn, code, this.positions)
    // Else nothing that shows the position could tell its side and group.
    if (this.part && !position.predefined) updatePartNameAndZodInfo(position, null, null, null, this.part)
    return position
  }
}

/**
 * Every call builds a new tab, draws the element anew and starts from the store. Keep the returned
 * tab for validating and submitting, or the choices made in it are lost.
 */
export const tab = {
  getInstance: (element: HTMLElement, prefix: string, dvn: Dvn) => new ItaliaDetailTab(element, prefix, dvn),
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italiaPartSelection.tab': typeof tab
  }
}
