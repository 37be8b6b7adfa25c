/*
 * Puts together the parameters of the call that saves and recalculates. `takeForSending` has to
 * run first: it notes the outgoing state in a `Sent` record and clears the one-time demands in the
 * controllers. `buildParameters` then combines this record with the current layout and
 * configuration, and `changedData` adds the parts that were modified. With the record at hand,
 * later edits can be told from those that the call took along.
 */
import type { RequestData } from '../../../global/requests.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { tiresData } from '../../model/tiresData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import { equipmentController, type EquipmentChanges } from '../equipmentController.ts'
import { guaranteeGoodwillSystemController } from '../guaranteeGoodwillSystemController.ts'
import { positionsController } from '../positionsController.ts'
import { controller, REMOTE_HELPER } from './controller.ts'
import { noteSentPositions, type SentPositions } from './merge.ts'

declare module '../../../global/zavInstance.ts' {
  interface ZavInstance {
    /** The outside search for repair instructions: what it searches for, and where it was asked for. */
    zavodidudezAllPosition?: RepairPosition[]
    zavodidudezSelectedData?: unknown
    zavodiDudezClicked?: boolean
    zavodiDudezClickedExtendedSelection?: boolean
  }
}

/** What a caller asks of the server. */
export interface SaveRequest {
  save: boolean
  recalculate: boolean
  enforceSubmit?: boolean | undefined
  /** Where the user goes when the page is left. */
  trigger?: string | undefined
  /**
   * Lets a recalculation go out although nothing is outdated, but only together with
   * `recalculate`.
   */
  fullCalculation?: boolean | undefined
  forPageSubmit?: boolean | undefined
}

/** What a running call took along. Its answer replaces that, and only that. */
export interface Sent {
  request: SaveRequest
  positions: SentPositions
  hadPositions: boolean
  wasUnsaved: boolean
  /** The result panels show that a calculation runs. */
  isResultBusy: boolean
  equipment: EquipmentChanges
  /**
   * Text fixed at the start of the call, like `costRates`, so later edits of the live object leave
   * it as it was.
   */
  tires: string
  costRates: string
  demands: { shouldLoadCostrates: boolean; modifiedCostrates: boolean; wasModified: boolean }
}

export const hasEquipment = ({ selected, deselected }: EquipmentChanges): boolean =>
  selected.length > 0 || deselected.length > 0

/** Notes what goes out with the call that starts now, and takes the one-time demands. */
export function takeForSending(request: SaveRequest, isResultBusy: boolean): Sent {
  // In read-only mode the call may still recalculate, but it asks for no storing: `save` turns
  // false, positions count as unmodified and both equipment lists are empty.
  const mayChange = !configurationData.readOnly
  const sent: Sent = {
    request: mayChange ? request : { ...request, save: false },
    positions: noteSentPositions(),
    hadPositions: mayChange && positionsController.hasModifications(),
    wasUnsaved: controller.unsavedModifications,
    isResultBusy,
    equipment: mayChange ? structuredClone(equipmentController.getSaveData()) : { selected: [], deselected: [] },
    tires: JSON.stringify(tiresData),
    costRates: JSON.stringify(activityRelatedData),
    demands: {
      shouldLoadCostrates: controller.shouldLoadCostrates,
      modifiedCostrates: controller.modifiedCostrates,
      wasModified: equipmentController.getWasModified(),
    },
  }
  // Cleared only after the record has copied them. A demand raised while the call runs sets its
  // flag anew and so belongs to the next call. A second record for the same call would find all
  // three false.
  controller.shouldLoadCostrates = false
  controller.modifiedCostrates = false
  equipmentController.setWasModified(false)
  return sent
}

/** What is sent only when it changed. */
function changedData({ request, hadPositions, equipment, tires, costRates, demands }: Sent): RequestData {
  const { lacquerExtWorkNumber, lacquerExtWorkNumberSaved, readOnly } = configurationData
  const data: RequestData = {}
  // The flag comes from the record, but the positions are read from the store only now. No edit
  // may come between `takeForSending` and this point, or the data sent would differ from what
  // `sent.positions` noted.
  if (hadPositions)
    Object.assign(data, {
      positionsData: JSON.stringify(positionsController.getSaveData()),
      lacquerMethod: activityRelatedData.getLacquerMethod(),
    })
  if (!readOnly && activityRelatedController.hasModifications()) data.activityRelatedData = costRates
  if (!readOnly && tiresData.modified) data.tiresData = tires
  if (lacquerExtWorkNumber !== lacquerExtWorkNumberSaved) data.lacquerExtWorkNumber = lacquerExtWorkNumber
  if (request.enforceSubmit && !browserData.mobileMode && layoutData.getScreenType() === 'Landscape') {
    data.layoutData = JSON.stringify(layoutData)
  }
  if (hasEquipment(equipment)) data.equipmentData = JSON.stringify(equipment)
  if (demands.modifiedCostrates) data.reloadCostrates = true
  if (request.enforceSubmit && !configurationData.zelkora) data.exitPage = true
  return data
}

export function buildParameters(sent: Sent): RequestData {
  const { request, equipment, demands } = sent
  // `wasModified` has to come from the record, since the live flag is already cleared. With
  // `recalculate` true and nothing outdated, a recalculation is requested only if
  // `fullCalculation` is true; with `recalculate` false it is not requested in either case.
  const isOutdated = controller.uncalculatedModifications || hasEquipment(equipment) || demands.wasModified
  // Missing `manufacturerGraphics` go out as the text `null`, because `JSON.stringify(undefined)`
  // would give no text at all. The spread at the end brings keys only for changed parts, so an
  // unchanged part is absent from the request and not sent as empty.
  return {
    componentName: REMOTE_HELPER,
    action: 'saveAndRecalculate',
    aktId: configurationData.aktId,
    zavodidudezAllPosition: JSON.stringify(positionsData.currentPositions),
    zavodidudezSelectedData: JSON.stringify(zavInstance.zavodidudezSelectedData),
    zavodiDudezClicked: zavInstance.zavodiDudezClicked,
    zavodiDudezClickedExtendedSelection: zavInstance.zavodiDudezClickedExtendedSelection,
    lastConstructionGroup: layoutData.currentGroup,
    lastHailGroup: layoutData.currentHailGroup,
    lastZone: layoutData.currentZone,
    lastTab: layoutData.selectedTab,
    recalculation: request.recalculate && (isOutdated || request.fullCalculation),
    fullCalculation: request.fullCalculation,
    saveToDb: request.save,
    shouldLoadCostrates: demands.shouldLoadCostrates,
    manufacturerGraphics: JSON.stringify(layoutData.manufacturerGraphics ?? null),
    goodwillData: JSON.stringify(guaranteeGoodwillSystemController.getSelection()),
    trigger: request.trigger,
    ...changedData(sent),
  }
}
