/*
 * Compares the ticked boxes with the parts stored for an image and sends the result to the server.
 * `changedAssignment` gives the lists that `sendAssignment` posts, and the answer then refreshes
 * both image models.
 */
import { askUnlessRefused } from '../../../global/tools/askAction.ts'
import { use } from '../../../modules.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import { imageData, type ImageId } from '../../model/imageData.ts'
import type { Dvn } from '../../model/records.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { isChecked } from './states.ts'
import { dialog } from './types.ts'

interface Assignment {
  assignedDvns: Dvn[]
  unassignedDvns: Dvn[]
}

/**
 * A Set does not convert types, so '12' would not match the number 12 of a box. An image with no
 * stored parts gives an empty set.
 */
export const storedDvnsOf = (imageId: ImageId): Set<Dvn> => new Set(zodImageData.dvnsById[imageId]?.map(Number))

/** Null while the boxes say what is stored. */
export function changedAssignment(): Assignment | null {
  const dvns = dialog.boxes.map(({ dvn }) => dvn)
  const stored = storedDvnsOf(dialog.imgId!)
  if (dvns.every((dvn) => isChecked(dvn) === stored.has(dvn))) return null
  // One difference is enough to send all boxes, unchanged ones included. With boxes 11, 12 and 13,
  // stored 11 and 13, and ticks on 12 and 13, assigned is [12, 13] and unassigned is [11].
  return { assignedDvns: dvns.filter(isChecked), unassignedDvns: dvns.filter((dvn) => !isChecked(dvn)) }
}

/** Gives whether the server has it; if not, the user has been told. */
export async function sendAssignment(id: ImageId, assignment: Assignment): Promise<boolean> {
  const answer = await askUnlessRefused<Record<'zodImageData' | 'imageData', Record<string, unknown>>>(
    { componentName: REMOTE_HELPER, action: 'updateImageAssignments', id, ...assignment },
    'POST',
  )
  if (!answer) return false
  zodImageData.initializeData(answer.zodImageData)
  imageData.initializeData(answer.imageData)
  // Follows both updates, so that listeners find the new data.
  use('zod.controller.mainEventController').imagesUpdated()
  return true
}
