/** What the part selection asks on its web page. */
import type { GroupKey, RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { withFacts } from '../../calculation/contractParts.ts'
import { containersOf } from '../../results/evaluation.ts'
import { isInvalid } from '../../calculation/invalidProcesses.ts'
import { tyresWithoutSize } from '../../calculation/tyres.ts'
import { carIn } from '../../offlineService/contractData.ts'
import { findLooseParts, findParts, pricesOf } from '../../offlineService/partSearch.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, jsonIn, readOnlyReason, type Component, type WebCall } from '../call.ts'
import { drawingReference, loaderAddress } from '../outsideSites.ts'
import { refusal } from '../../refusals.ts'
import { selectionResultOf } from '../resultPage/shownResult.ts'
import { startTargetOf } from '../startTarget.ts'
import { selectionSettingsOf, settingsOf } from '../../offlineService/userSettings.ts'
import { startDataOf } from './companyDataMan.ts'
import { vehicleChoices } from './vehicleWidgets.ts'
import { rimOf } from '../../vehicleCatalogue/rims.ts'
import { maintenancePlans } from '../../sampleCar/maintenancePlans.ts'
import { addDialogActions } from './zidAdRemoteHelper/addDialog.ts'
import { detailPanelActions, replacementCostsOf } from './zidAdRemoteHelper/detailPanels.ts'
import { tellEvalData, updateEvalData } from './zidAdRemoteHelper/evaluation.ts'
import { positionsOf } from '../../offlineService/positionNames.ts'
import { imageActions, imageStartOf, makerCardsOf } from './zidAdRemoteHelper/images.ts'
import { italianActions } from './zidAdRemoteHelper/italy.ts'
import { layoutActions } from './zidAdRemoteHelper/layout.ts'
import { processInfoActions } from './zidAdRemoteHelper/processInfo.ts'
import { addingOnce } from './zidAdRemoteHelper/repeatedSave.ts'
import { noteToldParts, noteToldPositions, noteToldRates, saveAndRecalculate } from './zidAdRemoteHelper/saving.ts'

/**
 * The groups depend on the contract's vehicle as well as on the caller's language. The lookups by
 * group and by part number below start from here.
 */
const groupsOf = (call: WebCall) => carIn(call.language, contractOf(call).vehicleKey).groups
/**
 * Flattens the groups in their order, so a part that is listed in two groups appears twice.
 */
const allPartsOf = (call: WebCall) => Object.values(groupsOf(call)).flatMap((group) => group.parts)

/**
 * Decides whether the page gets a reference to a drawing or the graphics themselves. The start
 * data and the group data must both ask this, so that they agree on the kind of drawing.
 */
const hasDrawingFiles = (call: WebCall) => profileOf(contractOf(call)).hasDrawingFiles

/**
 * The key comes from the request as a mere number, so the type promises more than is known. The
 * lookup is the check, and a key without a group is refused. Entries and positions are filed under
 * the key, in the shape of a map with one group.
 */
function groupDataOf(call: WebCall, key: GroupKey): object {
  const group = groupsOf(call)[key]
  if (!group) throw refusal('unknownItem', call.language)
  return {
    selectablePartsData: withFacts(contractOf(call), group.parts),
    entriesByGroup: { [key]: group.entries },
    positionsByGroup: { [key]: group.positions },
    groupGraphic: hasDrawingFiles(call) ? drawingReference(key) : group.graphics,
  }
}

/**
 * Joins the action tables of the part selection into one component. In an object literal the later
 * entry of the same name wins, so the order of the spreads counts. saveAndRecalculate is wrapped
 * by addingOnce here, and callers that reach it through this component get the wrapped one.
 */
export const zidAdRemoteHelper: Component = {
  // Lays the contract's current state and the user's settings over the start data of the company.
  // The parts and rates are noted from the same contract that the answer is built from, before
  // anything is awaited.
  async getInitialData(call) {
    const contract = contractOf(call)
    noteToldParts(call, contract)
    noteToldRates(call, contract)
    const record = startDataOf(call)
    const settings = selectionSettingsOf(call)
    // The user's own layout comes last and so wins over that of the record, field by field at the
    // top level.
    const layoutData = { ...record.layoutData, ...settings.layoutData }
    // Goes from the general to the particular: the record, then the user's settings, then the
    // start target, then the fixed values, which none of the former can override. The press method
    // is looked up by the country of the contract's profile, the same key under which
    // saveDefaultHailPressMethod stores it, and is null until one is stored.
    const configurationData = {
      ...record.configurationData,
      ...settings.configurationData,
      ...startTargetOf(call),
      defaultPressMethod: settingsOf(call).hailMethods[profileOf(contract).country.code] ?? null,
      showDamageReportSubMenu: true,
      showZavodiDudezDialog: true,
      useRepairManuals: true,
      isDecisionWizardAvailable: true,
      vazezaviziActivated: true,
      isExtendedPartDataAvailable: true,
      readOnly: readOnlyReason(call, contract) !== undefined,
      zelkora: call.conversation.outside?.isZelkora ?? false,
      saveImmediately: true,
      calculateImmediately: true,
      evaluationAllowed: containersOf(contract).length > 0,
    }
    // The rim that is fitted now goes last, so it replaces a currentRim from either of the spreads
    // before it.
    const vehicleDependentData = {
      ...record.vehicleDependentData,
      ...tellEvalData(call, contract),
      currentRim: rimOf(contract),
    }
    // The whole record is the base, and the merged parts replace its own. Without drawing files
    // the condition spreads false, which adds nothing, so the graphics data of the record stays.
    // The start data of the images comes last and would win over a field of the same name.
    return {
      ...record,
      configurationData,
      layoutData,
      vehicleDependentData,
      goodwillPreviousSelection: JSON.stringify(contract.goodwillSelection),
      ...(hasDrawingFiles(call) && {
        graphicsData: { ...record.graphicsData, zone: drawingReference('zone'), loader: loaderAddress(call.origin!) },
      }),
      calculationResultData: selectionResultOf(call),
      ...(await imageStartOf(call)),
    }
  },

  async getGroupData(call) {
    // A missing parameter turns into 0 and is then looked up like any other key. groupDataOf runs
    // before the maker's cards are awaited, so an unknown group is refused without waiting for
    // them.
    const group = Number(call.parameters.get('group')) as GroupKey
    return { ...groupDataOf(call, group), manufacturerGraphics: await makerCardsOf(call, group) }
  },

  getGroupDataForDvn(call) {
    const dvn = Number(call.parameters.get('dvn'))
    // Either side of the car identifies the part, and the first of its construction groups is
    // taken. An unknown number, or a part without a group, gives an empty answer here, where
    // getGroupData would refuse.
    const group = allPartsOf(call).find(({ dvnLeft, dvnRight }) => dvnLeft === dvn || dvnRight === dvn)?.constGrps?.[0]
    return group ? { group, ...groupDataOf(call, group) } : {}
  },

  getFullPartDataForDvns(call) {
    const wanted = call.parameters.getAll('dvns[]').map(Number)
    const isWanted = (dvn?: number | null): boolean => wanted.includes(Number(dvn))
    // The answer follows the order of the groups and not that of the request. A part is taken once
    // for each place it is listed, even if both its sides were asked for, and unknown numbers are
    // passed over.
    const parts = allPartsOf(call).filter(({ dvnLeft, dvnRight }) => isWanted(dvnLeft) || isWanted(dvnRight))
    return { parts: withFacts(contractOf(call), parts) }
  },

  searchParts(call) {
    const { language, parameters } = call
    const search = [language, parameters.get('searchType') ?? '', parameters.get('searchText') ?? ''] as const
    // Parts beyond the drawings are searched if the parameter is exactly false. If it is missing,
    // the search keeps to findParts, whose hits come first in either case.
    const beyondDrawings = parameters.get('onlyGraphics') === 'false' ? findLooseParts(...search) : []
    return [...findParts(contractOf(call), ...search), ...beyondDrawings]
  },

  getPricesForParts: (call) => pricesOf(contractOf(call), call.parameters.get('parts') ?? ''),

  /** What it would cost to replace the parts that are repaired. Like the repair that it is compared with, before all discounts. */
  costCompareMulti(call) {
    const contract = contractOf(call)
    // A new part that lacks its price or its time can't be compared with.
    const positions = (jsonIn<RepairPosition[]>(call, 'positions') ?? []).filter((own) => !isInvalid(own, contract))
    // The costs are filed under the process number, so the page can match them to its positions
    // whatever their order. If two positions shared a number, the later would win. Without
    // positions the answer is empty and nothing is refused.
    return Object.fromEntries(
      positions.map((position) => [position.processNumber, replacementCostsOf(contract, position)]),
    )
  },

  ...vehicleChoices,
  getMaintenancePlan: (call) => ({ maintenancePlan: maintenancePlans(call.language) }),

  ...addDialogActions,
  ...detailPanelActions,
  ...processInfoActions,
  ...imageActions,
  ...italianActions,
  ...layoutActions,
  saveAndRecalculate: addingOnce(saveAndRecalculate),
  updateEvalData,

  // Answers with the current positions, the result and the tyres that still lack a size. The
  // positions are noted as told from the same contract that they are then read from.
  reload(call) {
    const contract = contractOf(call)
    noteToldPositions(call, contract)
    return {
      positionsData: positionsOf(contract, call.language),
      calculationResultData: selectionResultOf(call),
      tireDvnsWithNoData: tyresWithoutSize(contract),
    }
  },

  reloadManualPositions(call) {
    // Builds the start data afresh and picks two fields from it, so positions that were saved in
    // the company's list since the page was opened show up.
    const { manualPositions, manualCategories } = startDataOf(call).configurationData
    return { manualPositions, manualCategories }
  },
}
