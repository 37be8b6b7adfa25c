/*
 * Turns one insurance record into the insurance chapter of the page. The row builders only read
 * the record and return rows of facts, each fact pairing a translated label with a value as
 * markup. renderInsuranceChapter puts these rows through factTable and writes the whole chapter
 * into the body of 'pnlInsurance' in one go. The party and the policy are written for every
 * record, the insurer's own address only when the record asks for it.
 */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { chapterBody, chapterTable } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { factTable, type Fact } from '../templates/factTable.ts'
import type { InsuranceRecord } from './records.ts'

type Text = string | null | undefined

/**
 * The name is just the end of a message key: 'phone' looks up 'vehicleRepair.lbl.phone', so a new
 * row needs a text under that prefix.
 */
const label = (name: string): Markup => markup`${message(`vehicleRepair.lbl.${name}`)}`
const fact = (name: string, value: Text, colspan?: number): Fact => [label(name), markup`${value}`, colspan]

/**
 * Missing and empty texts drop out before joining, so '8000' with a null city gives '8000' and no
 * dangling slash.
 */
const joined = (...texts: Text[]): string => texts.filter(Boolean).join(' / ')

/** A house number or a city alone says nothing. */
const withAddition = (first: Text, second: Text): string => (first ? `${first} ${second ?? ''}`.trim() : '')

function partyRows(record: InsuranceRecord): Fact[][] {
  // Only the exact text 'true' selects the company names. With a missing flag or any other text
  // the rows show first and last name.
  const [first, second] =
    record.isCompanyAdress === 'true'
      ? [fact('name1', record.cpkkNameKurz), fact('name2', record.cpkkNameLang)]
      : [fact('firstName', record.cpkkVorname), fact('lastName', record.cpkkName)]
  return [
    [fact('title', record.cpkkAnrede), fact('phone', record.cpkkTelPrivat)],
    [first, fact('email', record.cpkkEMail)],
    [second, fact('country', record.cpanAdrLkz)],
    [fact('streetNr', withAddition(record.cpanStrasse, record.cpanStrNr))],
    [fact('zipCity', withAddition(record.cpanPlzStr, record.cpanOrt))],
  ]
}

const policyRows = (record: InsuranceRecord): Fact[][] => [
  [fact('insurance', record.insuranceName), fact('insuranceType', record.insuranceType)],
  [fact('insuranceNumber', record.cavdVersschNr), fact('franchise', record.franchise)],
  [fact('lossNumber', record.cavdSchadenNr)],
]

const insurerRows = (record: InsuranceRecord): Fact[][] => [
  [fact('title', record.titlePrint), fact('kundennummer', record.clientNumber)],
  [fact('street', record.txtStreet), fact('zipOrt', joined(record.txtZip2, record.txtCity))],
  [fact('country', record.txtCountryClientForPrint), fact('zipPostfach', joined(record.txtZip1, record.txtPOBox))],
  [fact('phone', record.txtPhone), fact('phoneMobile', record.txtPhoneMobile)],
  [fact('phoneCompany', record.txtPhoneOffice), fact('email', record.email)],
  [fact('addressAddition', record.txtAddition1), fact('fax', record.txtFax)],
  [fact('addressAddition', record.txtAddition2)],
]

const insurerTitle = (): Markup =>
  chapterTable({ class: 'iceDatTbl', trs: [{ tds: [{ class: 'iceDatTblColHdr', html: label('manualInsurance') }] }] })

export function renderInsuranceChapter(record: InsuranceRecord): void {
  // An absent flag counts as no. The two insurer cells are written either way, and only their
  // content depends on this.
  const hasAddress = record.printManualInsuranceData === true
  setMarkup(
    chapterBody('pnlInsurance')!,
    markup`<table class="factColumns" role="presentation"><tbody>
      <tr><td id="insurChTable1">${factTable([[fact('dateLoss', record.cavdDatumScha, 3)]])}</td></tr>
      <tr><td><h3 id="title2">${record.cavdKzVersUm}</h3></td></tr>
      <tr>
        <td id="insurChTable2">${factTable(partyRows(record))}</td>
        <td id="insurChTable3">${factTable(policyRows(record))}</td>
      </tr>
    </tbody></table>
    <table class="factColumns" role="presentation"><tbody>
      <tr><td id="insurChTableTitle">${hasAddress && insurerTitle()}</td></tr>
      <tr><td id="insurChTable4">${hasAddress && factTable(insurerRows(record))}</td></tr>
    </tbody></table>`,
  )
}
