/*
 * Builds the assessment report as up to four PDF sections: the report proper, the repair
 * calculation, the glass calculation and the photos. The function sections takes a print order,
 * refuses a case without a vehicle, and gathers the chapters from helpers that each read the same
 * order. Each enclosure helper returns an empty list when the job excludes it or the case has
 * nothing for it, and a last filter drops such sections. The exported template ties this to a key,
 * a category and a name in both languages.
 */
import type { Content } from 'pdfmake'
import { isBodyShop } from '../company.ts'
import type { DocumentTemplate, PrintOrder } from './template.ts'
import { calculationIn } from '../contracts/toCase.ts'
import { chapter, paragraph, signature } from '../pdf/blocks.ts'
import type { PdfSection } from '../pdf/document.ts'
import { calculationContent } from '../print/calculation.ts'
import { glassNote, separateGlassOf } from '../print/separateGlass.ts'
import { resultsIn, selectedContract } from '../results/amounts.ts'
import { addressField, claimFacts, placeAndDate } from './caseFacts.ts'
import { vehicleName } from '../vehicleCatalogue/vehicleName.ts'
import { photoToPrint, reportPhotosOf } from './casePhotos.ts'
import { damageOf, inspectionsOf, partiesOf, vehicleOf } from './findings.ts'
import { claimNotice, outdatedNotice } from './outdatedNotice.ts'
import { bidsOf, resultsOf, summaryOf } from './results.ts'
import { wordingOf } from './wording.ts'
import { joined } from '../joined.ts'

/**
 * Needs a selected contract with a result; otherwise the empty list makes the whole section
 * disappear. Notices come before the figures, so that a reader meets the reservations first.
 */
function calculationOf(order: PrintOrder): Content[] {
  const { world, record, job, language } = order
  const contract = selectedContract(world.store, record)
  if (job.exclude_calculation || !contract?.result) return []
  // Strictly true: a contract without a calculation, or a parameter that is not set, leaves the
  // part numbers out.
  const withPartNumbers = calculationIn(record, contract)?.additional_parameters.printETN === true
  // Not those of the contract: a lost vehicle is paid by its value, which nobody has to enter.
  const amounts = resultsIn(record, 'calculation')
  // Each amount is compared with its twin of the same name plus _zav. With claims_amount_gross at
  // 5000 and claims_amount_gross_zav at 4200 the remark is printed; if both pairs are equal, or
  // absent on both sides, it is not.
  const isOther = ['costs_repair_gross', 'claims_amount_gross'].some((name) => amounts[name] !== amounts[`${name}_zav`])
  const remark = wordingOf(order).say(
    'The report goes by amounts entered by hand, not by those of this calculation.',
    'Im Gutachten gelten von Hand erfasste Beträge, nicht die dieser Kalkulation.',
  )
  return [
    ...(isOther ? [paragraph(remark)] : []),
    ...outdatedNotice(record, contract, language),
    ...claimNotice(record, contract, language),
    ...calculationContent({ contract, costs: contract.result, language, withPartNumbers }, false),
  ]
}

/** The case's own figures are those of the whole repair. */
function glassOf({ world, record, job, language }: PrintOrder): Content[] {
  const contract = selectedContract(world.store, record)
  const calculation = contract && calculationIn(record, contract)
  // Stricter than calculationOf, since the glass costs are worked out from the calculation itself
  // and not only from the contract's result.
  if (job.exclude_calculation || !contract?.result || !calculation) return []
  const withPartNumbers = calculation.additional_parameters.printETN === true
  // Each separate glass calculation brings its own note and its own costs in place of
  // contract.result. If there is none, the list stays empty and the section is dropped.
  return separateGlassOf(contract, calculation).flatMap(({ costs }) => [
    glassNote(contract, language),
    ...calculationContent({ contract, costs, language, withPartNumbers }, false),
  ])
}

async function photosOf(order: PrintOrder): Promise<Content[]> {
  const { record, job } = order
  if (job.print_remove_pictures) return []
  // The number in the caption is the place in the report's photo order, counted from 1, not a
  // number stored with the photo.
  const photos = reportPhotosOf(record).map((photo, index) =>
    photoToPrint(
      order,
      photo,
      joined([`${wordingOf(order).say('Photo', 'Foto')} ${index + 1}`, photo.description], ': '),
    ),
  )
  // The photos load side by side, yet Promise.all keeps their order, so the captions still run 1,
  // 2, 3. One that rejects makes the whole print fail.
  const loaded = await Promise.all(photos)
  // Imported here so that a job without pictures never loads the module.
  const { photoPages } = await import('../pdf/photos.ts')
  return photoPages(loaded)
}

function closingOf(order: PrintOrder): Content {
  const { say, company } = wordingOf(order)
  // Whoever wants to be paid for the repair is no impartial assessor.
  const assurance = isBodyShop(order.world.store, order.record.client_id)
    ? say(
        'This report was made to the best of our knowledge.',
        'Dieses Gutachten wurde nach bestem Wissen und Gewissen erstellt.',
      )
    : say(
        'This report was made impartially and to the best of our knowledge.',
        'Dieses Gutachten wurde unparteiisch und nach bestem Wissen und Gewissen erstellt.',
      )
  // Uses the same place and date as the letter head, so the two cannot differ within one document.
  const signed = joined([placeAndDate(order), order.record.admin_data.assessor, company], '\n')
  return signature(assurance, signed)
}

/** What the case has nothing on is left out. */
async function sections(order: PrintOrder): Promise<PdfSection[]> {
  // One of name, plate or VIN is enough to go on. The error text is in the order's language
  // because it is meant for the user.
  const { record, document, language } = order
  const { say } = wordingOf(order)
  if (!vehicleName(record) && !record.vehicle_data.vehicle_plate_number && !record.vehicle_data.vehicle_vin)
    throw new Error(
      say(
        'The case has no vehicle yet. Enter it on the vehicle page.',
        'Der Fall hat noch kein Fahrzeug. Erfassen Sie es auf der Fahrzeugseite.',
      ),
    )
  const report = [
    addressField(order),
    claimFacts(order),
    ...chapter(say('Summary', 'Zusammenfassung'), summaryOf(order)),
    ...chapter(say('Parties', 'Beteiligte'), partiesOf(order)),
    ...chapter(say('Vehicle', 'Fahrzeug'), vehicleOf(order)),
    ...chapter(say('Inspection', 'Besichtigung'), inspectionsOf(order)),
    ...chapter(say('Damage', 'Schaden'), damageOf(order)),
    ...chapter(say('Result', 'Ergebnis'), resultsOf(order)),
    ...chapter(say('Bids for the damaged vehicle', 'Restwertgebote'), bidsOf(order)),
    // The assessor's name closes the report proper; calculation and photos are enclosures.
    closingOf(order),
  ]
  // The report proper holds at least the address field and the closing, so it survives the filter.
  // A job that excludes both calculation and pictures gets this section alone. Only its title
  // carries the copy mark.
  return [
    {
      title: assessmentReport.name[language] + (document.copy ? say(' (copy)', ' (Kopie)') : ''),
      content: report,
    },
    { title: say('Repair cost calculation', 'Reparaturkostenkalkulation'), content: calculationOf(order) },
    { title: say('Glass calculation', 'Glaskalkulation'), content: glassOf(order) },
    { title: say('Photos', 'Fotoanlage'), content: await photosOf(order) },
  ].filter(({ content }) => content.length > 0)
}

/**
 * The function sections reads the name from this constant; that works because it runs only when a
 * document is printed, after the module has loaded.
 */
export const assessmentReport: DocumentTemplate = {
  key: 'assessment-report',
  category: 'ASSESSMENT',
  name: { en: 'Assessment report', de: 'Schadengutachten' },
  isForSigning: true,
  sections,
}
