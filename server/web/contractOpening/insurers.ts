/*
 * Offers the insurers for a contract, applies the chosen one and looks up policy numbers. One id
 * runs through it all: the number of a listed insurer as text, an empty text for none, or the
 * fixed word for an insurer that only the contract names. insurerIdOf reads that id from the
 * contract and chooseInsurer writes it back. insurerOptions runs the same choice on a copy for
 * each entry, so the page has the address texts of an insurer before it is chosen.
 */
import type { AddressRow, InsurerOption, PolicyAnswer } from '../../../www/zod/mervalo/contractOpening/records.ts'
import { Refusal, type Language } from '../../handler.ts'
import { entryOf } from '../../joinTables.ts'
import { sayIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { partyOf } from '../../contracts/fromCase.ts'
import { unreachableInsurers } from '../../samples/claims.ts'
import { insurances } from '../../samples/companies.ts'
import { participantOf, parties, type PartyName } from '../../samples/parties.ts'
import { inactiveInsurers, policies } from '../../samples/policies.ts'
import { profileOf } from '../../samples/profiles.ts'
import type { WebCall } from '../call.ts'
import { panelOf } from './addresses.ts'
import { UnreadableEntry } from './kinds.ts'

/** Stands for an insurer that the contract names and the list lacks. */
const unlisted = 'own'

/** A contract keeps its insurer as a party, which the app changes too; so it is found in the list by its name. */
export function insurerIdOf({ parties: { insurer } }: Contract): string {
  const listed = insurances.find(({ name }) => name === insurer?.name)
  if (listed) return String(listed.lnr)
  // A party with an empty name counts as no insurer, so the empty entry is selected for it.
  return insurer?.name ? unlisted : ''
}

function optionOf({ lnr, name, isoLkz }: (typeof insurances)[number]): InsurerOption {
  const isActive = !inactiveInsurers.includes(lnr)
  const classes = [isActive ? 'insurance' : 'insuranceInactive', ...(lnr in policies ? [] : ['notHaveGdv'])]
  // Being unreachable goes before everything else, also before being inactive. An active German
  // insurer gets J, and one that is inactive or foreign gets no mark at all.
  const kzversag = unreachableInsurers.includes(lnr) ? 'N' : isActive && isoLkz === 'DE' ? 'J' : undefined
  return { name, value: String(lnr), kzversag, class: classes.join(' ') }
}

/** The texts of the insurer's panel once this one is chosen. */
function addressAfter(id: string, contract: Contract, language: Language): AddressRow {
  // Copying these two levels is enough, as chooseInsurer replaces or deletes the insurer and never
  // changes the party itself.
  const changed = { ...contract, parties: { ...contract.parties } }
  // Choosing the present insurer again would replace what the contract has stored for it by the
  // data of the list.
  if (id !== insurerIdOf(contract)) chooseInsurer(changed, id)
  return Object.fromEntries(Object.entries(panelOf(changed, 'insurance', language)).filter(([, text]) => text))
}

/** Those of the contract's country after the empty entry, and the contract's own. */
export function insurerOptions(contract: Contract, language: Language): InsurerOption[] {
  const [chosen, { iso }] = [insurerIdOf(contract), profileOf(contract).country]
  // The chosen insurer stays in the list even if it belongs to another country, or nothing would
  // be selected.
  const options = insurances.filter(({ isoLkz, lnr }) => isoLkz === iso || String(lnr) === chosen).map(optionOf)
  if (chosen === unlisted) options.push({ name: contract.parties.insurer!.name, value: unlisted, class: 'notHaveGdv' })
  const empty = { name: sayIn(language)('Please select', 'Bitte auswählen'), value: '' }
  return [empty, ...options].map((option) => ({
    ...option,
    selected: option.value === chosen,
    address: addressAfter(option.value, contract, language),
  }))
}

export function chooseInsurer(contract: Contract, id: string): void {
  if (id === unlisted) return
  const listed = insurances.find(({ lnr }) => String(lnr) === id)
  if (id && !listed) throw new UnreadableEntry(id)
  const known = (Object.keys(parties) as PartyName[]).find((name) => parties[name].name === listed?.name)
  // This check has to come first: an empty id finds no listed insurer and means that the contract
  // shall have none.
  if (!listed) delete contract.parties.insurer
  else if (known) contract.parties.insurer = partyOf(participantOf('', '', known, []))
  else contract.parties.insurer = { name: listed.name, country: listed.isoLkz }
}

/**
 * "hh kw108" and "HH-KW 108" both become "HHKW108".
 */
const signsOf = (plate: string): string => plate.toUpperCase().replaceAll(/[\s-]/g, '')

export function respInsuranceRequest({ parameters, language }: WebCall): PolicyAnswer {
  const asked = signsOf(parameters.get('registrationNumber') ?? '')
  const known = Object.entries(entryOf(policies, parameters.get('insurance') ?? '') ?? {})
  const policyNumber = known.find(([plate]) => signsOf(plate) === asked)?.[1]
  if (policyNumber) return { policyNumber }
  throw new Refusal(
    404,
    sayIn(language)(
      'The insurer knows no policy for this registration number',
      'Die Versicherung kennt zu diesem Kennzeichen keinen Vertrag',
    ),
  )
}
