/** What the stand-in for the older page's embedded component asks beside the part selection's own actions. */
import type { ComponentResult, GroupGraphic, GroupRecord } from '../../../www/zod/standIn/zirOvOduv/records.ts'
import type { Valuation } from '../../../www/zod/zaziduvarureriv/page/dialogs/evaluation.ts'
import { isItalian, standardCostsOf } from '../../calculation/calculate.ts'
import { judgementOf } from '../../results/evaluation.ts'
import type { Costs } from '../../calculation/costs.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import { carIn, ratesOfPartSelection } from '../../offlineService/contractData.ts'
import { makerNotes } from '../../sampleCar/makerNotes.ts'
import { partNumber } from '../../sampleCar/records.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { makerCalcType, selectionCalcTypeOf } from '../pages/olderPartSelection.ts'
import { refusal } from '../../refusals.ts'
import { billedCostsOf } from '../resultPage/shownResult.ts'
import { groupsByDvn } from '../startTarget.ts'
import { textIn } from '../../language.ts'
import { noteToldRates } from './zidAdRemoteHelper/saving.ts'

/** The first group unless one is named. */
export function groupGraphicOf(call: WebCall, wanted?: number): GroupGraphic {
  const { groups } = carIn(call.language, contractOf(call).vehicleKey)
  // Whole-number keys come out of Object.keys in ascending order, so without a wanted key this is
  // the lowest one. With no groups at all, Number(undefined) is NaN, which finds nothing and ends
  // in the refusal below.
  const key = wanted ?? Number(Object.keys(groups)[0])
  const group = groups[key]
  if (!group) throw refusal('unknownItem', call.language)
  const notes = makerNotes.map(({ dvn, graphics, footnote }) => [
    dvn,
    { etn: partNumber(dvn), footnote: textIn(call.language, footnote), hasBitmap: graphics.length > 0 },
  ])
  // The notes are keyed by dvn and are those of the whole vehicle, not just of this group's parts.
  const record: GroupRecord = {
    key,
    parts: group.parts,
    positions: group.positions,
    makerNotes: Object.fromEntries(notes),
  }
  // The drawings go out as they are, the record as a JSON text inside the answer.
  return { graphicArray: group.graphics, graphicData: JSON.stringify(record) }
}

/**
 * The position is the level of a judgement: 0 gives green, 1 yellow and 2 red. The word becomes
 * part of the image's file name, so neither order nor spelling can change alone.
 */
const lights = ['green', 'yellow', 'red']

/**
 * Has three outcomes: no judgement hides the block, an error shows its text without a signal or
 * amounts, and a judgement shows its text, a light and its figures.
 */
function valuationOf(call: WebCall, repair: Costs): Valuation {
  const writer = writerFor(contractOf(call), call.language)
  const judgement = judgementOf(call.store, writer, repair)
  if (!judgement) return { _show: 'false' }
  if ('error' in judgement) return { _show: 'true', comparision_tc: 'error', comparision: judgement.error }
  return {
    _show: 'true',
    comparision: judgement.desc,
    imgComparisionSignal: `/zod/zaziduvarureriv/img/evaluation/traffic_${lights[judgement.level]}.svg`,
    listData: Object.values(judgement.shown).map(({ name, amount }) => ({
      description: name,
      total: writer.money(amount),
    })),
  }
}

export const zirOvOduv: Component = {
  /** By its key, or by a part in it; for a part that no drawing shows, the first one. */
  getGroup(call) {
    const [group, dvn] = [call.parameters.get('group'), call.parameters.get('dvn')]
    // A dvn is looked up only when no group is sent. One that the map lacks gives undefined, which
    // groupGraphicOf takes as a wish for the first group, whereas an unknown group key is refused.
    return groupGraphicOf(call, group === null ? groupsByDvn(contractOf(call)).get(Number(dvn)) : Number(group))
  },

  getResult(call): ComponentResult {
    const contract = contractOf(call)
    // A calcType that is absent, zero or no number counts as false here and leaves the choice to
    // the selection itself.
    const calcType = Number(call.parameters.get('calcType')) || selectionCalcTypeOf(call)
    const isOfMaker = calcType === makerCalcType && isItalian(contract)
    const costs = isOfMaker ? standardCostsOf(contract) : billedCostsOf(call.store, contract)
    const { net, currency } = costs
    // The valuation gets the same costs that are told here, so the judgement and the net amount
    // can't come from two calculations.
    return { net, currency, Summary: { Valuation: valuationOf(call, costs) } }
  },

  getRates(call) {
    const contract = contractOf(call)
    noteToldRates(call, contract)
    return ratesOfPartSelection(contract)
  },
}
