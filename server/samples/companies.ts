/** What the administration knows of a company before anybody has changed it. */
import type { CompanyContact, CompanyFields, InsuranceRow } from '../../www/zod/mervalo/administration/records.ts'
import type { PrintLayout } from '../../www/zod/standIn/records.ts'
import { parties } from './parties.ts'
import { headOfficeOf } from './settings.ts'
import type { ServerClient } from './users.ts'

export interface Company {
  fields: CompanyFields
  contacts: CompanyContact[]
  /** Deleted ones whom contracts still name. */
  formerContacts?: CompanyContact[]
  lastContactId: number
  /** The insurances whose claims go to the GDV by default. */
  sendsToGdv: number[]
  /** Numbers of the print products that are ticked at first. Both are absent until the administration has changed them. */
  presetProducts?: number[]
  printLayouts?: PrintLayout[]
}

/** Street and house number have fields of their own. */
function addressFieldsOf(clientId: string) {
  const { street = '', zip = '', city = '' } = headOfficeOf(clientId)?.address ?? {}
  const [, txtStreet = street, txtStreetNumber = ''] = /^(.*) (\d\S*)$/.exec(street) ?? []
  return { txtStreet, txtStreetNumber, txtZip: zip, txtCity: city }
}

export const sampleCompany = ({ id, companyname, locale }: ServerClient): Company => ({
  fields: {
    txtNameShort: companyname,
    txtNameLong: `${companyname} GmbH`,
    ...addressFieldsOf(id),
    txtPhone: '+49 40 66969 700',
    txtFax: '',
    txtEmail: `info@${id}.example`,
    txtAccountNumber: '4711000815',
    txtBankCodeNumber: '20099900',
    txtBank: 'Elbufer Bank',
    txtIban: '',
    txtBic: '',
    txtSalesTaxIdentificationNumber: `${locale?.country ?? 'DE'}999999999`,
    txtTaxNumber: '22/999/99999',
  },
  contacts: [
    {
      id: 1,
      anrede: 'titleMrs',
      vorname: 'Merle',
      name: 'Tamm',
      telGesch: '+49 40 66969 701',
      EMail: `tamm@${id}.example`,
    },
  ],
  lastContactId: 1,
  sendsToGdv: [1],
})

export const insurances: Omit<InsuranceRow, 'kzGdv'>[] = [
  { lnr: 1, vuNr: '9101', name: parties.hafenstern.name, isoLkz: 'DE' },
  { lnr: 2, vuNr: '9214', name: parties.birkental.name, isoLkz: 'DE' },
  { lnr: 3, vuNr: '9350', name: parties.seeadler.name, isoLkz: 'DE' },
  { lnr: 4, vuNr: '9472', name: 'Gamskogel Versicherung', isoLkz: 'AT' },
  { lnr: 5, vuNr: '9588', name: 'Firnlicht Assekuranz', isoLkz: 'CH' },
  { lnr: 6, vuNr: '9623', name: 'Marschland Assekuranz', isoLkz: 'DE' },
  { lnr: 7, vuNr: '9741', name: 'Almendral Seguros', isoLkz: 'ES' },
  { lnr: 8, vuNr: '9866', name: 'Beryozka Strakhovanie', isoLkz: 'RU' },
  { lnr: 9, vuNr: '9902', name: 'Vallespina Assicurazioni', isoLkz: 'IT' },
  { lnr: 10, vuNr: '9935', name: 'Sosnowy Brzeg Ubezpieczenia', isoLkz: 'PL' },
  { lnr: 11, vuNr: '9968', name: 'Valea Lină Asigurări', isoLkz: 'RO' },
]
