/*
 * Takes what was entered in the dialog over into the caller's positions, either completely or not
 * at all. For each repair code `copyFor` makes a copy, `fieldsOf` names the inputs to be read, and
 * the form engine writes them into that copy between the start and the end of a batch. The copies
 * are merged back once the batch has ended without errors.
 */
import { use } from '../../../modules.ts'
import type { Copies } from '../../controller/positionsController/workingCopies.ts'
import type { FieldName } from '../../model/fields.ts'
import { discountWith } from '../../model/partDiscountFormula.ts'
import { partOrigins } from '../../model/partOriginsFormula.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairCode, RepairPosition } from '../../model/records.ts'
import { isAllCrossSeries } from '../../model/modelSeries.ts'
import { isListedPart } from './parts.ts'
import { activePositionOf, positionOf, prefixOf } from './subject.ts'
import { dialog, inputOf, isChanged, type ProcessInfo } from './types.ts'

/** Paint comes with a chosen level, and with the data of another series. */
function isPaintAskedFor(): boolean {
  const acceptsOthers = !isAllCrossSeries() && !dialog.rcsSpecific.L
  return dialog.lacquerLevel !== null && (isChanged('procInfoLlacquerLevel') || acceptsOthers)
}

/** A copy of the position that the code's row writes into, if there is any. */
function copyFor(code: RepairCode): RepairPosition | undefined {
  const { dvn, part, positions } = dialog
  // Paint that nobody asked for is not created, but an active one is still copied, so that its
  // `crossSeries` follows the box.
  if (code === 'L' && !isPaintAskedFor()) {
    const painting = activePositionOf(positions, code)
    return painting && { ...painting }
  }
  const position = positionOf(positions, code)
  if (code !== 'L') return position && { ...position }
  const { createNewDefaultPosition } = use('zod.controller.positionsController')
  if (!position) return createNewDefaultPosition(part, dvn, code, positions as Copies)
  if (position.internalState !== positionsData.STATE_REMOVED) return { ...position }
  const isStored = (position.internalId ?? null) !== null
  // Removed paint comes back to life. One with an `internalId` counts as modified, one without as
  // new.
  return { ...position, internalState: isStored ? positionsData.STATE_MODIFIED : positionsData.STATE_NEW }
}

function fieldsOf(code: RepairCode): FieldName[] {
  const prefix = prefixOf(code)
  // Names without an input in the page drop out, such as `price` in a row of work.
  const drawn = (...names: FieldName[]) => names.filter((name) => inputOf(prefix + name))
  if (code === 'L' || code === 'M') return drawn('lacquerLevel')
  // The input stores a total time. Left alone it must not make one of a time that is added or taken off.
  const time: FieldName[] = isChanged(`${prefix}workTimeHours`) ? ['workTime'] : []
  return [...drawn('partNumber', 'price', 'workNumber'), ...time]
}

export const submitting = {
  submit() {
    const { positions, part, rcsSpecific } = dialog
    // Where the dialog only informs there is nothing to write, and that counts as success.
    if (!positions) return true
    const { startBatchValidation, submitField, endBatchValidation } = use('zod.util.inputHelper')
    const copies = new Map<RepairCode, RepairPosition>()
    startBatchValidation()
    for (const [code, isSpecific] of Object.entries(rcsSpecific)) {
      const copy = copyFor(code)
      if (!copy) continue
      // Where all series are accepted anyway there is no box, and the flag stays as the position
      // has it.
      if (!isAllCrossSeries()) copy.crossSeries = !isSpecific
      for (const name of fieldsOf(code)) submitField(name, prefixOf(code), copy, { part })
      // The list has the maker's parts.
      if (code === 'E' && copy.partNumberOrigin && isListedPart(copy))
        Object.assign(copy, discountWith(copy, null, copy.price ?? null), { partNumberOrigin: partOrigins.chosen })
      copies.set(code, copy)
    }
    const errors = endBatchValidation()
    if (errors.length > 0) {
      use('zod.util.dialogHelper').showValidationErrors(errors)
      return false
    }
    // The caller's panels hold these very objects.
    for (const [code, copy] of copies) positions[code] = Object.assign(positionOf(positions, code) ?? {}, copy)
    return true
  },
} satisfies Partial<ProcessInfo>
