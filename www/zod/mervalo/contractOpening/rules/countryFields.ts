/** The rows and chapters that only some countries have. */
import { capitalize } from '../../../global/format.ts'
import { all, byId, setValue, show } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { CountryFlag } from '../records.ts'
import { addressCountryOf } from './addressPanels.ts'
import { nameOpponent } from './coverType.ts'

/** While the page opens no name is taken out: what the server has sent is shown, and so it must be saved. */
function contactsIn(addressCountry: string, isChange: boolean): string[] {
  const { contacts, allContacts, productVariant } = contractData()
  if (addressCountry === 'CH') return [...new Set([...contacts, ...allContacts])]
  const kept = isChange ? contacts.filter((name) => !allContacts.includes(name)) : contacts
  return [...new Set([...kept, ...(productVariant === 'quintaro' ? ['driver', 'garage'] : [])])]
}

/** That of the data country, as it was before a change. */
let followed = ''

/** The countries of those who lived abroad at an earlier change, by prefix: the data country may have come to theirs since. */
const abroad = new Map<string, string>()

/** Somebody who lives abroad still does so with another data country. */
function isAbroad(prefix: string, country: string): boolean {
  const hasAddress = ['txtStreet1', 'txtZip', 'txtCity'].some((suffix) => byId(prefix + suffix)?.value)
  if (!hasAddress || (country === followed && country !== abroad.get(prefix))) return false
  abroad.set(prefix, country)
  return true
}

export const countryFields = {
  /** Both cells of the rows in which the found fields or labels stand. */
  toggleRow(selector: string, isShown: boolean): void {
    for (const element of all(selector)) {
      const cell = element.closest('dt, dd')
      const other = cell?.matches('dt') ? cell.nextElementSibling : cell?.previousElementSibling
      for (const one of [cell, other]) one?.toggleAttribute('hidden', !isShown)
    }
  },

  /** The style sheet hides the keyboard's button with its field, also one that is added later. */
  toggleInputWithKeyboard: show,

  toggleCountryDependantFields(country: string): void {
    const has = (flag: CountryFlag): boolean => page().isCountryDependantFieldEnabled(flag, country)
    page().toggleRow('#rbsTransferDeclarationExisting1', has('showDeclarationOfAssignment'))
    page().toggleRow('#cboInsurance', has('showInsurance'))
    page().toggleInputWithKeyboard('#txtCheckSum', has('showCheckSum'))
    page().toggleRow('.insuranceCost', has('showInsuranceCosts'))
    page().toggleRow('.insuranceTitle', !has('hideInsuranceTitles'))
    show('#pnlInsuranceInsurant', country === 'DE')
    if (country === 'DE') nameOpponent('opponent')
  },

  toggleSwissFields(country: string): void {
    page().toggleRow('.swissField', country === 'CH')
    page().toggleRow('#gInspectionDate', country !== 'CH')
  },

  toggleAddressChapters(country: string): void {
    const { allContacts, contacts } = contractData()
    for (const name of allContacts) show(`#pnl${capitalize(name)}`, country === 'CH' || contacts.includes(name))
    page().renderNavigationMenu(country)
  },

  showHideInsuranceAddressPanel: (country: string): void => show('#pnlInsuranceAddress', country === 'CH'),

  setupCommitmentToPayCountry(country: string): void {
    show('#lblCommitmentToPayES', country === 'ES')
    show('#lblCommitmentToPay', country !== 'ES')
  },

  /** Poland's general inspection is due on a day, all others in a month. */
  onChangeOwnerCountry(): void {
    const isPolish = byId('ownercboCountryClient')?.value === 'PL'
    const { classList } = byId('gInspectionDate')!
    classList.toggle('datePickerFutureFull', isPolish)
    classList.toggle('datePickerFuture', !isPolish)
    page().initDatePicker()
  },

  /** Without `isChange` an address keeps the country that it has. */
  setOtherCountryComboBoxes(isChange = false): void {
    const data = contractData()
    const dataCountry = page().getSelectedCountry()
    if (!dataCountry) return
    const country = addressCountryOf(dataCountry)
    if (!isChange) abroad.clear()
    page().showDeductibleCurrency(country)
    data.contacts = contactsIn(country, isChange)
    setValue('fiContacts', data.contacts.join())
    for (const prefix of new Set(['owner', 'opponent', 'insurant', 'insurance', ...data.contacts])) {
      const select = byId(`${prefix}cboCountryClient`)
      if (!select) continue
      if (!select.value || (isChange && !isAbroad(prefix, select.value))) setValue(select.id, country)
      page().onChangeAddressCountry(prefix, select.value)
    }
    followed = country
  },
}
