/** What is printed from the result page beside the plain calculation. */
import type { Content } from 'pdfmake'
import { isCompany } from '../../www/app/results/taxationFormula.ts'
import { blanketOf } from '../calculation/blanket.ts'
import { withoutClaim } from '../calculation/calculate.ts'
import { isBlanketOlder } from '../calculation/enteredBlanket.ts'
import { evaluatedResultOf } from '../results/evaluation.ts'
import { cents, sum } from '../calculation/money.ts'
import { deductionNames, formatted, localeFor, reportTexts } from '../calculation/reportTables.ts'
import { equipmentListOf } from '../calculation/result/equipment.ts'
import { writerFor } from '../calculation/result/writer.ts'
import { costsOfType, type ResultType } from '../calculation/resultTypes.ts'
import { companyIn } from '../company.ts'
import { isSameCompany } from '../companyNames.ts'
import { sayIn } from '../language.ts'
import { imageFileId, listImages } from '../offlineService/images.ts'
import type { ContractParty } from '../contracts/contract.ts'
import { partyIn, partyOf } from '../contracts/fromCase.ts'
import { addressLinesOf } from '../contracts/partyAddress.ts'
import { caseOfContract, deductsTaxIn } from '../contracts/toCase.ts'
import { contentOf } from '../media/pictures.ts'
import { facts, heading, paragraph, sums, table } from '../pdf/blocks.ts'
import type { Participant } from '../samples/caseRecord.ts'
import type { Company } from '../samples/companies.ts'
import { heightOf, roomOn } from '../pdf/document.ts'
import { photoPages, photoSheets } from '../pdf/photos.ts'
import { agreedForDamage, agreedRows } from './agreedAmounts.ts'
import { calculationContent } from './calculation.ts'
import { contractFacts } from './contractFacts.ts'
import { depreciationContent } from './depreciation.ts'
import { invoiceDayOf } from './invoiceDay.ts'
import { noticesOfCalculation, noticesOfClaim, noticesOfRepair, otherFlatPriceIn } from './notices.ts'
import { ownPaper } from './ownPaper.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'
import { glassNote } from './separateGlass.ts'

/**
 * The text for the alternative result is taken where that one is printed and has an evaluation of
 * its own; otherwise that of the whole repair. Without a text there is no heading either.
 */
function evaluation({ store, contract, language, result }: PrintJob): Content[] {
  const { spo, ...whole } = evaluatedResultOf(store, contract, language)
  const { evalWarnDesc } = (result?.type === 'spo' && spo) || whole
  return evalWarnDesc
    ? [heading(sayIn(language)('Vehicle valuation', 'Fahrzeugbewertung')), paragraph(evalWarnDesc)]
    : []
}

function equipment({ contract, language }: PrintJob): Content[] {
  const say = sayIn(language)
  // Whatever is not marked S is listed as optional.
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

/**
 * Copies the job and its costs, so that the caller's own costs keep their possible lines.
 */
const withoutPossibleWork = (job: PrintJob): PrintJob => ({ ...job, costs: { ...job.costs, possibleLines: [] } })

/** A calculation with the chapters that the user has chosen. */
function resultContent(job: PrintJob): Content[] {
  // Without choices all three are undefined: possible work stays in, and the valuation and the
  // equipment are left out.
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

/**
 * The note on the glass stands in place of the notices that wholeResultContent begins with.
 */
const glassContent = (job: PrintJob): Content[] => [glassNote(job.contract, job.language), ...resultContent(job)]

/**
 * What products that print one type of result have in common. It is spread before a product's own
 * members, so that the glass can replace the content. Through `prints`, sectionsOf hands over the
 * costs of that type.
 */
const ofType = (type: ResultType): Pick<PrintProduct, 'prints' | 'hasContent' | 'content'> => ({
  prints: type,
  // Asks the contract and not the job's costs, which at this time can still be those of another
  // result.
  hasContent: ({ contract }) => costsOfType(contract, type) !== null,
  content: wholeResultContent,
})

function blanketContent({ contract, costs, language }: PrintJob): Content[] {
  const say = sayIn(language)
  const { sparePartsCosts, labourCosts, lacquerCosts, totalNet, totalGross } = blanketOf(contract, costs)
  // An amount of null gives no row, but 0 gives one: nobody has entered the first, while the
  // second is a statement.
  const row = (name: string, amount: number | null, isTotal = false) =>
    amount === null ? [] : [{ name, amount: formatted(amount, language, costs.currency), isTotal }]
  // Whoever also has the calculation reads another repair cost there.
  const note = say('They do not change the total of the calculation.', 'Sie ändern die Summe der Kalkulation nicht.')
  const older = say(
    'The calculation has changed since they were entered.',
    'Seit ihrer Eingabe hat sich die Kalkulation geändert.',
  )
  // The tax is the gross total less the net one, so that the three rows agree: 1000 net and 1190
  // gross give 190. The product is not offered while totalNet is null, so the subtraction has a
  // net amount to start from.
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
  // documentOf puts the title and the contract facts above the content of a section, so their
  // height is taken off the first sheet: of 700 with 120 for both, 580 are left. A dot is as high
  // as any title of one line. Whoever changes what documentOf puts there has to change it here
  // too.
  const whole = await roomOn(await ownPaper(job))
  return [whole - (await heightOf([{ text: '.', style: 'title' }, contractFacts(job)])), whole]
}

async function imagesContent(job: PrintJob): Promise<Content[]> {
  const { store, contract, choices } = job
  // The images are loaded side by side; Promise.all below returns them in the order of the list,
  // with their captions.
  const photos = listImages(store, contract.id).map(async ({ id, desc }) => ({
    bytes: (await contentOf(store, { id: imageFileId(id), type: 'image/jpeg' })).bytes,
    caption: desc,
  }))
  const { imagesPerSheet, imagesPerRow } = choices ?? {}
  const loaded = await Promise.all(photos)
  // The room is measured just for a number per sheet, since photoPages does not take it. A job
  // without choices goes to photoPages with undefined.
  return imagesPerSheet
    ? photoSheets(loaded, imagesPerSheet, await roomsForImages(job))
    : photoPages(loaded, imagesPerRow)
}

/**
 * `satisfies` checks the entries but keeps their keys known, which productOfResult needs to name
 * two of them.
 */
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
    // Looks at the same totals that blanketContent prints. The product neither prints nor follows
    // a result, so both get the costs of the job as given.
    hasContent: ({ contract, costs }) => blanketOf(contract, costs).totalNet !== null,
    content: blanketContent,
  },
} satisfies Record<string, PrintProduct>

/** The older numbers look alike, and need their names. */
function bankOf({ txtBank, txtIban, txtBic, ...older }: Company['fields'], say: ReturnType<typeof sayIn>): string {
  // An empty value is returned as it is, without its name, and filtered out below. Otherwise a
  // lone "BIC" would be printed.
  const named = (name: string, value: string) => value && `${name} ${value}`
  // With an IBAN the older numbers are left out, even if they are filled in.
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
  // One of these codes is enough, and the owner need not be known.
  if (['VO', 'IN', 'LA', 'BS'].some((code) => type.includes(code))) return true
  // Without a known owner there is nobody for whom a fleet manager could act, so he is billed
  // himself.
  if (!owner || !type.includes('FM')) return false
  // A person with this code acts for the owner. A company does so just under the owner's name; one
  // of another name is a customer in its own right.
  return !isCompany(customer) || isSameCompany([name1, name2, name3].join(' '), owner.name)
}

/**
 * Who has ordered the repair owes it, such as the driver of a leased car, unless he acts for somebody else. Of the customer of an incoming
 * order often only the name is known.
 */
function customerOf({ store, contract }: PrintJob): ContractParty | undefined {
  // Without a case or a customer in it, the owner is billed, and he can be undefined too.
  const record = caseOfContract(store, contract)
  const customer = record && partyIn(record, 'CU')
  const { owner } = contract.parties
  const isOther = customer && !actsForOwner(customer, owner)
  // Somebody else is billed if his city is known, or if there is no owner to bill instead. A
  // customer of whom there is just a name gives way to the owner.
  return isOther && (customer.address?.city || !owner) ? partyOf(customer) : owner
}

/** The answer for the owner is not that of somebody else who has ordered the repair. */
function customerDeductsTax(job: PrintJob): boolean {
  const { owner } = job.contract.parties
  const customer = customerOf(job)
  // The customer's own answer comes first, and a no counts as one. The answer of the case is asked
  // for if he is the owner or no owner is known. The comparison works by identity, since
  // customerOf returns the very owner of the contract. A driver without an answer of his own
  // therefore does not deduct the tax.
  return customer?.deductsTax ?? ((!owner || customer === owner) && deductsTaxIn(job.store, job.contract))
}

function invoiceFacts(job: PrintJob): Content {
  const { store, contract, language } = job
  const say = sayIn(language)
  const customer = customerOf(job)
  const company = companyIn(store, contract.clientId)?.fields
  const { txtNameLong, txtNameShort, txtStreet, txtStreetNumber, txtZip, txtCity } = company ?? {}
  const words = (...own: (string | undefined)[]) => own.filter(Boolean).join(' ')
  // The short name is used if the long one is empty. Empty parts and lines are dropped, so an
  // address without a street has no gap.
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

/** What the insurer leaves to the customer is owed like the rest, and only stated. */
function leftToCustomer(job: PrintJob): string[] {
  const { costs, language } = job
  const { deductions = [], deductible } = costs
  const deductsTax = customerDeductsTax(job)
  const say = sayIn(language)
  const names = deductions.map(({ kind }) => deductionNames[kind][language]).join(', ')
  // Whoever deducts the tax bears the deductions net, anybody else gross.
  const deducted = sum(deductions.map(({ net, gross }) => (deductsTax ? net : gross)))
  // For a customer who deducts the tax, with 1000 net, 800 deducted and an excess of 300, the
  // excess is stated as 200, and the tax gets a line too. For anybody else it is 300, and the line
  // for the tax has 0.
  const left: [text: string, amount: number][] = [
    [
      say(
        'Of this the excess, which the insurer does not pay',
        'Davon Selbstbeteiligung, die die Versicherung nicht zahlt',
      ),
      // It is never more than what is left, which has no tax for whoever deducts it.
      deductsTax ? Math.min(deductible, cents(costs.net - deducted)) : deductible,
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
      deductsTax ? costs.tax : 0,
    ],
  ]
  // An amount of 0 gives no line. So without deductions the sentence with empty brackets does not
  // appear.
  return left.flatMap(([text, amount]) =>
    amount ? `${text}: ${formatted(amount, language, costs.currency)} ${costs.currency}` : [],
  )
}

/** Whoever hides the excess states nothing of what is left to the customer. */
function insurersNote(asked: PrintJob): Content[] {
  // Only a clear no ends it here; an event that nobody has answered for goes on.
  const { insurance, parties } = asked.contract
  // What was agreed on and who insures stays in the contract, where nobody sees it any more.
  if (insurance.isInsuredEvent === false) return []
  // A job without a result has just the costs that it was given.
  const job = { ...asked, costs: asked.result?.costs ?? asked.costs }
  // With an excess, the setting for the invoice decides. With an excess of 0 there is nothing to
  // hide, and a known insurer is enough to state deductions and tax.
  const isStated = job.costs.deductible ? insurance.showsDeductibleInInvoice : parties.insurer
  const agreed = agreedRows(job, agreedForDamage).map(({ name, amount }) => `${name}: ${amount}`)
  // Agreed amounts are listed even if the rest is not stated.
  const notes = [...(isStated ? leftToCustomer(job) : []), ...agreed]
  return [
    ...(isStated ? noticesOfClaim(job) : []),
    // Without any text it would still begin another sheet after a full one.
    ...(notes.length > 0 ? [{ stack: [paragraph(notes.join('\n'))], unbreakable: true }] : []),
  ]
}

export const invoiceAndImages = {
  CalculationInvoiceCommonReportPP: {
    lnr: 34,
    title: { en: 'Repair invoice', de: 'Reparaturrechnung' },
    acts: ['CalculationInvoicePrintAct'],
    follows: 'invoiceResult',
    // Stricter than for the calculation: possible work alone makes no invoice.
    hasContent: ({ costs }) => costs.lines.length > 0,
    content(job) {
      // These costs go into the calculation alone. The note for the insurer gets the job as it
      // came, since it reads the excess and the deductions from its costs. Possible work is taken
      // out as well, and part numbers are printed whatever the job says.
      const costs = withoutClaim(job.costs)
      return [
        invoiceFacts(job),
        ...noticesOfRepair(job),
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
    // The same list that imagesContent loads, so the section is not offered without a picture.
    hasContent: ({ store, contract }) => listImages(store, contract.id).length > 0,
    content: imagesContent,
  },
} satisfies Record<string, PrintProduct>
