/*
 * Keeps the list of files in a case record: what kind a filename stands for, which file an id
 * means, and where a file stands in its category and under each tag. `addFile` builds the entry,
 * lets `placeFile` number it among the others, and then appends it. The functions change the given
 * record itself and write nothing to the store.
 */
import { randomUUID } from 'node:crypto'
import { fileTags } from '../../www/app/media/store/fileTagsFormula.ts'
import { Refusal } from '../handler.ts'
import type { CaseRecord, FileRecord } from '../samples/caseRecord.ts'

type OrderField = 'order' | `order_${(typeof fileTags)[number]}`
export const orderFields: OrderField[] = ['order', ...fileTags.map((tag) => `order_${tag}` as const)]

const kinds: Record<string, [FileRecord['category'], type: string]> = {
  jpg: ['PHOTO', 'image/jpeg'],
  jpeg: ['PHOTO', 'image/jpeg'],
  png: ['PHOTO', 'image/png'],
  gif: ['PHOTO', 'image/gif'],
  svg: ['PHOTO', 'image/svg+xml'],
  mov: ['VIDEO', 'video/quicktime'],
  '3gp': ['VIDEO', 'video/3gpp'],
  mp4: ['VIDEO', 'video/mp4'],
  wav: ['AUDIO', 'audio/wav'],
  amr: ['AUDIO', 'audio/amr'],
  mp3: ['AUDIO', 'audio/mpeg'],
  pdf: ['MISC', 'application/pdf'],
  txt: ['MISC', 'text/plain'],
  doc: ['MISC', 'application/msword'],
  docx: ['MISC', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  xls: ['MISC', 'application/vnd.ms-excel'],
  xlsx: ['MISC', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
}

export const unknownType = 'application/octet-stream'

export function kindOf(filename: string): { category: FileRecord['category']; type: string } {
  // "Scan.JPG" gives "jpg". Without a dot `lastIndexOf` gives -1, so the whole name is taken as
  // the extension.
  const extension = filename.slice(filename.lastIndexOf('.') + 1).toLowerCase()
  // `hasOwn` keeps names such as "x.constructor" from finding what every object inherits.
  const [category, type] = Object.hasOwn(kinds, extension) ? kinds[extension]! : (['MISC', unknownType] as const)
  return { category, type }
}

/** The files of one category in their order. */
export const filesIn = ({ media }: CaseRecord, category: FileRecord['category']): FileRecord[] =>
  media.files.filter((file) => file.category === category).toSorted((a, b) => a.order - b.order)

/**
 * Returns the entry of the list itself, so changing it changes the case. An undefined id is
 * refused like an unknown one.
 */
export function fileIn({ media }: CaseRecord, fileId: string | undefined): FileRecord {
  const file = media.files.find(({ id }) => id === fileId)
  if (!file) throw new Refusal(404, { resultCode: 'FileNotFound', message: 'The file does not exist any more.' })
  return file
}

/** A file that has no position among all, or in a tag that it carries, goes to the end there. */
export function placeFile(record: CaseRecord, file: FileRecord): void {
  const others = filesIn(record, file.category).filter(({ id }) => id !== file.id)
  // 0 counts as no position, just as null does, so positions start at 1. Others at 1, 2 and 5 give
  // 6: gaps are not filled.
  const place = (field: OrderField) => file[field] || Math.max(0, ...others.map((other) => other[field] ?? 0)) + 1
  file.order = place('order')
  // Without the tag the position is cleared, so a file that is tagged again later goes to the end.
  for (const tag of fileTags) file[`order_${tag}`] = file[tag] ? place(`order_${tag}`) : null
}

/** Lists a new file in the case; its content is still to be stored, under the id that it gets here. */
export function addFile(record: CaseRecord, filename: string, described: Partial<FileRecord>): FileRecord {
  const id = randomUUID()
  // The order of the spreads matters: `described` may override the category and type from the
  // filename, but not the id, link or version.
  const file: FileRecord = {
    description: '',
    assessment: false,
    salvage: false,
    repair_confirmation: false,
    followup_inspection: false,
    order: 0,
    order_assessment: null,
    order_salvage: null,
    order_repair_confirmation: null,
    order_followup_inspection: null,
    ...kindOf(filename),
    ...described,
    id,
    filename,
    link: `/api/vehicles/${record.id}/files/${id}`,
    version: 1,
    lastmodified: new Date().toISOString(),
  }
  placeFile(record, file)
  record.media.files.push(file)
  return file
}
