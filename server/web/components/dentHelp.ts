/** The time for flattening a dent, by the formula of the part selection's own dent help. */
import { dentRemovalHours } from '../../../www/zod/zaziduvarureriv/dialog/dentRemovalHelp/dentRemovalFormula.ts'
import type { DentRequest } from '../../../www/zod/zaziduvarureriv/page/mixin/dentHelp.ts'
import { exact } from '../../costRates/rates.ts'
import { dentRemovalTimes } from '../../offlineService/contractData.ts'
import { contractOf, jsonIn, type Component } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import { separatorsOf } from '../separators.ts'

/** With a comma or a point; no dent is as large as a thousand. 0 for all else. */
function typedArea(text: unknown): number {
  const typed = String(text).trim()
  return /^\d{0,3}([.,]\d*)?$/.test(typed) ? Number(typed.replace(',', '.')) || 0 : 0
}

export const dentHelpActions: Component = {
  setCalculationBulgeParameter(call) {
    contractOf(call)
    const { parameters, store, conversation } = call
    const names = [...parameters.keys()].filter((name) => name.startsWith('data['))
    const bulgeParameters = Object.fromEntries(names.map((name) => [name, parameters.getAll(name)]))
    conversationsIn(store).update(conversation.cid, (stored) => (stored.bulgeParameters = bulgeParameters))
    return {}
  },

  getCalculationBulgeParameter: ({ conversation }) => conversation.bulgeParameters ?? {},

  /** As the page writes numbers; empty for what is no area. */
  calculateBulgeTime(call) {
    const request = jsonIn<DentRequest>(call, 'data')
    if (!request) throw refusal('unreadable', call.language)
    const hours = dentRemovalHours(typedArea(request.bulgeArea), Number(request.dFactor), dentRemovalTimes)
    if (hours === null) return { bulgeTime: '' }
    const perHour = request.isManualTimeInHours ? 1 : Number(request.timeUnitsPerHour) || 1
    const asked = Number(request.timeUnitsDecimals)
    const decimals = !request.isManualTimeInHours && [0, 1].includes(asked) ? asked : 2
    const time = Math.round(exact(hours * perHour * 10 ** decimals)) / 10 ** decimals
    return { bulgeTime: time.toFixed(decimals).replace('.', separatorsOf(call).decimalSeparator) }
  },
}
