/** One column for each dent, and an empty one for the next. */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import type { ParkingDent } from '../../model/records.ts'
import { vehicleDependentData, type ParkingDentOption } from '../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { extrasOf } from './parkingDentsFormula.ts'

/**
 * Stands for a dent whose size has not been chosen. It is the value of the empty last column and
 * of the "no value" entry in each size list.
 */
export const noSize = 0

function drawTitle(index: number, isRemovable: boolean): Markup {
  const title = formattingHelper.formatMessage('vehicleRepair.lbl.parkingDents.dentTitle', [index + 1])
  const css = `zidAdParkingDentRemove ${browserData.touch ? 'btnFlat32' : 'btnFlat24'}`
  const remove = formattingHelper.getSvgImage('buttons', 'btnRemove', {
    title: 'vehicleRepair.lbl.parkingDents.removeDent',
    cssClass: css,
  })
  // The attribute counts from 0 and the title from 1, so the third dent is titled 3 but has
  // data-dent 2.
  return markup`<th scope="col" data-dent="${index}"><div>${title}${isRemovable && remove}</div></th>`
}

function drawSize({ size }: ParkingDent, index: number): Markup {
  // Keys are strings, and sorting them as text would put "100" before "20".
  const sizes = Object.keys(vehicleDependentData.parkingDentTime).toSorted((a, b) => Number(a) - Number(b))
  // A dent that was stored with other vehicle data must not look like the empty column.
  if (size !== noSize && !sizes.map(Number).includes(size)) sizes.push(String(size))
  const entries = sizes.map((name): DropdownEntry => [Number(name), name])
  // Added after the sorting and after a possible foreign size, so that it stays the first entry.
  entries.unshift([noSize, message('common.lbl.noValue')])
  const dropdown = inputHelper.createDropdown(`parkingDentSize${index}`, {
    cssClass: 'zidAdParkingDentsSize',
    value: size,
    entries,
  })
  return markup`<td data-dent="${index}">${dropdown}</td>`
}

function drawExtra({ id, desc, time }: ParkingDentOption, columns: readonly ParkingDent[]): Markup {
  const units = formattingHelper.formatTimeUnits(time, false, 'manufacturer', 'manufacturer')
  // The empty column gets boxes too. Index and option together keep the ids apart: option 12 in
  // the third column is parkingDentOpt2_12.
  const cells = columns.map(({ options }, index) => {
    const box = inputHelper.createCheckbox(`parkingDentOpt${index}_${id}`, null, {
      checked: options.includes(id),
      inline: true,
    })
    return markup`<td data-dent="${index}" data-option="${id}">${box}</td>`
  })
  return markup`<tr><th scope="row">${desc} <span>(+${units} ${vehicleDependentData.timeUnits})</span></th>${cells}</tr>`
}

export function createDentTable(dents: readonly ParkingDent[]): Markup {
  // A new array, so the caller's dents stay as they are. The added column has the index
  // dents.length, which is why its title gets no remove button; without dents it is the only
  // column.
  const columns = [...dents, { size: noSize, options: [] }]
  return markup`<table id="parkingDentsTable">
    <colgroup id="parkingDentsLabels"><col></colgroup>
    <thead><tr><td></td>${columns.map((_, index) => drawTitle(index, index < dents.length))}</tr></thead>
    <tbody>
      <tr><th scope="row">${message('vehicleRepair.lbl.parkingDents.size')}</th>${columns.map(drawSize)}</tr>
      ${extrasOf(vehicleDependentData).map((extra) => drawExtra(extra, columns))}
    </tbody>
  </table>`
}

/** Screen readers tell the inputs by their column and row. */
export function nameInputs(table: HTMLTableElement): void {
  // Needs the finished table, as the names are read from the drawn headings. The head row starts
  // with an empty cell, just as the other rows start with their heading, so the cellIndex of an
  // input also finds its column title: dent 0 is in cell 1 of both rows.
  for (const input of table.querySelectorAll('select, input')) {
    const cell = input.closest('td')!
    const heads = [table.rows[0]!.cells[cell.cellIndex]!, cell.parentElement!.firstElementChild!]
    input.ariaLabel = heads.map(({ textContent }) => textContent.trim()).join(', ')
  }
}
