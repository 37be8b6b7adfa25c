import { findMessage } from '../../../global/zavInstance.ts'
import { loaded, use, withModule } from '../../../modules.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import { dropPreview } from '../calculationController/handling.ts'
import { tellUser } from '../neighbours.ts'
import { showItalianPanelsBusy, updateItalianPanels } from './italianResult.ts'

const calculation = () => use('zod.controller.calculationController')

/** The calculation that was asked for last; earlier answers come too late. */
let latest: object | null = null

/** The toolbars show the total while there is a result. */
function showTotals(): void {
  const [viewToolbar, titleToolbar] = [loaded('zod.presenter.viewToolbar'), loaded('zod.presenter.titleToolbar')]
  const { hasCalcResult } = calculationResultData
  // Its next layout draws it anew.
  if (titleToolbar && hasCalcResult) titleToolbar.displayed = false
  for (const toolbar of [viewToolbar, titleToolbar])
    if (hasCalcResult) toolbar?.refreshTbCalcResult()
    else toolbar?.removeTbCalcResult()
}

/** Tells whether a new result has come of it. */
async function calculate(showResult: () => void): Promise<boolean> {
  let isCalculated = false
  const request = {}
  latest = request
  // What is changed from now on makes the result old again.
  calculation().uncalculatedModifications = false
  try {
    if (activityRelatedController.storing) await activityRelatedController.storing
    const result = await use('zod.controller.mobileController').getCalcResultData()
    if (latest !== request) return false
    isCalculated = !calculation().uncalculatedModifications
    if (isCalculated) {
      calculationResultData.initializeData(result)
      showTotals()
    } else dropPreview()
  } catch (error) {
    if (latest !== request) return false
    calculation().uncalculatedModifications = true
    dropPreview()
    console.warn('No calculation preview', error)
    tellUser(findMessage(String(error)) ? String(error) : 'zozavarudu.message.noCalculationPreview')
  }
  showResult()
  updateItalianPanels()
  return isCalculated
}

/** Lets the server calculate the phone's positions as they are now, without storing them there. */
export function calculatePreview(onSent?: (isCalculated: Promise<boolean>) => void): void {
  withModule('zod.presenter.calcResult', (panel) => {
    panel.showThrobber()
    showItalianPanelsBusy()
    calculation().handleModificationsOffline((isEquipmentOpen) => {
      const isCalculated = calculate(() => panel.updateCalcPreview())
      if (isEquipmentOpen)
        void isCalculated.then(
          (isNew) => isNew && tellUser('vehicleRepair.message.equipmentOpen', 'common.lbl.comment'),
        )
      onSent?.(isCalculated)
    })
  })
}
