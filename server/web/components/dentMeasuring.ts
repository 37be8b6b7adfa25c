/** The area of a dent, from the marks on its photo. The conversation keeps it until the dent help discards it. */
import type { DentMarks } from '../../../www/zod/zaziduvarureriv/older/visualInformation/records.ts'
import { jsonIn, type Component, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import { separatorsOf } from '../separators.ts'

const arePoints = (list: unknown, least: number): boolean =>
  Array.isArray(list) && list.length >= least && list.every((point) => Array.isArray(point) && point.length === 2)

/** Square decimetres. The photo is taken to look straight at the panel. */
function areaOf({ scale: [from, to], centimetres, outline }: DentMarks): number {
  const decimetresPerPixel = centimetres / 10 / Math.hypot(to![0] - from![0], to![1] - from![1])
  const twice = outline.reduce((sum, [x, y], index) => {
    const [previousX, previousY] = outline.at(index - 1)!
    return sum + previousX * y - x * previousY
  }, 0)
  return (Math.abs(twice) / 2) * decimetresPerPixel ** 2
}

function keep({ store, conversation }: WebCall, dentArea: number | undefined): void {
  conversationsIn(store).update(conversation.cid, (stored) => (stored.dentArea = dentArea))
}

export const dentMeasuringActions: Component = {
  getDentDataFromSoftEdge(call) {
    const marks = jsonIn<DentMarks>(call, 'marks')
    const isComplete = marks && arePoints(marks.scale, 2) && arePoints(marks.outline, 3) && marks.centimetres > 0
    const area = isComplete ? areaOf(marks) : Number.NaN
    if (!Number.isFinite(area)) throw refusal('unreadable', call.language)
    keep(call, Math.round(area * 100) / 100)
  },

  /** A JSON text within JSON. The area is written as the user would type it. */
  putDentDataFromSoftEdgeToClient(call) {
    // A measurement of 0 would empty the area with which the dent help has opened.
    if (call.conversation.dentArea === undefined) return 'null'
    const square = String(call.conversation.dentArea).replace('.', separatorsOf(call).decimalSeparator)
    return JSON.stringify(JSON.stringify({ square }))
  },

  removeDentDataFromSoftEdge: (call) => keep(call, undefined),
}
