/** A contract's insurance as the print-and-send page shows it. */
import type { InsuranceRecord } from '../../../www/zod/mervalo/printAndSendPage/records.ts'
import type { Writer } from '../../calculation/result/writer.ts'
import type { ContractParty } from '../../contracts/contract.ts'
import { postAddressOf } from '../../contracts/partyAddress.ts'
import { coverText, dayText, deductibleText } from '../contactRecords.ts'
import { isInsuredEvent } from '../contractOpening/fields.ts'

/**
 * Intl.DisplayNames throws on a malformed region code, so only two capital letters are looked up:
 * 'DE' becomes 'Germany' in English. Other text is shown as it was typed, and a missing country
 * stays undefined.
 */
const countryName = ({ language }: Writer, { country }: ContractParty): string | undefined =>
  country && /^[A-Z]{2}$/.test(country) ? new Intl.DisplayNames(language, { type: 'region' }).of(country) : country

/**
 * The family name is what follows the first name within the full name: 'Jo Meier' with first name
 * 'Jo' gives 'Meier'. This relies on the name beginning with the first name. Without a first name
 * nothing is cut off, and the party is marked as a company.
 */
function partyRecord(writer: Writer, party: ContractParty): InsuranceRecord {
  const { say } = writer
  const { title, firstName = '', name } = party
  const titles: Record<string, string> = { titleMr: say('Mr', 'Herr'), titleMrs: say('Ms', 'Frau') }
  const personTitle = titles[title ?? '']
  const { street, houseNumber, postalCode, city } = postAddressOf(party, writer.language)
  return {
    // The app keeps a person's name in one piece, and so it is shown.
    isCompanyAdress: String(!personTitle || !firstName),
    cpkkNameKurz: name,
    cpkkNameLang: party.nameAddition,
    cpkkVorname: firstName,
    cpkkName: name.slice(firstName.length).trim(),
    cpkkAnrede: party.printTitle || personTitle,
    cpkkTelPrivat: party.phone,
    cpkkEMail: party.email,
    cpanAdrLkz: countryName(writer, party),
    cpanStrasse: street,
    cpanStrNr: houseNumber,
    cpanPlzStr: postalCode,
    cpanOrt: city,
  }
}

/**
 * The postal code goes into txtZip1 with a PO box and into txtZip2 without one, never into both.
 * The city comes from postAddressOf, so that it belongs to the same address as that postal code.
 */
const insurerAddress = (writer: Writer, insurer: ContractParty): InsuranceRecord => ({
  printManualInsuranceData: Boolean(insurer.street || insurer.poBox || insurer.city),
  titlePrint: insurer.printTitle,
  clientNumber: insurer.clientNumber,
  txtCountryClientForPrint: countryName(writer, insurer),
  ...(insurer.hasPoBox
    ? { txtZip1: insurer.poBoxPostalCode ?? insurer.postalCode, txtPOBox: insurer.poBox }
    : { txtZip2: insurer.postalCode }),
  txtCity: postAddressOf(insurer, writer.language).city,
  txtStreet: [insurer.street, insurer.houseNumber].filter(Boolean).join(' '),
  txtPhone: insurer.phone,
  txtPhoneMobile: insurer.mobile,
  txtPhoneOffice: insurer.officePhone,
  email: insurer.email,
  txtAddition1: insurer.addressLine1,
  txtAddition2: insurer.addressLine2,
  txtFax: insurer.fax,
})

/** Under liability cover the insured party is the opponent; else the policy holder, or the owner. */
export function insuranceRecordOf(writer: Writer): InsuranceRecord | undefined {
  const { contract, say } = writer
  if (!isInsuredEvent(contract)) return undefined
  const { insurer, opponent, policyHolder, insured, owner } = contract.parties
  const { coverType = '', dateOfLoss, policyNumber, claimNumber } = contract.insurance
  // A cover type that is set decides alone: with '2' a named opponent is ignored. Only an empty
  // cover type lets the opponent's name speak for liability.
  const isOpponent = coverType === '0' || (!coverType && Boolean(opponent?.name))
  // Under liability a missing opponent is not replaced by the policyholder; the record then simply
  // lacks the party's fields.
  const party = isOpponent ? opponent : (policyHolder ?? insured ?? owner)
  return {
    cavdDatumScha: dayText(dateOfLoss),
    cavdKzVersUm: isOpponent ? say('Third party', 'Unfallgegner') : say('Policyholder', 'Versicherungsnehmer'),
    ...(party && partyRecord(writer, party)),
    insuranceName: insurer?.name,
    insuranceType: coverText(writer),
    cavdVersschNr: policyNumber,
    cavdSchadenNr: claimNumber,
    franchise: deductibleText(writer),
    ...(insurer && insurerAddress(writer, insurer)),
  }
}
