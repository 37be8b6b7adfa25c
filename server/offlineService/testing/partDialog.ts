/** What the dialog of a part does to the positions, without the dialog. */
import { provide } from '../../../www/zod/modules.ts'
import { proposedLevel } from '../../../www/zod/zaziduvarureriv/controller/positionsController/automaticPaint.ts'
import {
  addPaintWith,
  refusedPaintIn,
} from '../../../www/zod/zaziduvarureriv/controller/positionsController/paintInDialogs.ts'
import {
  changeWork,
  defaultCopies,
} from '../../../www/zod/zaziduvarureriv/controller/positionsController/workingCopies.ts'
import { positionsController } from '../../../www/zod/zaziduvarureriv/controller/positionsController.ts'
import { isSelected } from '../../../www/zod/zaziduvarureriv/model/positionsData.ts'
import type { PartPositions } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../../www/zod/zaziduvarureriv/model/selectablePartsData.ts'
import { carIn } from '../contractData.ts'

const { activateTemporaryPosition, createTemporaryPartPosition, deactivateTemporaryPosition } = positionsController
const codes = ['E', 'I', 'L']

export function openPartSelection(): void {
  provide('zod.controller.positionsController', positionsController)
  selectablePartsData.addParts(Object.values(carIn('en').groups).flatMap((group) => group.parts))
}

/** `choice` names the codes that are ticked in the end. */
export function choose(dvn: number, choice: string): void {
  const parts: PartPositions = {}
  const part = createTemporaryPartPosition(parts, dvn)
  const copies = defaultCopies(part)
  // Work that is taken out may take its paint along, so the paint comes last.
  for (const code of codes.toSorted((one, other) => Number(choice.includes(one)) - Number(choice.includes(other)))) {
    const isWanted = choice.includes(code)
    if (isSelected(copies[code]) === isWanted) continue
    const change = isWanted ? activateTemporaryPosition : deactivateTemporaryPosition
    changeWork(part, () => change(parts, dvn, code))
    if (isWanted) addPaintWith(parts, dvn, code)
  }
  if (isSelected(copies.L) !== choice.includes('L'))
    changeWork(part, () => deactivateTemporaryPosition(parts, dvn, 'L'))
  if (copies.I) Object.assign(copies.I, { manualWorkTime: 1, time: 2 })
  // Without other work the user has to say how the part is painted.
  if (choice === 'L') copies.L!.lacquerLevel ??= proposedLevel(copies.L!, null)
  const refused = refusedPaintIn(parts)
  positionsController.handleTemporaryPartPositions(parts)
  for (const position of refused) positionsController.addPosition(position, true)
}
