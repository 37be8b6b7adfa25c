import { showFailureWithWayOut } from '../leaveUnsaved.ts'
import { page, type Leaving } from './types.ts'

const back = 'globalBack'

export const leaving: Leaving = {
  ajaxErrorCallback: showFailureWithWayOut,

  submit(target) {
    const { lastPage, productVariant, menuParams, menuClick, updateVehicle } = page()
    if (target === back) return updateVehicle(() => menuClick({ source: 'graphicalPartSelectionPage', target }), true)
    // The Italian edition leaves its last page only backwards or by the end button.
    if (lastPage && productVariant === 'solvenra' && menuParams?.target !== back) page().menuCallback = null
    else updateVehicle(target, true)
  },

  zodMenuClick: (parameters) => page().updateVehicle(() => page().menuClick(parameters), false),
}
