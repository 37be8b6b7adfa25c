/** Finds addresses for the panels of the contract page, in the address book that the app keeps. */
import type { AddressRow } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { ContractParty } from '../../contracts/contract.ts'
import { partyOf } from '../../contracts/fromCase.ts'
import { addressesOf } from '../../samples/addressBook.ts'
import type { Participant } from '../../samples/caseRecord.ts'
import { insurances } from '../../samples/companies.ts'
import { contractOf, type WebCall } from '../call.ts'
import { panelOf, roles } from './addresses.ts'

/** By parameter: the members of a row in which its text is looked for. */
const searched = {
  insuranceName: ['txtInsuranceName'],
  firstName: ['txtFirstName', 'txtName1'],
  // A company's whole name stands in its first line.
  lastName: ['txtLastName', 'txtName1', 'txtName2'],
  city: ['txtCity'],
  zip: ['txtZip'],
}

const addressBookOf = ({ store, conversation }: WebCall): ContractParty[] =>
  addressesOf(store, conversation.clientId).map(({ name1, name2, gender, address }) =>
    partyOf({ name1, name2, gender, address } as Partial<Participant>),
  )

/** Of one that the book lacks, name and country are known. */
const insurersIn = (book: ContractParty[]): ContractParty[] =>
  insurances.map(({ name, isoLkz }) => book.find((party) => party.name === name) ?? { name, country: isoLkz })

export function searchAddress(call: WebCall): AddressRow[] {
  const { parameters, language } = call
  const [contract, book] = [contractOf(call), addressBookOf(call)]
  const prefix = parameters.get('isInsurance') === 'true' ? 'insurance' : 'insurant'
  const rows = (prefix === 'insurance' ? insurersIn(book) : book).map((party): AddressRow => {
    const panel = panelOf({ ...contract, parties: { [roles[prefix]]: party } }, prefix, language)
    const { cboCountryClient: cboCountry, cbPOBox: _box, rbsPreTaxAuthorized: _tax, ...texts } = panel
    return Object.fromEntries(Object.entries({ ...texts, cboCountry }).filter(([, text]) => text))
  })
  return rows.filter((row) =>
    Object.entries(searched).every(([name, members]) => {
      const text = (parameters.get(name) ?? '').trim().toLowerCase()
      return members.some((member) => (row[member] ?? '').toLowerCase().includes(text))
    }),
  )
}
