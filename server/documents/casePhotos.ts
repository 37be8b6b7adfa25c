/*
 * Picks the case's photos for the report and loads each with its caption. The order comes from
 * order_assessment, where a missing number counts as 0 and so sorts before 1.
 */
import type { PrintOrder } from './template.ts'
import { filesIn } from '../media/caseFiles.ts'
import { contentOf } from '../media/pictures.ts'
import type { PdfPhoto } from '../pdf/photos.ts'
import type { CaseRecord, FileRecord } from '../samples/caseRecord.ts'

/** The photos that are tagged for the report, in their order. */
export const reportPhotosOf = (record: CaseRecord): FileRecord[] =>
  filesIn(record, 'PHOTO')
    .filter(({ assessment }) => assessment)
    .toSorted((a, b) => (a.order_assessment ?? 0) - (b.order_assessment ?? 0))

/**
 * The fault text travels with the bytes and names the file, so the user knows which photo to
 * replace.
 */
export const photoToPrint = async (
  { world, language }: Pick<PrintOrder, 'world' | 'language'>,
  file: FileRecord,
  caption: string,
): Promise<PdfPhoto> => ({
  bytes: (await contentOf(world.store, file)).bytes,
  caption,
  fault:
    language === 'de'
      ? `Das Foto „${file.filename}“ lässt sich nicht lesen. Ersetzen oder löschen Sie es im Fall.`
      : `The photo "${file.filename}" cannot be read. Replace or delete it in the case.`,
})
