/** What happens once the work of the part selection is on the server. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { findHostElement } from '../../controller/hostWidget.ts'
import { selectionPage, type UpdateTarget } from './types.ts'

const request = { componentName: 'zaziduvarureriv.graphicalPartSelectionPage', action: 'save' }

async function saveAndGoOn(target: UpdateTarget): Promise<void> {
  const reply = await zavInstance.ajaxCall<string>(request, { type: 'POST', dataType: 'text' })
  // An empty text would become the title of the saved notice.
  if (typeof target === 'function') target(reply || undefined)
  else if (target) zavInstance.menuClick({ post: false, target })
}

/** The host saves and navigates by itself. */
function handToHost(target: UpdateTarget): void {
  if (typeof target === 'function') target()
  else findHostElement()?.dispatchEvent(new CustomEvent('zelkoraNavigation'))
}

let lastFollowUp = Promise.resolve()

export function onReadyUpdateVehicle(): void {
  const page = selectionPage()
  const target = page.targetAfterUpdate
  page.targetAfterUpdate = ''
  if (page.isZelkora) handToHost(target)
  else lastFollowUp = lastFollowUp.then(() => saveAndGoOn(target)).catch(reportFailure)
}
