/** What is printed from the result page beside the plain calculation. */
import type { Content } from 'pdfmake'
import { isCompany } from '../../www/app/results/taxationFormula.ts'
import { blanketOf } from '../calculation/blanket.ts'
import { excessOf, withoutClaim } from '../calculation/calculate.ts'
import { isBlanketOlder } from '../calculation/enteredBlanket.ts'
import { evaluatedResultOf } from '../calculation/evaluation.ts'
import { cents, isSameOrRounded, sum } from '../calculation/money.ts'
import { deductionNames, formatted, localeFor, reportTexts } from '../calculation/reportTables.ts'
import { equipmentListOf } from '../calculation/result/equipment.ts'
import { writerFor } from '../calculation/result/writer.ts'
import { costsOfType, type ResultType } from '../calculation/resultTypes.ts'
import { companyIn } from '../company.ts'
import { isSameCompany } from '../companyNames.ts'
import { sayIn } from '../language.ts'
import { imageFileId, listImages } from '../offlineService/images.ts'
import type { ContractParty } from '../offlineService/contract.ts'
import { partyIn, partyOf } from '../offlineService/fromCase.ts'
import { addressLinesOf } from '../offlineService/partyAddress.ts'
import { caseOfContract, deductsTaxIn } from '../offlineService/toCase.ts'
import { contentOf } from '../handlers/media/pictures.ts'
import { facts, heading, paragraph, sums, table } from '../pdf/blocks.ts'
import type { Participant } from '../samples/caseRecord.ts'
import type { Company } from '../samples/companies.ts'
import { heightOf, roomOn } from '../pdf/document.ts'
import { photoPages, photoSheets } from '../pdf/photos.ts'
import { agreementSince } from './agreementSince.ts'
import { calculationContent } from './calculation.ts'
import { contractFacts } from './contractFacts.ts'
import { depreciationContent } from './depreciation.ts'
import { invoiceDayOf } from './invoiceDay.ts'
import { ownPaper } from './ownPaper.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'
import { glassNote } from './separateGlass.ts'
import {
  agreedCurrencyOf,
  claimNoticeIn,
  excessOfChosen,
  hasExcessOfGlass,
  noticesOfCalculation,
  otherAgreedCostIn,
  otherClaimIn,
  otherExcessIn,
  otherFlatPriceIn,
  repairNoticeIn,
  totalLossIn,
  withDueExcess,
} from './settledResults.ts'

function evaluation({ store, contract, language, result }: PrintJob): Content[] {
  const { spo, ...whole } = evaluatedResultOf(store, contract, language)
  const { evalWarnDesc } = (result?.type === 'spo' && spo) || whole
  return evalWarnDesc
    ? [heading(sayIn(language)('Vehicle valuation', 'Fahrzeugbewertung')), paragraph(evalWarnDesc)]
    : []
}

function equipment({ contract, language }: PrintJob): Content[] {
  const say = sayIn(language)
  const rows = equipmentListOf(writerFor(contract, language)).map(({ av, desc, type }) => [
    String(av),
    desc,
    type === 'S' ? say('Standard', 'Serie') : say('Optional', 'Sonderausstattung'),
  ])
  if (rows.length === 0) return []
  const columns = [
    { title: say('No.', 'Nr.') },
    { title: say('Description', 'Bezeichnung'), isWide: true },
    { title: say('Kind', 'Art') },
  ]
  return [heading(say('Equipment', 'Ausstattung')), table(columns, rows)]
}

const withoutPossibleWork = (job: PrintJob): PrintJob => ({ ...job, costs: { ...job.costs, possibleLines: [] } })

/** A calculation with the chapters that the user has chosen. */
function resultContent(job: PrintJob): Content[] {
  const { withEvaluation, withEquipment, withoutExtension } = job.choices ?? {}
  return [
    ...calculationContent(withoutExtension ? withoutPossibleWork(job) : job, false),
    ...depreciationContent(job),
    ...(withEvaluation ? evaluation(job) : []),
    ...(withEquipment ? equipment(job) : []),
  ]
}

/** Of the whole repair, for which the case has an amount of its own. */
export const wholeResultContent = (job: PrintJob): Content[] => [...noticesOfCalculation(job), ...resultContent(job)]

const glassContent = (job: PrintJob): Content[] => [glassNote(job.contract, job.language), ...resultContent(job)]

const ofType = (type: ResultType): Pick<PrintProduct, 'prints' | 'hasContent' | 'content'> => ({
  prints: type,
  hasContent: ({ contract }) => costsOfType(contract, type) !== null,
  content: wholeResultContent,
})

function blanketContent({ contract, costs, language }: PrintJob): Content[] {
  const say = sayIn(language)
  const { sparePartsCosts, labourCosts, lacquerCosts, totalNet, totalGross } = blanketOf(contract, costs)
  const row = (name: string, amount: number | null, isTotal = false) =>
    amount === null ? [] : [{ name, amount: formatted(amount, language, costs.currency), isTotal }]
  // Whoever also has the calculation reads another repair cost there.
  const note = say('They do not change the total of the calculation.', 'Sie ändern die Summe der Kalkulation nicht.')
  const older = say(
    'The calculation has changed since they were entered.',
    'Seit ihrer Eingabe hat sich die Kalkulation geändert.',
  )
  return [
    paragraph(
      `${reportTexts.currency[language]} ${costs.currency}. ${note}${isBlanketOlder(contract) ? ` ${older}` : ''}`,
    ),
    sums([
      ...row(say('Parts', 'Teile'), sparePartsCosts),
      ...row(say('Labour', 'Arbeit'), labourCosts),
      ...row(say('Painting', 'Lackierung'), lacquerCosts),
      ...row(reportTexts.net[language], totalNet, true),
      ...row(
        `${reportTexts.tax[language]} ${costs.vat.toLocaleString(localeFor(language, costs.currency))} %`,
        totalGross! - totalNet!,
      ),
      ...row(reportTexts.gross[language], totalGross, true),
    ]),
  ]
}

/** What the title and the facts leave of the first sheet, and a whole one. */
async function roomsForImages(job: PrintJob): Promise<[first: number, whole: number]> {
  const whole = await roomOn(await ownPaper(job))
  return [whole - (await heightOf([{ text: '.', style: 'title' }, contractFacts(job)])), whole]
}

async function imagesContent(job: PrintJob): Promise<Content[]> {
  const { store, contract, choices } = job
  const photos = listImages(store, contract.id).map(async ({ id, desc }) => ({
    bytes: (await contentOf(store, { id: imageFileId(id), type: 'image/jpeg' })).bytes,
    caption: desc,
  }))
  const { imagesPerSheet, imagesPerRow } = choices ?? {}
  const loaded = await Promise.all(photos)
  return imagesPerSheet
    ? photoSheets(loaded, imagesPerSheet, await roomsForImages(job))
    : photoPages(loaded, imagesPerRow)
}

export const otherResults = {
  CalculationResultGlassReportPP: {
    lnr: 31,
    title: { en: 'Glass calculation', de: 'Glaskalkulation' },
    acts: ['CalculationResultPrintAct'],
    ...ofType('glass'),
    content: glassContent,
  },
  CalculationResultCommonReportSPO: {
    lnr: 32,
    title: { en: 'Calculation with alternative parts', de: 'Kalkulation mit Alternativteilen' },
    acts: ['CalculationResultPrintAct', 'CalculationUnifiedPrintAct'],
    ...ofType('spo'),
  },
  BlanketCalculationReportPP: {
    lnr: 33,
    title: { en: 'Flat-rate calculation', de: 'Pauschalkalkulation' },
    acts: ['CalculationResultPrintAct', 'CalculationUnifiedPrintAct'],
    hasContent: ({ contract, costs }) => blanketOf(contract, costs).totalNet !== null,
    content: blanketContent,
  },
} satisfies Record<string, PrintProduct>

/** The older numbers look alike, and need their names. */
function bankOf({ txtBank, txtIban, txtBic, ...older }: Company['fields'], say: ReturnType<typeof sayIn>): string {
  const named = (name: string, value: string) => value && `${name} ${value}`
  const account = txtIban
    ? [named('IBAN', txtIban), named('BIC', txtBic)]
    : [
        named(say('account no.', 'Konto-Nr.'), older.txtAccountNumber),
        named(say('sort code', 'BLZ'), older.txtBankCodeNumber),
      ]
  return [txtBank, ...account].filter(Boolean).join('\n')
}

/** Insurer, lawyer and body shop do, and his own fleet manager: nobody but the owner deducts the tax that an employee is billed. */
function actsForOwner(customer: Participant, owner: ContractParty | undefined): boolean {
  const { type, name1, name2, name3 } = customer
  if (['VO', 'IN', 'LA', 'BS'].some((code) => type.includes(code))) return true
  if (!owner || !type.includes('FM')) return false
  return !isCompany(customer) || isSameCompany([name1, name2, name3].join(' '), owner.name)
}

/**
 * Who has ordered the repair owes it, such as the driver of a leased car, unless he acts for somebody else. Of the customer of an incoming
 * order often only the name is known.
 */
function customerOf({ store, contract }: PrintJob): ContractParty | undefined {
  const record = caseOfContract(store, contract)
  const customer = record && partyIn(record, 'CU')
  const { owner } = contract.parties
  const isOther = customer && !actsForOwner(customer, owner)
  return isOther && (customer.address?.city || !owner) ? partyOf(customer) : owner
}

/** The answer for the owner is not that of somebody else who has ordered the repair. */
function customerDeductsTax(job: PrintJob): boolean {
  const { owner } = job.contract.parties
  const customer = customerOf(job)
  return customer?.deductsTax ?? ((!owner || customer === owner) && deductsTaxIn(job.store, job.contract))
}

function invoiceFacts(job: PrintJob): Content {
  const { store, contract, language } = job
  const say = sayIn(language)
  const customer = customerOf(job)
  const company = companyIn(store, contract.clientId)?.fields
  const { txtNameLong, txtNameShort, txtStreet, txtStreetNumber, txtZip, txtCity } = company ?? {}
  const words = (...own: (string | undefined)[]) => own.filter(Boolean).join(' ')
  const address = [txtNameLong || txtNameShort, words(txtStreet, txtStreetNumber), words(txtZip, txtCity)]
  return facts([
    [say('Invoice from', 'Rechnungssteller'), address.filter(Boolean).join('\n')],
    [say('Tax number', 'Steuernummer'), company?.txtTaxNumber],
    [say('VAT number', 'USt-IdNr.'), company?.txtSalesTaxIdentificationNumber],
    [say('Bank account', 'Bankverbindung'), company && bankOf(company, say)],
    [say('Invoice to', 'Rechnungsempfänger'), customer && addressLinesOf(customer, contract, language).join('\n')],
    [say('Invoice number', 'Rechnungsnummer'), contract.order?.invoiceNumber],
    [say('Invoice date', 'Rechnungsdatum'), invoiceDayOf(job)],
    // Without it nobody deducts the tax. A vehicle is mostly invoiced when it is fetched; another day stands in a line of its own.
    [
      say('Date of the repair', 'Leistungsdatum'),
      say('As the invoice date, unless stated otherwise', 'Wie Rechnungsdatum, wenn nicht anders angegeben'),
    ],
  ])
}

type Left = [text: string, amount: number | undefined]

const agreements = {
  commitmentToPay: { en: 'The insurer has committed itself to pay', de: 'Die Versicherung hat eine Zahlung zugesagt' },
  flatRateGross: {
    en: 'The insurer pays an agreed flat rate with tax',
    de: 'Die Versicherung zahlt eine vereinbarte Pauschale mit MwSt.',
  },
  flatRateNet: {
    en: 'The insurer pays an agreed flat rate without tax',
    de: 'Die Versicherung zahlt eine vereinbarte Pauschale ohne MwSt.',
  },
}

/** What was agreed on with the insurer, unless it is just what he would pay. Of a flat rate, the amount on the customer's side is paid. */
function agreedWithInsurer(job: PrintJob, paid: number, deductsTax = false): Content[] {
  const { contract, costs, language } = job
  const { insurance } = contract
  const flatRates = ['flatRateGross', 'flatRateNet'] as const
  const names = ['commitmentToPay', ...(deductsTax ? flatRates.toReversed() : flatRates)] as const
  const name = names.find((own) => insurance[own] !== undefined)
  const amount = name && insurance[name]
  const whole = deductsTax && name === 'flatRateNet' ? costs.net : costs.gross
  if (!amount || amount === whole) return []
  // Of the whole repair cost, also a rounded one, whoever deducts the tax is paid the rest.
  const isPaid = amount === paid || (deductsTax && isSameOrRounded(amount, whole))
  if (name === 'commitmentToPay' && isPaid) return []
  const currency = agreedCurrencyOf(contract) ?? costs.currency
  // An excess that the invoice hides comes off a flat rate, too.
  const isBeforeExcess = name !== 'commitmentToPay' && excessOf(excessOfChosen(job), amount) > 0
  const note = isBeforeExcess ? ` (${sayIn(language)('before the excess', 'vor Selbstbeteiligung')})` : ''
  return [paragraph(`${agreements[name][language]}: ${formatted(amount, language, costs.currency)} ${currency}${note}`)]
}

/** What the insurer leaves to the customer is owed like the rest, and only stated. Whoever hides the excess states nothing of it. */
function insurersNote(job: PrintJob): Content[] {
  // What was agreed on and who insures stays in the contract, where nobody sees it any more.
  if (job.contract.insurance.isInsuredEvent === false) return []
  const due = withDueExcess(job)
  const { contract, language } = due
  const costs = due.result?.costs ?? due.costs
  const { insurance, parties } = contract
  const deductsTax = customerDeductsTax(job)
  const claim = otherClaimIn(job, due)
  const paid = (claim ?? costs.claim)[deductsTax ? 'net' : 'gross']
  const agreed = agreedWithInsurer({ ...due, costs }, paid, deductsTax)
  const agreedSince = agreed.length > 0 ? agreementSince(job, totalLossIn(job, true) !== undefined) : undefined
  const agreement = [...agreed, ...(agreedSince ? [paragraph(agreedSince)] : [])]
  if (costs.deductible ? !insurance.showsDeductibleInInvoice : !parties.insurer) return agreement
  const say = sayIn(language)
  const { deductions = [] } = costs
  const names = deductions.map(({ kind }) => deductionNames[kind][language]).join(', ')
  const deducted = sum(deductions.map(({ net, gross }) => (deductsTax ? net : gross)))
  const calculated: Left[] = [
    [
      say(
        'Of this the excess, which the insurer does not pay',
        'Davon Selbstbeteiligung, die die Versicherung nicht zahlt',
      ),
      // It is never more than what is left, which has no tax for whoever deducts it.
      deductsTax ? Math.min(costs.deductible, cents(costs.net - deducted)) : costs.deductible,
    ],
    [
      say(
        `Of this deductions that the insurer does not pay (${names})`,
        `Davon Abzüge, die die Versicherung nicht zahlt (${names})`,
      ),
      deducted,
    ],
    [
      say(
        'Of this the tax, which the insurer does not pay, since the customer deducts it as input tax',
        'Davon MwSt., die die Versicherung nicht zahlt, da der Kunde sie als Vorsteuer abzieht',
      ),
      deductsTax ? costs.tax : undefined,
    ],
  ]
  const left: Left[] | undefined = claim && [
    [
      say('Of this the insurer does not pay', 'Davon zahlt die Versicherung nicht'),
      Math.max(0, cents(costs.gross - (deductsTax ? claim.net : claim.gross))),
    ],
  ]
  const notes = (left ?? calculated).flatMap(([text, amount]) =>
    amount ? `${text}: ${formatted(amount, language, costs.currency)} ${costs.currency}` : [],
  )
  const told = [...(notes.length > 0 ? [paragraph(notes.join('\n'))] : []), ...agreement]
  const namesCommonExcess = !left && costs.deductible > 0 && !hasExcessOfGlass(due)
  return [
    ...(namesCommonExcess ? [...otherExcessIn(due), ...claimNoticeIn(due)] : []),
    // They speak of the invoice. After an agreed amount they would seem to come off that, and who reads one alone pays too much.
    // Without any text it would still begin another sheet after a full one.
    ...(told.length > 0 ? [{ stack: told, unbreakable: true }] : []),
  ]
}

export const invoiceAndImages = {
  CalculationInvoiceCommonReportPP: {
    lnr: 34,
    title: { en: 'Repair invoice', de: 'Reparaturrechnung' },
    acts: ['CalculationInvoicePrintAct'],
    follows: 'invoiceResult',
    hasContent: ({ costs }) => costs.lines.length > 0,
    content(job) {
      const costs = withoutClaim(job.costs)
      return [
        invoiceFacts(job),
        ...repairNoticeIn(job),
        ...otherAgreedCostIn(job),
        ...otherFlatPriceIn(job),
        ...calculationContent(withoutPossibleWork({ ...job, costs, withPartNumbers: true }), false),
        ...insurersNote(job),
      ]
    },
  },
  ImagesPP: {
    lnr: 35,
    title: { en: 'Images', de: 'Bilder' },
    acts: ['CalculationOtherPrintActs'],
    hasContent: ({ store, contract }) => listImages(store, contract.id).length > 0,
    content: imagesContent,
  },
} satisfies Record<string, PrintProduct>
