import { capitalize } from '../../../global/format.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { chapterBody, chapterCol } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import type { MessageFunction } from '../../templates/records.ts'
import { byId } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { AddressKey, AddressRecord } from '../records.ts'
import { toInput } from './rows.ts'

/** As markup, which a panel takes as it is; an encoded text it would have to clean, label by label. */
export const msg: MessageFunction = (key) => markup`${message(key)}`

const furtherKeys: AddressKey[] = [
  'driver',
  'garage',
  'expert',
  'opponent',
  'insured',
  'bodybuilder',
  'painter',
  'inspection',
  'opponentCH',
]

/** Of a company or a person, at a street or a post office box: what the panel shows. */
function nameAndTown(prefix: string): string {
  const shown = (...suffixes: string[]): string =>
    suffixes
      .flatMap((suffix) => byId(prefix + suffix) ?? [])
      .flatMap((field) => (field.closest('dd[hidden]') ? [] : field.value.trim() || []))
      .join(' ')
  const name = shown('txtName1', 'txtName2', 'txtFirstName', 'txtLastName')
  return [name, shown('txtCity', 'txtCityPOBox')].filter(Boolean).join(', ')
}

/** So that nobody need open a chapter to see who it is. */
function nameParty(id: string, prefix: string): void {
  const summary = createElement(markup`<span class="chapterSummary"></span>`)
  const follow = (): void => summary.replaceChildren(nameAndTown(prefix))
  byId(id)?.querySelector('.chapterToggle')?.append(' ', summary)
  chapterBody(id)?.addEventListener('change', follow)
  follow()
}

function renderAddressChapter(type: string, address: AddressRecord): void {
  const id = `pnl${type}`
  page().renderContactTemplate(address, msg, address.idPrefix, id, { showRegistrationNumber: false })
  nameParty(id, address.idPrefix)
}

/** The panel has such rows for the opponent only. They show in the countries that ask for the papers. */
function addPapers({ idPrefix, causerPassport, causerPts }: AddressRecord): void {
  const paper = (name: string, value: AddressRecord['causerPts']) =>
    toInput({
      msgKey: `vehicleRepair.lbl.${name.toLowerCase()}`,
      id: `${idPrefix}causer${name}`,
      value,
      maxlength: 20,
      classT: 'stdTxt virtualKeyboard',
      rowClassPrefix: `trOwner${name} `,
    })
  const rows = createElement(chapterCol({ rows: [paper('Passport', causerPassport), paper('Pts', causerPts)] }))
  for (const cell of rows.querySelectorAll<HTMLElement>('dt, dd')) cell.hidden = true
  byId(`pnl${idPrefix}ColRight`)?.firstElementChild?.append(...rows.children)
}

export function renderHolderChapter(): void {
  const { holder } = contractData()
  if (!holder) return
  renderAddressChapter('Holder', holder)
  addPapers(holder)
}

export function renderFurtherAddressChapters(): void {
  for (const key of furtherKeys) {
    const address = contractData()[key]
    // The insurance chapter has drawn the opponent.
    if (address && !byId(`pnl${address.idPrefix}ColLeft`)) renderAddressChapter(capitalize(key), address)
  }
}
