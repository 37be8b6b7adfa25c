/*
 * Puts vehicle, owner, claim and contact person into one block of labelled facts in the language
 * of the paper. Most values come straight from the contract; the case adds whether the owner's
 * input tax is still an open question, and the contact is looked up through the store. Values that
 * are absent are handed to the block as undefined.
 */
import type { Content } from 'pdfmake'
import { isInputTaxOpen } from '../../www/app/results/taxationFormula.ts'
import { dayOf, useOf, writerFor } from '../calculation/result/writer.ts'
import { contactOf } from '../company.ts'
import { sayIn } from '../language.ts'
import { caseOfContract, deductsTaxIn } from '../contracts/toCase.ts'
import { facts, type Fact } from '../pdf/blocks.ts'
import type { PrintJob } from './printProduct.ts'

/** Whose vehicle it is and which claim, so that each product can be handed on by itself. */
export function contractFacts({ store, contract, language }: PrintJob): Content {
  const { vehicle, vin, vehicleDetails, parties, insurance, order } = contract
  const say = sayIn(language)
  // Passes a missing date on as it is, so dayOf only gets dates that exist.
  const day = (date: string | undefined) => date && dayOf(date)
  const { plate, firstRegistration } = vehicleDetails
  const contact = contactOf(store, contract)
  const record = caseOfContract(store, contract)
  // A contract without a case is never open, so its paper does not say "Not stated".
  const isOpen = record !== undefined && isInputTaxOpen(record)
  // What the case knows of a claim comes back whenever it is corrected there.
  const claimFacts: Fact[] = [
    [say('Insurer', 'Versicherung'), parties.insurer?.name],
    [say('Claim number', 'Schadennummer'), insurance.claimNumber],
    [say('Policy number', 'Versicherungsschein-Nr.'), insurance.policyNumber],
    [say('Date of loss', 'Schadentag'), day(insurance.dateOfLoss)],
    // The insurer pays somebody else then than the owner.
    [say('Declaration of assignment', 'Abtretungserklärung'), insurance.hasAssignment ? say('Yes', 'Ja') : undefined],
    [say('Number plate of the third party', 'Kennzeichen des Unfallgegners'), parties.opponent?.plate],
  ]
  // A deduction of tax that is known wins over an open question; if neither holds, the value is
  // undefined. The facts of the claim go only when the event is explicitly not insured, so an
  // undefined answer keeps them. A contact without a telephone number is printed without a
  // trailing comma.
  return facts([
    [say('Vehicle', 'Fahrzeug'), [vehicle.manufacturer, vehicle.mainType, vehicle.subType].join(' ').trim()],
    [say('Number plate', 'Kennzeichen'), plate],
    [say('VIN', 'FIN'), vin],
    [say('First registration', 'Erstzulassung'), day(firstRegistration)],
    [say('Mileage', 'Laufleistung'), useOf(writerFor(contract, language))],
    [say('Owner', 'Halter'), parties.owner?.name],
    [
      say('Owner deducts input tax', 'Halter ist vorsteuerabzugsberechtigt'),
      deductsTaxIn(store, contract) ? say('Yes', 'Ja') : isOpen ? say('Not stated', 'Nicht angegeben') : undefined,
    ],
    ...(insurance.isInsuredEvent === false ? [] : claimFacts),
    [say('Job number', 'Auftragsnummer'), order?.jobNumber],
    [
      say('Contact person', 'Ansprechpartner'),
      contact && [`${contact.vorname} ${contact.name}`.trim(), contact.telGesch].filter(Boolean).join(', '),
    ],
  ])
}
