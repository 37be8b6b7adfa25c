/** The chapters above the result: what is to be said about it, and whose contract it is. */
import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { nameOf } from '../../calculation/catalogue.ts'
import { inputTypes } from '../../inputTypes.ts'
import { invalidLinesOf } from '../../calculation/invalidProcesses.ts'
import { cents } from '../../calculation/money.ts'
import { warningsAbout } from '../../calculation/result/warnings.ts'
import { contactOf } from '../../company.ts'
import type { PartyRole } from '../../contracts/contract.ts'
import { damageTypes } from '../../samples/dataCountries.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contactOutputOf, coverText, dayText, deductibleText } from '../contactRecords.ts'
import { isInsuredEvent } from '../contractOpening/fields.ts'
import { toldBesideResult } from '../resultPage/besideResult.ts'
import type { ResultView } from './view.ts'
import { textIn, filled } from '../../language.ts'

/**
 * Picks one thing to say, in order of weight: warnings and lacking parts first, then the saving by
 * alternative parts. It returns undefined when there is nothing to tell.
 */
export function informationOf(view: ResultView): ChapterRecords['information'] {
  const { costs, results, language, money, say } = view
  // A double request draws this chapter only when its record is there.
  if (view.isRecalcRequired || results.length === 0) return {}
  const details = invalidLinesOf(costs, view.contract).map(
    ({ position, name }) => `${position.processNumber} ${textIn(language, name)}`,
  )
  const message = say(
    'The total lacks the price or the time of these parts:',
    'In der Summe fehlt der Preis oder die Zeit dieser Teile:',
  )
  const warnings = [...warningsAbout(costs, view).map((own) => own.message), ...toldBesideResult(view.call)]
  // If lacking parts are the only concern, their message is the headline and each part has a line
  // of its own.
  if (details.length > 0 && warnings.length === 0) return { protocolWarnings: { message, details } }
  // The page has one message and lines below it.
  const lacking = details.length > 0 ? [`${message} ${details.join(', ')}`] : []
  // Beside other warnings the lacking parts shrink to one line at the end, and the first warning
  // becomes the headline. With two warnings and a lacking part, the second warning and that line
  // are the details.
  const [first, ...others] = [...warnings, ...lacking]
  if (first) return { protocolWarnings: { message: first, details: others } }
  if (view.calcType !== 10) return undefined
  // The first result is the standard that the shown one is measured against. It exists, because an
  // empty list has returned above. A standard of 1000 net and shown costs of 850 net give a saving
  // of 150.
  const standard = results[0]!.costs.net
  const [before, saved] = [standard, cents(standard - costs.net)].map((net) => `${money(net)} ${costs.currency}`)
  const text = say(
    'The standard result is {0} net. The alternative parts save {1}.',
    'Das Standardergebnis beträgt {0} netto. Die Alternativteile sparen {1}.',
  )
  return { optComparisionMessage: filled(text, before!, saved!) }
}

export function contractRecordOf({ contract, call }: ResultView): ChapterRecords['contract'] {
  const contact = contactOf(call.store, contract)
  // The contract's own id stands in only when the job number is null or undefined. An empty job
  // number is shown as it is.
  return {
    isSwitzerlandProcess: profileOf(contract).country.iso === 'CH',
    cafiOrdNr: contract.order?.jobNumber ?? contract.id,
    cafiName: contract.name,
    cafiRechNr: contract.order?.invoiceNumber,
    cafiZpErst: dayText(contract.created),
    cpkkName: contact?.name,
    cpkkVorname: contact?.vorname,
  }
}

/** Of a third party only the plate may be known. */
export function addressOf(view: ResultView, role: PartyRole) {
  // An address whose members are all empty counts as none, so callers need to test only for
  // undefined.
  const party = view.contract.parties[role]
  const address = party && contactOutputOf(party, view)
  return address && Object.values(address).some(Boolean) ? address : undefined
}

/**
 * A party without a usable address gets no chapter, even if the party itself is in the contract.
 */
export function partyRecordOf(view: ResultView, role: PartyRole): ChapterRecords['driver'] {
  const contactAddress = addressOf(view, role)
  return contactAddress && { contactAddress }
}

export function insuranceOf(view: ResultView): ChapterRecords['insurance'] {
  const { contract, say } = view
  // The whole chapter depends on the event being insured, whatever is entered in the insurance
  // fields.
  if (!isInsuredEvent(contract)) return undefined
  const { claimNumber, policyNumber, dateOfLoss, damageType, hasAssignment } = contract.insurance
  const [address, opponent] = [addressOf(view, 'insurer'), addressOf(view, 'opponent')]
  // The damage types are kept in groups, so they are flattened before the search. Each entry has
  // its key first and then the two texts that say chooses from. A key that is not found leaves the
  // damage type empty.
  const damage = Object.values(damageTypes)
    .flat()
    .find(([key]) => key === damageType)
  // An unset value would read as No here, so the record below shows this text only if
  // hasAssignment is defined.
  const assignment = hasAssignment ? say('Yes', 'Ja') : say('No', 'Nein')
  return {
    insuranceName: contract.parties.insurer?.name,
    cavdDatumScha: dayText(dateOfLoss),
    cavdVersschNr: policyNumber,
    cavdSchadenNr: claimNumber,
    damageType: damage && say(damage[1], damage[2]),
    insuranceType: coverText(view),
    franchise: deductibleText(view),
    transferDeclaration: hasAssignment === undefined ? undefined : assignment,
    hasAddressDataOpponent: opponent !== undefined,
    opponent: opponent && { ...opponent, cavdKzVersUm: say('Third party', 'Unfallgegner') },
    printManualInsuranceData: address !== undefined,
    address,
  }
}

export function commentOf({ contract, language }: ResultView): ChapterRecords['comment'] {
  const { orderComment, comments } = contract
  // Comments are stored by process number. Object.entries gives that number as text, so it is
  // turned back into a number to look up the name, while the row keeps the text. Emptied comments
  // are skipped.
  const processComments = Object.entries(comments)
    .filter(([, comment]) => comment)
    .map(([dvn, comment]) => {
      const dvnText = textIn(language, nameOf({ type: inputTypes.GRAPHICAL, processNumber: Number(dvn) }))
      return { dvn, dvnText, comment }
    })
  // Either an order comment or one comment on a process is enough for the chapter.
  return orderComment || processComments.length > 0 ? { orderComment, processComments } : undefined
}

/**
 * Results with the ids 1 and 3 give hasCalcType_1 and hasCalcType_3. With a single result there is
 * nothing to choose from, so the record is left out.
 */
export const calcTypesOf = ({ results }: ResultView): ChapterRecords['calcType'] =>
  results.length > 1 ? Object.fromEntries(results.map(({ id }) => [`hasCalcType_${id}`, true])) : undefined
