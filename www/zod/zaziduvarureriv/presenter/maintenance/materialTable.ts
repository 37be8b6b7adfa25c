/** The materials of the checked work. Each row is drawn once and then changed in place, so that typing goes on undisturbed. */
import { readTypedNumber } from '../../../../shared/typedNumber.ts'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { limitProblem } from '../../../global/inputFields/problems.ts'
import { numberProblem } from '../../../global/typedField.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { notation } from '../../util/formattingHelper/numbers.ts'
import type { MaterialRow } from './choice.ts'

/**
 * The order of the keys is the order of the columns, since drawMaterials makes one heading of each
 * value and createRow fills five cells in the same order. The keys amount and price are also the
 * field names under which drawField looks up its label.
 */
const titleKeys = {
  selected: 'zozavarudu.lbl.hailDamageCostCompareSelect',
  desc: 'zozavarudu.lbl.maintenanceMaterialName',
  amount: 'zozavarudu.lbl.maintenanceMaterialQuantity',
  price: 'zozavarudu.lbl.maintenanceMaterialPrice',
  total: 'zozavarudu.lbl.maintenanceMaterialTotal',
}

type Field = 'amount' | 'price'
const decimalsOf = (field: Field): number => (field === 'amount' ? 2 : localizationData.currencyDecimals)
const format = (field: Field, value: Maybe<number>): string => formattingHelper.formatFloat(value, decimalsOf(field))

/**
 * The catalogue is keyed by number and code together, for example 99032/A. Before it is loaded, or
 * where it has no such entry, the list is empty and the row keeps its plain name.
 */
const suppliesOf = ({ dvn, rc }: MaterialRow) => addDialogData.operatingSupplies?.[`${dvn}/${rc}`]?.items ?? []

/**
 * Gives the types only if the catalogue also has quantities for them. Undefined therefore means
 * that drawField leaves out the button for filling quantities.
 */
function fillingTypesOf({ dvn }: MaterialRow): number[] | undefined {
  const types = addDialogData.dvnToFillingTypes[dvn ?? 0]
  return types && addDialogData.hasFillingQuantities(types) ? types : undefined
}

/**
 * With supplies to choose from, the cell holds both the plain name and the select, one for the
 * unchosen and one for the chosen row. The class that show toggles on the row tells the two states
 * apart.
 */
function drawName(row: MaterialRow): Markup {
  const supplies = suppliesOf(row)
  if (configurationData.readOnly || supplies.length === 0) return markup`${row.selDesc ?? row.desc}`
  const options = supplies.map(
    ({ name }) => markup`<option${name === row.selDesc && markup` selected`}>${name}</option>`,
  )
  // The first option is the material's own description and stands for no supply. That shifts the
  // supplies by one, which the listener in createRow takes back with selectedIndex - 1.
  return markup`<span class="whileUnchosen">${row.desc}</span><select class="whileChosen" aria-label="${row.desc}"><option>${row.desc}</option>${options}</select>`
}

/** As the catalogue has it; it holds where nothing is entered. */
const listed = ({ dvn }: MaterialRow, field: Field): number => Number(selectablePartsData.partsByDvn[dvn ?? 0]?.[field])

/**
 * The field shows the text as it was typed, if there is one, so that an entry that is no valid
 * number survives a new drawing. The listed value appears below the field as a hint, unless it is
 * 0 or not a number.
 */
function drawField(row: MaterialRow, field: Field, value: Maybe<number>): Markup {
  if (configurationData.readOnly) return markup`${row.selected && format(field, value)}`
  const hint = listed(row, field)
  const fillings =
    field === 'amount' &&
    fillingTypesOf(row) &&
    formattingHelper.getSvgImage('buttons', 'btnZidadOil', {
      title: 'common.btn.fillingQuantitiesInfo',
      cssClass: 'btnFlat32',
    })
  return markup`<div class="whileChosen">${fillings}<input type="text" inputmode="decimal" autocomplete="off" name="${field}"
    aria-label="${message(titleKeys[field])}${colon()} ${row.desc}" value="${row.texts?.[field] ?? format(field, value)}"></div>${
      Boolean(hint) && markup`<small>${format(field, hint)}</small>`
    }`
}

/**
 * An empty amount is fine, and an empty price is an error just where the row requires one. Other
 * text must first be readable as a number with the field's decimals and then must not be below 0.
 */
function errorOf(row: MaterialRow, { name, value }: HTMLInputElement): string {
  if (value.trim() === '')
    return name === 'price' && row.priceReq ? message('zozavarudu.lbl.msgErrorMandatoryFieldMissing') : ''
  const decimals = decimalsOf(name as Field)
  const number = readTypedNumber(value, notation(), { decimals })
  const problem = numberProblem(number, notation(), decimals) ?? limitProblem(Number(number), 0, null)
  return problem ? (formattingHelper.formatMessage(...problem) ?? '') : ''
}

/** The text becomes the field's tooltip; the empty one takes the mark away. */
export function markField(field: HTMLInputElement, error: string): void {
  field.classList.toggle('zidAdInputInvalid', error !== '')
  // The title is more than a tooltip here: show reads it back to learn whether a field has an
  // error.
  field.title = error
}

function createRow(row: MaterialRow, changed: (row: MaterialRow) => void): HTMLElement {
  // An amount that was entered comes first. An unchosen row proposes the quantity of the plan,
  // while a chosen row without an amount stays empty, so that a cleared field does not get its
  // proposal back.
  const element = createElement(markup`<tr>
    <td><input type="checkbox" aria-label="${row.desc}"${row.selected && markup` checked`}${configurationData.readOnly && markup` disabled`}></td>
    <td>${drawName(row)}</td><td>${drawField(row, 'amount', row.amount ?? (row.selected ? null : row.quantity || null))}</td>
    <td>${row.priceAll && drawField(row, 'price', row.price)}</td><td></td></tr>`)
  // This relies on the checkbox being the first input of the row.
  const box = element.querySelector('input')!
  const fields = [...element.querySelectorAll<HTMLInputElement>('[type="text"]')]
  // A value that is missing or 0 leaves the field as it is, so a supply without a price does not
  // wipe out a typed one.
  const fill = (name: Field, value: Maybe<number>): void => {
    const field = fields.find((own) => own.name === name)
    if (field && value) field.value = format(name, value)
  }

  function show(): void {
    element.classList.toggle('chosen', row.selected)
    // The fields must be marked before the total is worked out, because the total depends on their
    // titles. An unchosen row shows no errors.
    for (const field of fields) markField(field, row.selected ? errorOf(row, field) : '')
    const hasTotal = row.selected && row.priceAll && !fields.some(({ title }) => title)
    // Without an entered price the listed one counts. An unknown part gives NaN and turns into
    // null here, which leaves the total empty.
    const price = row.price ?? (listed(row, 'price') || null)
    // A missing amount counts as 1: a price of 16 gives 32 with an amount of 2, and 16 with none.
    element.lastElementChild!.textContent = hasTotal ? format('price', price && price * (row.amount ?? 1)) : ''
  }

  function checkModifications(): void {
    row.selected = box.checked
    if (row.selected) row.texts = Object.fromEntries(fields.map(({ name, value }) => [name, value]))
    // An unchosen row keeps the values it had. In a chosen one, text with an error is stored as
    // null, while row.texts still holds what was typed.
    for (const field of row.selected ? fields : [])
      row[field.name as Field] = errorOf(row, field)
        ? null
        : formattingHelper.parseFloat(field.value, decimalsOf(field.name as Field))
    show()
    changed(row)
  }

  // The event reaches the select before it bubbles to the row, so the fields are filled by the
  // time checkModifications reads them. The first option gives index -1, hence no supply: the name
  // is reset and the fields stay.
  element.querySelector('select')?.addEventListener('input', ({ target }) => {
    const supply = suppliesOf(row)[(target as HTMLSelectElement).selectedIndex - 1]
    row.selDesc = supply?.name
    fill('amount', supply?.amount)
    fill('price', supply?.price)
  })
  element.querySelector('button')?.addEventListener('click', () =>
    use('zod.controller.mainEventController').showFillingQuantities(fillingTypesOf(row), ({ amount }) => {
      // Setting a value from code fires no input event, so the row has to be checked explicitly.
      fill('amount', amount)
      checkModifications()
    }),
  )
  element.addEventListener('input', checkModifications)
  // Calls show and not checkModifications, so that drawing a row does not report a change.
  show()
  return element
}

export function drawMaterials(table: HTMLElement, rows: MaterialRow[], changed: (row: MaterialRow) => void): void {
  const none = markup`<tr><td colspan="5">${message('zozavarudu.lbl.maintenance.noMaterials')}</td></tr>`
  setMarkup(
    table,
    markup`<thead><tr>${Object.values(titleKeys).map((key) => markup`<th>${message(key)}</th>`)}</tr></thead><tbody>${rows.length === 0 && none}</tbody>`,
  )
  // The rows are appended as elements to the tbody, the last child of the table, because they
  // already carry their listeners.
  table.lastElementChild!.append(...rows.map((row) => createRow(row, changed)))
}
