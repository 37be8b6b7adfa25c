import { byId, setValue } from '../elements.ts'
import { page } from '../page.ts'
import type { AddressRow } from '../records.ts'

/** The address book may know a country that the panel does not offer. */
function chooseCountry(select: HTMLSelectElement, code: string): void {
  if (![...select.options].some(({ value }) => value === code)) select.add(new Option(code, code))
  setValue(select.id, code)
}

/** No address book knows them. */
const ofTheVehicle = ['txtRegistrationNumber', 'causerPts', 'causerPolis']

/** Nothing of the former address stays, also in the rows that are hidden. What is noted of the vehicle does. */
export function fillAddressPanelData(prefix: string, row: AddressRow): void {
  const panel = byId(`pnl${prefix}ColLeft`)!.closest('.contactPanel')!
  const texts = [...panel.querySelectorAll('input')].filter(
    ({ type, id }) => type === 'text' && !ofTheVehicle.includes(id.slice(prefix.length)),
  )
  if (row.cboTitle !== undefined) setValue(`${prefix}cboTitle`, row.cboTitle ?? '')
  for (const field of texts) field.value = ''
  if (row.cboTitle !== undefined) page().onChangeTitle(prefix, row.cboTitle ?? '', false)
  for (const field of texts) field.value = row[field.id.slice(prefix.length)] ?? field.value
  if (row.cboCountry) chooseCountry(byId<HTMLSelectElement>(`${prefix}cboCountryClient`)!, row.cboCountry)

  const { txtPOBox, txtCityPOBox, txtZipPOBox } = row
  const hasBoxZip = typeof txtZipPOBox === 'string'
  byId(`${prefix}cbPOBox`)!.checked = Boolean(txtPOBox || txtCityPOBox) || hasBoxZip
  page().onClickPOBox(prefix)
  if (!hasBoxZip) return
  setValue(`${prefix}txtZip`, txtZipPOBox)
  setValue(`${prefix}txtZipAside`, row.txtZip ?? '')
}
