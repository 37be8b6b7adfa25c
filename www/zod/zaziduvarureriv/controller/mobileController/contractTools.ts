/*
 * Searches the parts of the open contract's vehicle, and sends the server requests for its
 * calculation preview, rim images and equipment. Name and number searches run over a list that is
 * read from the stored drawings once and then kept on the shared controller. A change of equipment
 * goes to the server first; its effects on the stored contract are written afterwards, without the
 * caller waiting for them.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { dropPreview } from '../calculationController/handling.ts'
import { controller } from './controller.ts'
import { getGraphicsId } from './language.ts'
import { retrievePositions } from './modifications.ts'
import { calculation } from './neighbours.ts'
import { keepPartFacts, type PartFacts } from './partFacts.ts'
import { changeData, contractFolder, graphicsFolder } from './storedFiles.ts'
import type { ContractInfo, FoundPart, MobileController } from './types.ts'
import { readGraphics } from './vehicleGraphics.ts'

/** What every request about the open contract says. */
const request = () => ({ locale: { ...controller.locale }, contractId: controller.contractId })

/**
 * A read that fails or finds nothing leaves the field empty, so the next call tries again. Without
 * a vehicle key the result is null and nothing is read.
 */
export async function retrieveSelectableParts(): Promise<FoundPart[] | null> {
  if (!controller.selectableParts && controller.vehicleKey) {
    const folder = graphicsFolder(getGraphicsId(controller.vehicleKey))
    controller.selectableParts = await readGraphics<FoundPart[]>(folder, 'selectableParts')
  }
  return controller.selectableParts
}

/**
 * The type may come as number or text: 1 and "1" choose the same search. An unknown type gives
 * undefined, whereas a search without hits in the stored parts gives an empty list.
 */
export async function searchParts(
  searchType: number | string,
  searchValue: string | number,
  onlyGraphics = false,
): Promise<FoundPart[] | undefined> {
  const parts = await controller.retrieveSelectableParts().catch((cause: unknown) => {
    throw new Error(message('zozavarudu.lbl.drawingNotLoaded'), { cause })
  })
  if (!parts) throw new Error('No parts are stored for this vehicle')
  // The keyboards of phones put a blank behind every word that they complete.
  const text = String(searchValue).trim().toLowerCase()
  // Finds the text anywhere in the name, whatever the case. Parts without a name drop out, and an
  // empty text matches all that have one.
  const hasName = ({ desc }: FoundPart) => desc?.toLowerCase().includes(text)
  // The whole number has to match: "0741 " becomes 741 and finds that part, while "74" does not.
  // Text that is no number becomes NaN, which equals nothing. The check of dvn itself keeps an
  // empty search, which becomes 0, from matching a 0.
  const hasDvn = ({ dvnLeft, dvnRight }: FoundPart) => [dvnLeft, dvnRight].some((dvn) => dvn && dvn === Number(text))
  switch (Number(searchType)) {
    case -1:
      // A single filter with both tests, so a part that matches by name and by number is listed
      // once.
      return parts.filter((part) => hasName(part) || hasDvn(part))
    case 0:
      return parts.filter(hasName)
    case 1:
      return parts.filter(hasDvn)
    case 2:
      return controller.invokeService('getSparePartByEtn', { ...request(), searchText: searchValue, onlyGraphics })
    default:
      return undefined
  }
}

/** Calculates the positions as they are now; the server keeps nothing of them. */
export const getCalcResultData: MobileController['getCalcResultData'] = () =>
  controller.invokeService('getCalculationPreview', {
    ...request(),
    modifications: retrievePositions(),
    resultType: 'complete',
    inMemoryCalculation: 'true',
  })

/**
 * Describes the vehicle instead of the contract, hence the body of its own. Without info,
 * construction time and code are undefined.
 */
export const getRimImages: MobileController['getRimImages'] = () =>
  controller.invokeService(
    'getVehicleRimImages',
    {
      request: {
        constructionTime: controller.info?.constructionTime,
        zavECode: controller.info?.eCode,
        locale: { ...controller.locale },
        releaseRestriction: 'REPAIR',
      },
    },
    'VehicleImagery',
  )

export const getOfflineDvnEquipments: MobileController['getOfflineDvnEquipments'] = (processes) =>
  controller.invokeService('checkEquipmentOffline', { ...request(), processes })

export const updateEquipment: MobileController['updateEquipment'] = async (dvns, equipment) => {
  // The result depends on the equipment, which the server may change even if its answer gets lost.
  calculation().uncalculatedModifications = true
  dropPreview()
  // Remembered before the wait, because another contract may be open when the answer arrives; the
  // stored changes below must still reach the one that was asked about.
  const { contractId } = controller
  const answer = await controller.invokeService<Record<string, unknown>>('updateEquipmentOffline', {
    ...request(),
    dvns,
    equipment,
  })
  controller.hasSentEquipment = true
  const { selected, deselected } = JSON.parse(equipment) as Record<'selected' | 'deselected', number[]>
  // The server has already made the change, so trouble with either stored file is reported and
  // doesn't make the call fail. The answer may be returned before both are written.
  controller.updateEquipmentsInInfo(selected, deselected, contractId).catch(reportFailure)
  keepPartFacts(contractId, answer.selectablePartsDelta as PartFacts).catch(reportFailure)
  return answer
}

export const updateEquipmentsInInfo: MobileController['updateEquipmentsInInfo'] = (
  selected,
  deselected,
  contractId = controller.contractId,
) =>
  changeData<ContractInfo>(contractFolder(contractId), 'info', (info) => {
    // Stored [3, 5, 8] with 5 deselected and 8 and 9 selected becomes [3, 8, 9]; the set keeps 8
    // from appearing twice. A number in both lists ends up selected, since removal comes first.
    const kept = info.equipments.filter((number) => !deselected.includes(number))
    return { ...info, equipments: [...new Set([...kept, ...selected])] }
  })
