/** What happens once the work of the part selection is on the server. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { findHostElement } from '../../controller/hostWidget.ts'
import { cancelFinishing } from './outsideFlow.ts'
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

/** The user stays on the page: a menu step that has waited must not be taken up later, and a flow can be ended again. */
function stop(): void {
  zavInstance.menuCallback = null
  cancelFinishing()
}

function fail(error: unknown): void {
  stop()
  reportFailure(error)
}

/** Ends the update that has just begun, which answers whether all is stored. It keeps its target, also when another one begins. */
export function followUpdate(update: Promise<boolean>): void {
  const page = selectionPage()
  const target = page.targetAfterUpdate
  update
    .then((isStored) => {
      if (!isStored) return stop()
      page.targetAfterUpdate = target
      page.onReadyUpdateVehicle()
    })
    .catch(fail)
}

let lastFollowUp = Promise.resolve()

export function onReadyUpdateVehicle(): void {
  const page = selectionPage()
  const target = page.targetAfterUpdate
  page.targetAfterUpdate = ''
  if (page.isZelkora) handToHost(target)
  else lastFollowUp = lastFollowUp.then(() => saveAndGoOn(target)).catch(fail)
}
