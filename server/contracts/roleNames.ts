/*
 * Pairs each role that a party of a contract can have with its English and German label.
 */
import type { PartyRole } from './contract.ts'
import type { WrittenLanguage } from '../language.ts'

/**
 * A role added to `PartyRole` fails type checking until it has a label here. `opponent` and
 * `opponentCH` read the same, so a label does not identify its role.
 */
export const roleNames: Record<PartyRole, Record<WrittenLanguage, string>> = {
  owner: { en: 'Owner', de: 'Halter' },
  driver: { en: 'Driver', de: 'Fahrer' },
  policyHolder: { en: 'Policyholder', de: 'Versicherungsnehmer' },
  insured: { en: 'Insured party', de: 'Versicherter' },
  opponent: { en: 'Third party', de: 'Unfallgegner' },
  opponentCH: { en: 'Third party', de: 'Unfallgegner' },
  insurer: { en: 'Insurer', de: 'Versicherung' },
  garage: { en: 'Repairer', de: 'Werkstatt' },
  bodybuilder: { en: 'Body builder', de: 'Karosseriebauer' },
  painter: { en: 'Painter', de: 'Lackierer' },
  expert: { en: 'Assessor', de: 'Sachverständiger' },
  inspection: { en: 'Place of inspection', de: 'Besichtigungsort' },
}
