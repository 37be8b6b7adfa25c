/** What the fields of a position ask about its part. */
import type { RepairPosition } from '../../../../www/zod/zaziduvarureriv/model/records.ts'
import type {
  ReplacementCosts,
  WorkInformation,
} from '../../../../www/zod/zaziduvarureriv/presenter/positionDetails/commonPosDetails/lookUps.ts'
import type { GoodwillInfo } from '../../../../www/zod/zaziduvarureriv/presenter/positionDetails/opelGoodwillPosDetails.ts'
import { comparisonOf } from '../../../calculation/comparison.ts'
import { listedUnits } from '../../../calculation/listedTimes.ts'
import { sum } from '../../../calculation/money.ts'
import { linesOf } from '../../../calculation/pricing.ts'
import { goodwillRates, rulesetFor } from '../../../costRates/goodwillRates.ts'
import type { Contract } from '../../../contracts/contract.ts'
import { goodwillActions, paintNames } from '../../../sampleCar/goodwill.ts'
import { carWork } from '../../../sampleCar/sampleCar.ts'
import { profileOf } from '../../../samples/profiles.ts'
import { contractOf, jsonIn, type Component } from '../../call.ts'
import { refusal } from '../../../refusals.ts'
import { changeSettings, settingsOf } from '../../../offlineService/userSettings.ts'
import { textIn } from '../../../language.ts'

/**
 * Prices the position with linesOf and adds up its parts and its labour separately. Other amounts
 * on the lines don't enter the comparison. costCompareMulti uses it as well, so a change here
 * shows in both.
 */
export function replacementCostsOf(contract: Contract, position: RepairPosition): ReplacementCosts {
  const lines = linesOf(position, contract)
  return { parts: sum(lines.map(({ parts }) => parts)), work: sum(lines.map(({ labor }) => labor)) }
}

export const detailPanelActions: Component = {
  costComparePrePress(call) {
    const contract = contractOf(call)
    // Either position may be missing, and the comparison then uses the other. With neither there
    // is nothing to compare, and the call is refused.
    const [work, lacquer] = ['prepressWorkPos', 'prepressLacquerPos'].map((name) => jsonIn<RepairPosition>(call, name))
    const positions = [work, lacquer].filter((position) => !!position)
    if (positions.length === 0) throw refusal('unreadable', call.language)
    // Without a work position the first spread adds nothing. Fields of the comparison win over
    // replacement costs of the same name.
    return { ...(work && replacementCostsOf(contract, work)), ...comparisonOf(contract, positions) }
  },

  saveDefaultHailPressMethod(call) {
    const [method, country] = [call.parameters.get('method') ?? '', call.parameters.get('variant')]
    // Allows a whole number of up to three digits with an optional minus: -1 passes, 1.5 and 1000
    // don't. The country must be that of the open contract, which also rules out a missing one.
    if (!/^-?\d{1,3}$/.test(method) || country !== profileOf(contractOf(call)).country.code) {
      throw refusal('unreadable', call.language)
    }
    // The methods of other countries are copied along, as the new object would otherwise replace
    // them. getInitialData reads the value back as the default press method.
    changeSettings(call, { hailMethods: { ...settingsOf(call).hailMethods, [country]: Number(method) } })
    return {}
  },

  // Tells three cases apart: a part without listed work, a part without a time for this repair
  // code, and one with a time.
  getWorkInformation(call): WorkInformation {
    const [part, code] = [carWork.get(Number(call.parameters.get('dvn'))), call.parameters.get('rc') ?? '']
    if (!part) return { workState: 'invalid' }
    // Looks at own keys alone, so a code such as toString can't fetch something inherited. A time
    // of 0 counts as a time, since the check below is for undefined.
    const hours = Object.hasOwn(part.hours, code) ? part.hours[code] : undefined
    if (hours === undefined) return { workState: 'noTime', withCavityProtection: code === 'I' && part.isWelded }
    return { workState: 'ok', workTime: listedUnits(hours, contractOf(call)), workNumber: `${part.dvn} ${code}` }
  },

  getGuaranteeGoodwillInfoForDvn(call): GoodwillInfo {
    const contract = contractOf(call)
    const dvn = Number(call.parameters.get('dvn'))
    const profile = profileOf(contract)
    // The numbers stand in one text between commas. Searching with the commas keeps 401 from being
    // found within 4010. Without such a text no goodwill actions are offered, but the rates are
    // still told.
    const { availableDVNs } = profile.initialData ?? {}
    // The same factor picks the rates and the name of the paint level, so the two belong together
    // in the answer.
    const factor = contract.costRateFactors.ManufacturerLacquerFactor
    const byRule = goodwillRates(profile, factor)
    return {
      dvnsData: availableDVNs?.includes(`,${dvn},`) ? goodwillActions(dvn, call.language) : [],
      rateData: {
        ...byRule,
        ruleKeys: Object.keys(byRule),
        manufOpelLabelLevelInfo: textIn(call.language, paintNames[rulesetFor(factor)]),
      },
    }
  },
}
