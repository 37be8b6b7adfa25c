/*
 * Lets the user enter dents with size and options, one column each, and shows the working time
 * that they add up to. `showDialog` copies the dents of the position into `parkingDents`; each
 * change alters that copy and then recalculates, with a redraw when columns come or go. Only
 * `save` writes the copy to the position and hands time and paint position to the callback. One
 * dialog is open at a time, and its state is dropped on closing.
 */
import '../css/calculators.css'
import { dialogOf } from '../../global/dialog.ts'
import { firstTapsOnly } from '../../global/doubleTap.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { configurationData } from '../model/configurationData.ts'
import type { Maybe, ParkingDent, RepairPosition, SelectablePart } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { inputHelper } from '../util/inputHelper.ts'
import { calculatorButtons } from './calculatorButtons.ts'
import { LacquerForm } from './parkingDentsDialog/lacquer.ts'
import { parkingDentsTime } from './parkingDentsDialog/parkingDentsFormula.ts'
import { createDentTable, nameInputs, noSize } from './parkingDentsDialog/table.ts'

/** The time is a text in hours; null when there are no dents. */
type Callback = (time: string | null, lacquerPosition: RepairPosition) => void

/**
 * What belongs to the open dialog, kept together so that closing drops it in one step.
 */
interface Opening {
  content: HTMLElement
  position: RepairPosition
  lacquer: LacquerForm
  callback: Maybe<Callback>
}

/**
 * The index of the dent or option is kept on the table cell around the element, not on the element
 * itself. Without such a cell the result is not-a-number, which finds no dent.
 */
const numberAround = (element: Element, name: 'dent' | 'option'): number =>
  Number(element.closest<HTMLElement>('td, th')?.dataset[name])

/** A dent may be stored without options. */
const dentsOf = ({ parkingDents }: RepairPosition): ParkingDent[] =>
  (parkingDents ?? []).map(({ size, options = [] }) => ({ size, options: [...options] }))

/** Adds up the time for the small dents of a part. */
class ParkingDentsDialog {
  /** The position gets them with OK. */
  parkingDents: ParkingDent[] = []
  #opening: Opening | null = null

  showDialog(
    _parent: Maybe<HTMLElement>,
    part: Maybe<SelectablePart>,
    position: RepairPosition,
    lacquerPosition: Maybe<RepairPosition>,
    callback: Maybe<Callback>,
  ): void {
    this.closeDialog()
    const lacquer = new LacquerForm(part, position, lacquerPosition)
    const content = createElement(markup`<div class="parkingDentsDialog zidAdForm">
      <div id="parkingDentsTableDiv"></div>
      <button type="button" id="parkingDentsRemoveAll" class="zidAdExtSelBtn">${message('vehicleRepair.lbl.parkingDents.removeAllDents')}</button>
      ${inputHelper.createExtendedTimeInput('parkingDentTime', 'vehicleRepair.lbl.workingTime', { value: 0, disabled: true, cssClass: 'zidAdCalculatedTime' })}
      ${lacquer.draw()}
    </div>`)
    // Must be set before `#listen` and `#redraw`, since `#find` searches only the content of the
    // current opening.
    this.#opening = { content, position, lacquer, callback }
    // A copy down to the options, so that cancelling leaves the position as it was.
    this.parkingDents = dentsOf(position)
    this.#listen()
    this.#redraw()
    dialogHelper.openSized(
      {
        content,
        title: message('vehicleRepair.lbl.parkingDentsCalculator'),
        closeOnEscape: false,
        buttons: calculatorButtons('btnParkingDentsCancel', 'btnParkingDentsOK', () => this.save()),
        open: () => lacquer.start(content),
        close: () => (this.#opening = null),
      },
      [800, 600, 700, 650],
    )
  }

  closeDialog(): void {
    if (this.#opening) dialogOf(this.#opening.content)?.close()
  }

  #find<Found extends HTMLElement>(id: string): Found | null {
    return this.#opening?.content.querySelector<Found>(`#${id}`) ?? null
  }

  #listen(): void {
    const holder = this.#find('parkingDentsTableDiv')!
    // The listeners sit on the holder, because `#redraw` replaces the whole table inside it.
    holder.addEventListener('change', ({ target }) => {
      if (target instanceof HTMLSelectElement) this.onDentSizeChange(target)
      else if (target instanceof HTMLInputElement) this.onDentOptChange(target)
    })
    // After a removal the later dents move up by one index, so the second tap of a double tap
    // could remove another dent.
    const isFirstTap = firstTapsOnly()
    holder.addEventListener('click', (event) => {
      const bin = (event.target as Element).closest('.zidAdParkingDentRemove')
      if (bin && isFirstTap(event)) this.removeDent(numberAround(bin, 'dent'))
    })
    this.#find('parkingDentsRemoveAll')!.addEventListener('click', () => this.onRemoveAll())
  }

  #redraw(): void {
    const holder = this.#find('parkingDentsTableDiv')
    if (!holder) return
    // The new markup would lose the sideways position, so it is read before and set again after.
    const { scrollLeft } = holder
    setMarkup(holder, createDentTable(this.parkingDents))
    nameInputs(holder.querySelector('table')!)
    holder.scrollLeft = scrollLeft
    this.#find<HTMLButtonElement>('parkingDentsRemoveAll')!.disabled = this.parkingDents.length === 0
    this.recalculate()
  }

  onDentSizeChange(dropdown: HTMLSelectElement): void {
    const [index, size] = [numberAround(dropdown, 'dent'), Number(dropdown.value)]
    if (size === noSize) return this.removeDent(index)
    // The column for the next dent has no entry in the list yet. With two dents it has index 2,
    // and choosing a size there adds the third.
    const dent = this.parkingDents[index]
    if (dent) {
      dent.size = size
      return this.recalculate()
    }
    // Options may be ticked before the size is chosen. `onDentOptChange` ignores them while there
    // is no dent, so they are collected from the boxes now, before the redraw removes these.
    const ticked = dropdown.closest('table')!.querySelectorAll(`[data-dent="${index}"] input:checked`)
    this.parkingDents.push({ size, options: [...ticked].map((box) => numberAround(box, 'option')) })
    this.#redraw()
    // The redraw has replaced the dropdown that had the focus; the new one is found by the same
    // id.
    this.#find(dropdown.id)?.focus()
    // A phone has room for two columns, and the one for the next dent must not go unnoticed.
    this.#find(`parkingDentSize${index + 1}`)?.parentElement?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }

  onDentOptChange(box: HTMLInputElement): void {
    const [dent, option] = [this.parkingDents[numberAround(box, 'dent')], numberAround(box, 'option')]
    if (!dent) return
    // The option is taken out first in either case, so it can never be in the list twice.
    dent.options = [...dent.options.filter((other) => other !== option), ...(box.checked ? [option] : [])]
    this.recalculate()
  }

  removeDent(index: number): void {
    this.parkingDents.splice(index, 1)
    this.#redraw()
  }

  onRemoveAll(): void {
    this.parkingDents = []
    this.#redraw()
  }

  #timeIn(units: 'hours' | 'manufacturer'): string {
    const total = parkingDentsTime(this.parkingDents, vehicleDependentData)
    return formattingHelper.formatTimeUnits(total, false, 'manufacturer', units)
  }

  /**
   * Either input may be missing, and after closing both are; then nothing is written.
   */
  recalculate(): void {
    const [hours, units] = ['Hours', 'Units'].map((name) => this.#find<HTMLInputElement>(`parkingDentTime${name}`))
    if (hours) hours.value = this.#timeIn('hours')
    if (units) units.value = this.#timeIn('manufacturer')
  }

  /** The hours for the dents that a position holds; null when they take none. */
  calculateTotalTime(position: RepairPosition): number | null {
    // Works on the position alone, without an open dialog. A total of 0 becomes null.
    const total = parkingDentsTime(dentsOf(position), vehicleDependentData)
    return total ? formattingHelper.convertTimeToHours(total, false) : null
  }

  /**
   * With errors the dialog stays open and the position is untouched, because the check comes
   * before the first write. When read-only, OK merely closes.
   */
  save(): void {
    if (!this.#opening || configurationData.readOnly) return this.closeDialog()
    const { position, lacquer, callback } = this.#opening
    const errors = callback ? lacquer.check() : []
    if (errors.length > 0) return dialogHelper.showValidationErrors(errors)
    position.parkingDents = this.parkingDents
    // Without a callback its arguments are not evaluated either, so `lacquer.confirm` does not
    // run, just as the check above was skipped.
    callback?.(this.parkingDents.length > 0 ? this.#timeIn('hours') : null, lacquer.confirm())
    this.closeDialog()
  }
}

export const parkingDentsDialog = new ParkingDentsDialog()

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.parkingDentsDialog': typeof parkingDentsDialog
  }
}
