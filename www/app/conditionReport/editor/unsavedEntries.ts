/** What was typed into a position stays on the device until the server has it, and comes back when the position is opened. */
import { fieldsWithEntries } from '../../fields/keptEntries.ts'
import type { Services } from '../../services.ts'
import type { ReportPage } from '../tab/reportPage.ts'

type Needs = Pick<Services, 'navigation' | 'storage'>

/** Each as the target of its fields, which is the position's id, and the field's name. */
const unsavedEntries = ({ navigation, storage }: Needs): string[][] =>
  fieldsWithEntries(storage.getStorage(), navigation.router.currentRoute.value.path).map((field) => field.split('|'))

export const unsavedFieldsOf = (needs: Needs, positionId: string): string[] =>
  unsavedEntries(needs).flatMap(([target, name = '']) => (target === positionId ? name : []))

/** To be called when no save is under way: those count as unsaved, too. */
export function noteUnsavedPositions(needs: Needs, page: Pick<ReportPage, 'unsavedPositions'>): void {
  page.unsavedPositions = unsavedEntries(needs).flatMap(([target]) => target || [])
}
