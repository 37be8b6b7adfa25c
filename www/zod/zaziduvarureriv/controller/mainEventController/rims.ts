/*
 * Lets the user choose rims, on the phone from stored images in a dialog of its own and on the web
 * through a vehicle widget. The web choice ends in takeRim, which swaps the rim in the equipment,
 * remembers it in vehicleDependentData and flags the calculation as modified.
 */
import { use, withModule } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { equipmentController } from '../equipmentController.ts'
import type { ContractInfo } from '../mobileController/types.ts'
import { mainLayout, offlineStore, tellUser } from '../neighbours.ts'

export async function chooseRimOnPhone(): Promise<void> {
  const store = offlineStore()
  mainLayout().showWaitScreen()
  try {
    // Both reads run side by side, and the wait screen goes away as soon as they succeed or one
    // fails, before the dialog or the message appears.
    const [info, { rimImages }] = await Promise.all([
      store.getGlobalData<ContractInfo>('info'),
      store.getRimImages(),
    ]).finally(() => mainLayout().hideWaitScreen())
    withModule('zod.dialog.rimEquipmentDialog', (dialog) => dialog.showRimsDialog(info, rimImages ?? []))
  } catch (error) {
    console.warn('The rims were not loaded', error)
    tellUser('tamberil.noConnection')
  }
}

function takeRim(rim: number): void {
  const { currentRim } = vehicleDependentData
  // Choosing the fitted rim again changes nothing and causes no save.
  if (rim === currentRim) return
  const fitted = currentRim === null ? [] : [currentRim]
  // A choice that could not be sent yet is taken back, or the vehicle would get both rims.
  equipmentController.reset({ selected: fitted, deselected: [rim] })
  // With rim 5 fitted and 7 chosen, this selects 7 and deselects 5. Without a fitted rim the
  // second list is empty.
  equipmentController.updateEquipment([rim], fitted)
  vehicleDependentData.currentRim = rim
  const calculation = use('zod.controller.calculationController')
  calculation.flagModified()
  // A save is started here only when neither immediate saving nor immediate calculation is
  // configured.
  if (!configurationData.saveImmediately && !configurationData.calculateImmediately) void calculation.save()
}

export async function chooseRimOnWeb(): Promise<void> {
  // The widget lies outside the panel that fills the screen.
  mainLayout().leaveFullscreenMode()
  // The widget code is loaded only when the choice is opened.
  const { addWidgetContainer, selectRimEquipment } = await import('../../../standIn/vehicleWidgets.ts')
  const { dataCountryIso, vehicleType, manufacturer, mainType, subType, constTime, currentRim } = vehicleDependentData
  await selectRimEquipment(addWidgetContainer('selectRimEquipment'), {
    country: dataCountryIso,
    releaseRestriction: 'REPAIR',
    vehicleTypeKey: vehicleType,
    manufacturerKey: manufacturer,
    mainTypeKey: mainType,
    subTypeKey: subType,
    constructionTime: constTime,
    rimActual: currentRim,
    positionForDlg: 'center',
    // The widget reports the rim as text. It has to become a number, or the strict comparison with
    // the current rim in takeRim would never match.
    onReady: ({ rim }) => takeRim(Number.parseInt(rim, 10)),
  })
}
