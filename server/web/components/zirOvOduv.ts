/** What the stand-in for the older page's embedded component asks beside the part selection's own actions. */
import type { ComponentResult, GroupGraphic, GroupRecord } from '../../../www/zod/standIn/zirOvOduv/records.ts'
import { calculate, standardCostsOf } from '../../calculation/calculate.ts'
import { carIn, ratesOfPartSelection } from '../../offlineService/contractData.ts'
import { makerNotes } from '../../sampleCar/makerNotes.ts'
import { partNumber } from '../../sampleCar/records.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { makerCalcType, selectionCalcTypeOf } from '../pages/olderPartSelection.ts'
import { refusal } from '../refusals.ts'
import { groupsByDvn } from '../startTarget.ts'

/** The first group unless one is named. */
export function groupGraphicOf(call: WebCall, wanted?: number): GroupGraphic {
  const { groups } = carIn(call.language, contractOf(call).vehicleKey)
  const key = wanted ?? Number(Object.keys(groups)[0])
  const group = groups[key]
  if (!group) throw refusal('unknownItem', call.language)
  const notes = makerNotes.map(({ dvn, graphics, footnote }) => [
    dvn,
    { etn: partNumber(dvn), footnote: footnote[call.language], hasBitmap: graphics.length > 0 },
  ])
  const record: GroupRecord = {
    key,
    parts: group.parts,
    positions: group.positions,
    makerNotes: Object.fromEntries(notes),
  }
  return { graphicArray: group.graphics, graphicData: JSON.stringify(record) }
}

export const zirOvOduv: Component = {
  /** By its key, or by a part in it; for a part that no drawing shows, the first one. */
  getGroup(call) {
    const [group, dvn] = [call.parameters.get('group'), call.parameters.get('dvn')]
    return groupGraphicOf(call, group === null ? groupsByDvn(contractOf(call)).get(Number(dvn)) : Number(group))
  },

  getResult(call): ComponentResult {
    const calcType = Number(call.parameters.get('calcType')) || selectionCalcTypeOf(call)
    const { net, currency } = (calcType === makerCalcType ? standardCostsOf : calculate)(contractOf(call))
    return { net, currency }
  },

  getRates: (call) => ratesOfPartSelection(contractOf(call)),
}
