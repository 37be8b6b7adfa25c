import { keptDraft, type KeptDraft } from '../../fields/keptDraft.ts'
import { fieldsWithEntries } from '../../fields/keptEntries.ts'
import type { Services } from '../../services.ts'
import type { FileRecord } from '../store/types.ts'

type Needs = Pick<Services, 'storage' | 'navigation'>

/** From there the user can go on with them. */
const pageOf = ({ navigation }: Needs, caseId: string): string =>
  navigation.router.resolve({ name: 'inner.case-edit-media-data', params: { caseId } }).path

/** What was done to a photo and is neither saved nor given up. */
export const keptEdits = (needs: Needs, caseId: string, { id }: FileRecord): KeptDraft<string> =>
  keptDraft(needs, `photo/${id}`, 'case.media.PhotoEditor.photo', pageOf(needs, caseId))

/** The ids of the photos of a case that have such edits. */
export const photosWithEdits = (needs: Needs, caseId: string): string[] =>
  fieldsWithEntries(needs.storage.getStorage(), pageOf(needs, caseId)).flatMap(
    (field) => /^form\|photo\/(.+)$/.exec(field)?.[1] ?? [],
  )
