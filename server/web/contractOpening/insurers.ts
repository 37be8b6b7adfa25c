import type { InsurerOption } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { Language } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import type { Contract } from '../../offlineService/contract.ts'
import { partyOf } from '../../offlineService/fromCase.ts'
import { insurances } from '../../samples/companies.ts'
import { participantOf, parties, type PartyName } from '../../samples/parties.ts'
import { UnreadableEntry } from './kinds.ts'

/** Stands for an insurer that the contract names and the list lacks. */
const unlisted = 'own'

/** A contract keeps its insurer as a party, which the app changes too; so it is found in the list by its name. */
export function insurerIdOf({ parties: { insurer } }: Contract): string {
  const listed = insurances.find(({ name }) => name === insurer?.name)
  if (listed) return String(listed.lnr)
  return insurer?.name ? unlisted : ''
}

/** Those of a country after the empty entry, and the contract's own when a contract is given. */
export function insurerOptions(iso: string, language: Language, contract?: Contract): InsurerOption[] {
  const chosen = contract && insurerIdOf(contract)
  const options = insurances
    .filter(({ isoLkz, lnr }) => isoLkz === iso || String(lnr) === chosen)
    .map(({ lnr, name }) => ({ name, value: String(lnr) }))
  if (chosen === unlisted) options.push({ name: contract!.parties.insurer!.name, value: unlisted })
  const empty = { name: sayIn(language)('Please select', 'Bitte auswählen'), value: '' }
  return [empty, ...options].map((option) => ({ ...option, selected: option.value === chosen }))
}

export function chooseInsurer(contract: Contract, id: string): void {
  if (id === unlisted) return
  const listed = insurances.find(({ lnr }) => String(lnr) === id)
  if (id && !listed) throw new UnreadableEntry(id)
  const known = (Object.keys(parties) as PartyName[]).find((name) => parties[name].name === listed?.name)
  if (!listed) delete contract.parties.insurer
  else if (known) contract.parties.insurer = partyOf(participantOf('', '', known, []))
  else contract.parties.insurer = { name: listed.name, country: listed.isoLkz }
}
