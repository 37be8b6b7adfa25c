/** How the contracts that a user opens on the web state the surcharge on parts. */
import type { SettingsChapter } from '../../../www/zod/mervalo/settings/records.ts'
import { withinLimits } from '../../costRates/limits.ts'
import { withRates } from '../../costRates/rates.ts'
import { sayIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import type { WebCall } from '../call.ts'
import { settingsOf, type UserSettings } from '../../offlineService/userSettings.ts'
import { boxIn } from './form.ts'

/**
 * The keys serve three ends at once: as names of the user's settings, as ids of the boxes and as
 * request fields. Each pair is English, then German.
 */
const labels = {
  chkShowSparePartSurcharge: ['Show the surcharge in the protocol only', 'Aufschlag nur im Protokoll ausweisen'],
  chkSparePartSurchargeSeparated: ['Show the surcharge separately', 'Aufschlag getrennt ausweisen'],
} as const

export function partsChapter(call: WebCall): SettingsChapter {
  const settings = settingsOf(call)
  const rows = (Object.keys(labels) as (keyof typeof labels)[]).map((id) => ({
    label: sayIn(call.language)(labels[id][0], labels[id][1]),
    input: [{ type: 'checkbox', id, name: id, checked: settings[id] }],
  }))
  return { id: 'user_partsPanel', body: { chapterCol: { rows } } }
}

/**
 * The two boxes exclude each other, and the protocol one wins: with both ticked the result is true
 * and false. A box that is not sent counts with its stored value, so ticking the separate one
 * alone has no effect while the protocol one is stored as ticked.
 */
export function partsChangesIn(call: WebCall): Partial<UserSettings> {
  const box = (name: keyof typeof labels): boolean => boxIn(call, name, settingsOf(call)[name])
  const isInProtocol = box('chkShowSparePartSurcharge')
  return {
    chkShowSparePartSurcharge: isInProtocol,
    chkSparePartSurchargeSeparated: !isInProtocol && box('chkSparePartSurchargeSeparated'),
  }
}

/** With neither box ticked the rate set decides. */
export function presetSurcharge(call: WebCall, contract: Contract): void {
  const { chkShowSparePartSurcharge: surchargeInProtocolOly, chkSparePartSurchargeSeparated: surchargeSeparated } =
    settingsOf(call)
  // Leaves the contract's factors untouched.
  if (!surchargeInProtocolOly && !surchargeSeparated) return
  // Once either box is ticked both flags are handed over, the false one too, so that the choice is
  // stated in full and not mixed with the rate set's.
  const rates = withRates(contract.costRateFactors, { SparePartFactor: { surchargeInProtocolOly, surchargeSeparated } })
  contract.costRateFactors = withinLimits(contract, rates)
}
