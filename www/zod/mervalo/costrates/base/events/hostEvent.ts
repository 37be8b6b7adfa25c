import { ratePage } from '../page/types.ts'

/** Only the web's part selection hears of it. */
export function notifyChangeToPartsSelection(): void {
  if (ratePage().isZidAdActivity()) parent.document.body.dispatchEvent(new Event('activityRelatedDataModified'))
}
