/** What several documents say about a case. */
import { vehicleName } from '../vehicleCatalogue/vehicleName.ts'
import type { Content } from 'pdfmake'
import { addressOfOffice } from '../company.ts'
import type { PrintOrder } from './template.ts'
import { partyIn } from '../contracts/fromCase.ts'
import { facts } from '../pdf/blocks.ts'
import type { Participant } from '../samples/caseRecord.ts'
import { wordingOf, type AboutCase } from './wording.ts'
import { joined, textOf } from '../joined.ts'

/** A party that somebody has only begun to enter lacks most of its members. */
export const addressOf = ({ name1, name2, name3, address }: Partial<Participant> = {}): string =>
  joined(
    [name1, name2, name3, joined([address?.street, address?.number]), joined([address?.postalcode, address?.city])],
    '\n',
  )

/**
 * Looks up the office of the case, not that of the user who prints, so each document of a case
 * names the same sender.
 */
const officeOf = ({ world, record }: AboutCase) => addressOfOffice(world.store, record.client_id, record.office_id)

/**
 * The date is the one stored with the document, so printing it again later does not change it.
 */
export const placeAndDate = (order: PrintOrder): string =>
  joined([officeOf(order).city, wordingOf(order).day(order.document.document_date)], ', ')

/** Sender and recipient as on a letter, with the document's date. */
export function addressField(order: PrintOrder): Content {
  const office = officeOf(order)
  const { company, abroad } = wordingOf(order)
  // The country code is handed to abroad, which decides on the country line. Address and country
  // may both be missing in a party that is only half entered, hence the optional chaining.
  const recipient = joined([addressOf(order.participant), abroad(order.participant.address?.country?.code)], '\n')
  const sender = joined([company, office.street, joined([office.zip, office.city])], ' · ')
  // The left column stacks the small sender line above the recipient; the right one is only as
  // wide as its text, which leaves the rest to the address.
  return {
    margin: [0, 8, 0, 20],
    columnGap: 24,
    columns: [
      {
        stack: [
          { text: sender, style: 'label', marginBottom: 6 },
          { text: recipient, fontSize: 10.5, lineHeight: 1.2 },
        ],
      },
      { text: placeAndDate(order), width: 'auto' },
    ],
  }
}

/** By these an insurer finds the claim, also one that has no number yet. */
export function claimFacts(order: AboutCase): Content {
  // Asks only for what AboutCase holds, not for a full print order, so the condition report can
  // call it without a job or a recipient.
  const { record } = order
  const { say, day } = wordingOf(order)
  // The case may have no party under this key; the owner's names are then undefined and the rest
  // of the facts still print.
  const owner = partyIn(record, 'VO')
  return facts([
    [say('Claim number', 'Schadennummer'), record.admin_data.claim_number],
    [say('Policy number', 'Versicherungsschein-Nr.'), textOf(record.admin_data.policy_number)],
    [say('Date of loss', 'Schadentag'), day(record.admin_data.claim_date)],
    [say('Our reference', 'Unser Zeichen'), record.admin_data.case_no],
    [say('Number plate', 'Kennzeichen'), record.vehicle_data.vehicle_plate_number],
    [say('Vehicle', 'Fahrzeug'), vehicleName(record)],
    [say('Owner', 'Halter'), joined([owner?.name1, owner?.name2])],
    [
      say('Number plate of the third party', 'Kennzeichen des Unfallgegners'),
      textOf(record.vehicle_data.vehicle_plate_number_opponent),
    ],
  ])
}
