/** The page mixin for a part selection that runs as modules of the page: update and save go to its event coordinator. */
import { ZavClass } from '../../global/zavClass.ts'
import { loaded, use, withModule } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { core } from './mixin/core.ts'
import { withDialog } from './mixin/dialogs.ts'
import { beginFinishing, cancelFinishing, hideEndButtons, returnToCaller } from './mixin/outsideFlow.ts'
import { selectionPage as page, type PageVariant, type UpdateTarget } from './mixin/types.ts'

const coordinatorId = 'zod.controller.mainEventController'

/** What follows a submit may fail or stay on the page, and then the user works on. */
function release(): void {
  use('zod.view.mainLayout').hideWaitScreen()
  use('zod.controller.calculationController').inPageSubmit = false
}

interface Submit {
  onSaved(): void
  onStopped?(): void
  recalculate: boolean
  trigger?: string
  fullCalculation?: boolean
}

function submit({ onSaved, onStopped, recalculate, trigger, fullCalculation }: Submit): void {
  const coordinator = loaded(coordinatorId)
  if (!coordinator) return onSaved()
  function goOn(): void {
    release()
    onSaved()
  }
  coordinator.submit(goOn, { recalculate, trigger, fullCalculation, onStopped })
}

const endsOutsideFlow = (target: UpdateTarget): boolean =>
  target === 'goEnd' && page().lastPage === 'graphicalPartSelectionPage' && page().external === true

const variant: PageVariant = {
  updateVehicle(target, _saveVehicle, trigger) {
    page().targetAfterUpdate = target
    submit({
      onSaved() {
        // Each update keeps its own target, also when another one has begun meanwhile.
        page().targetAfterUpdate = endsOutsideFlow(target) ? '' : target
        page().onReadyUpdateVehicle()
      },
      // A menu step that waits for this update must not be taken up later.
      onStopped: () => (page().menuCallback = null),
      // Where every change is calculated, the last one is too: else the case would keep the total without it.
      recalculate: configurationData.calculateImmediately,
      trigger,
    })
  },

  save: () => withModule(coordinatorId, (coordinator) => coordinator.save()),
  reloadVehicle: () => withModule(coordinatorId, (coordinator) => coordinator.reload()),
  reloadCalc: () => withModule(coordinatorId, (coordinator) => coordinator.reload(true)),

  lastExternalCall(address) {
    const calculate = !page().withoutCalculation || page().solvenra === true
    beginFinishing(address)
    submit({
      onSaved: page().lastExternalCallAfterRecalcVehicle,
      onStopped: cancelFinishing,
      recalculate: calculate,
      fullCalculation: calculate,
    })
  },

  lastExternalCallAfterRecalcVehicle() {
    hideEndButtons()
    returnToCaller()
  },

  onFillQuantityInfo: () => withDialog(import('./dialogs/fillQuantities.ts'), (file) => file.showFillQuantityList()),
  showItaliaInformation: (dvn) =>
    withDialog(import('./dialogs/italianTimes.ts'), (file) =>
      file.showItalianTimes('zaziduvarureriv.ZidAdRemoteHelper', 'readItaliaPositionDetails', dvn),
    ),
}

/** For `extendPage`, where the page has made its own object. */
export const toExtend = { ...core, ...variant }

export const GraphicalPartSelectionClass = ZavClass.extend(toExtend)
