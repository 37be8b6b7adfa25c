import { action, defineActions } from '../../global/actions.ts'
import { dispatcher } from '../../global/dispatcher.ts'
import { markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { page, type Leaving } from './types.ts'

const back = 'globalBack'

/** The contract is gone, or somebody else holds it: another try would not save it either. */
const lastingRefusals = new Set([404, 423])

defineActions({ 'page.leaveUnsaved': () => page().redirect() })

export const leaving: Leaving = {
  ajaxErrorCallback(failure) {
    // Showing the failure ends the menu step.
    const wasLeaving = page().menuCallback !== null
    dispatcher.ajaxErrorCallback(failure)
    if (!wasLeaving || !lastingRefusals.has(failure.status)) return
    page().formatErrorMessage(
      markup`<button type="button" class="webButton"${action('page.leaveUnsaved')}>${message('mervalo.btn.leaveUnsaved')}</button>`,
    )
  },

  submit(target) {
    const { lastPage, productVariant, menuParams, menuClick, updateVehicle } = page()
    if (target === back) return updateVehicle(() => menuClick({ source: 'graphicalPartSelectionPage', target }), true)
    // The Italian edition leaves its last page only backwards or by the end button.
    if (lastPage && productVariant === 'solvenra' && menuParams?.target !== back) page().menuCallback = null
    else updateVehicle(target, true)
  },

  zodMenuClick: (parameters) => page().updateVehicle(() => page().menuClick(parameters), false),
}
