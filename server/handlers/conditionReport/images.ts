/** The photos of a check position. They are files of the case, marked with the position's id. */
import { fileTags } from '../../../www/app/media/store/fileTagsFormula.ts'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import { imagesOf, placeInPosition, type Position } from '../../conditionReport/report.ts'
import { imageView } from '../../conditionReport/view.ts'
import { Refusal, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord, FileRecord } from '../../samples/caseRecord.ts'
import { addFile, kindOf, placeFile } from '../../media/caseFiles.ts'
import { changeFiles } from '../media/changeFiles.ts'
import { addOnce, describedIn, removeFile, replaceContent } from '../media/files.ts'
import { lacking } from '../results/access.ts'
import { invalid, positionIn, reportOf } from './access.ts'

/**
 * Photos belong to the case's files, so these changes go through `changeFiles` and not
 * `changeReport`. Report and position are looked up first; if either is missing, the change does
 * not run.
 */
const changeImages = <Answer>(call: Call, change: (record: CaseRecord, position: Position) => Answer): Answer =>
  changeFiles(call, (record) => change(record, positionIn(call, reportOf(call, record))))

function imageIn(call: Call, record: CaseRecord, position: Position): FileRecord {
  // Searches this position's photos alone, so the id of a photo in another position gives a 404.
  const file = imagesOf(record, position).find(({ id }) => id === call.parameters.imageId)
  if (!file) throw new Refusal(404, { status: 'FAIL', message: 'The photo does not exist any more.' })
  return file
}

/** The `order` of these requests is the place in the position, not in the case. */
function describedWithoutOrder(call: Call): Partial<FileRecord> {
  // Both are taken out so that a request can neither move the photo within the case nor hand it to
  // another position.
  const { order: _place, properties: _owner, ...described } = describedIn(call)
  return described
}

const upload = (call: Call) =>
  changeImages(call, (record, position) => {
    const { filename = '', order } = call.query
    // The kind is judged by the filename, before any bytes are taken in.
    const { category, type } = kindOf(filename)
    if (category !== 'PHOTO') throw lacking(call, 'This file is no photo.', 'Diese Datei ist kein Foto.')
    const image = addOnce(call, record, (bytes) => {
      // The 0 makes the first photo of an empty position number 1. With places 1, 2 and 5 the next
      // is 6. This applies when the request sends no order, 0 or something that is not a number;
      // otherwise the order sent is used.
      const last = Math.max(0, ...imagesOf(record, position).map(placeInPosition))
      // The sent description is spread first, so that the fields after it, which tie the photo to
      // this position, win over it.
      const file = addFile(record, filename, {
        ...describedWithoutOrder(call),
        state_assessment: true,
        properties: { stateassessment_item_id: position.id },
        order_in_position: Number(order) || last + 1,
      })
      call.world.store.setFile(file.id, type, bytes)
      return file
    })
    return imageView(image)
  })

const replace = (call: Call) =>
  changeImages(call, (record, position) =>
    imageView(replaceContent(call, record, imageIn(call, record, position), describedWithoutOrder(call))),
  )

/** The others move up, so that the next photo, which the app numbers by their count, stands last. */
const remove = (call: Call) =>
  changeImages(call, (record, position) => {
    // The photo is looked up before it is removed, and the list is read again afterwards for the
    // numbering. When the second of three goes, the two left become 1 and 2.
    removeFile(call, record, imageIn(call, record, position))
    for (const [index, file] of imagesOf(record, position).entries()) file.order_in_position = index + 1
    return success()
  })

/**
 * Takes a list of operations, each for one field of one photo: its place or one of the known tags.
 */
const describe = (call: Call) =>
  changeImages(call, (record, position) => {
    const images = imagesOf(record, position)
    for (const { path = '', value } of call.body as PatchOperation[]) {
      // The photo's id is the first part and the field the third; the part between is skipped.
      // `a/b/order` gives `a` and `order`.
      const [id, , name] = path.split('/')
      const tag = fileTags.find((known) => known === name)
      // Checked before the photo is looked up, so a wrong field is refused even for a photo that
      // is gone. A place has to be a number; a tag may carry any value.
      if (!tag && (name !== 'order' || typeof value !== 'number')) throw invalid(path)
      // A photo that was deleted meanwhile does not keep the others from their places.
      const file = images.find((own) => own.id === id)
      // Only a literal `true` sets a tag, anything else clears it. The new value is on the file
      // before `placeFile` gets it.
      if (file) placeFile(record, Object.assign(file, tag ? { [tag]: value === true } : { order_in_position: value }))
    }
    return success()
  })

export const checkPositionImageHandlers: Handlers = {
  caseStateAssessmentItemImage: { POST: upload, PUT: replace, DELETE: remove },
  postAssessmentPhoto: { POST: upload },
  caseStateAssessmentItemImageSort: { PATCH: describe },
}
