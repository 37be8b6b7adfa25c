/** What the server is told when the user has confirmed the equipment. Both reject when it has not taken it. */
import { postAction } from '../../../global/postAction.ts'
import { use } from '../../../modules.ts'
import type { EquipmentResult } from '../../controller/calculationController/types.ts'
import type { EquipmentChanges } from '../../controller/equipmentController.ts'
import { keptHailGroup } from '../../controller/mainEventController/groupLoading.ts'
import { browserData } from '../../model/browserData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { componentName } from '../processInfo/asking.ts'

interface Answer {
  equipmentResult?: Maybe<EquipmentResult>
  selectablePartsDelta?: Maybe<Lookup<SelectablePart>>
}

/** Only the parts that stay in memory have to be renewed. Those of other groups come anew when their group is shown. */
function keptDvns(): string {
  const [currentGroup, currentHailGroup] = [layoutData.currentGroup, keptHailGroup()]
  graphicsData.purgeData(currentGroup, currentHailGroup)
  selectablePartsData.purgeData(
    currentGroup,
    currentHailGroup,
    selectablePartsData.withOtherSides(positionsData.getSelectedProcessNumbers()),
  )
  return Object.keys(selectablePartsData.partsByDvn).join(',')
}

export async function submitEquipmentChanges(ticks: EquipmentChanges): Promise<Maybe<EquipmentResult>> {
  const controller = use('zod.controller.equipmentController')
  // What waits to be sent goes along, and stays as it is if this fails.
  const waiting = controller.getSaveData()
  const join = (own: keyof EquipmentChanges, other: keyof EquipmentChanges) => [
    ...new Set([...waiting[own].filter((number) => !ticks[other].includes(number)), ...ticks[own]]),
  ]
  const equipment = JSON.stringify({
    selected: join('selected', 'deselected'),
    deselected: join('deselected', 'selected'),
  })
  const dvns = keptDvns()
  const { equipmentResult, selectablePartsDelta }: Answer = await (browserData.mobileMode
    ? use('zod.controller.mobileController').updateEquipment(dvns, equipment)
    : postAction<Answer>({ componentName, action: 'updateEquipment', dvns, equipment }))

  controller.reset()
  controller.setWasModified(true)
  if (equipmentResult?.equipment) vehicleDependentData.equipment = equipmentResult.equipment
  selectablePartsData.mergeDeltaPartInformation(selectablePartsDelta)
  use('zod.controller.calculationController').uncalculatedModifications = true
  return equipmentResult
}

/** So that the same is not asked again. The app has no such message. */
export async function submitDisplayedEquipment(shownEquipment: number[]): Promise<void> {
  if (!browserData.mobileMode) await postAction({ componentName, action: 'submitShownEquipment', shownEquipment })
}
