/** What the modules of the older part-selection page ask. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { Bitmaps, VisualInfoFlags } from '../../../www/zod/zaziduvarureriv/older/model/panelEvents.ts'
import type { ZodData } from '../../../www/zod/zaziduvarureriv/older/model/zodClass.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { listImages } from '../../offlineService/images.ts'
import { makerGraphics, makerPicture } from '../../sampleCar/makerGraphics.ts'
import { makerNotes } from '../../sampleCar/makerNotes.ts'
import { partNumber } from '../../sampleCar/records.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, jsonIn, type Component, type WebCall } from '../call.ts'
import { catalogueActions } from '../catalogue/actions.ts'
import { refusal } from '../../refusals.ts'
import { settingsOf } from '../../offlineService/userSettings.ts'
import { startDataOf } from './companyDataMan.ts'
import { paintMethodActions, paintMethodOf } from './paintMethod.ts'
import { trialDrawingActions, trialStartOf } from './trialDrawings.ts'
import { visualInformationActions } from './visualInformation.ts'
import { replacementCostsOf } from './zidAdRemoteHelper/detailPanels.ts'
import { groupGraphicOf } from './zirOvOduv.ts'

/**
 * Sent only together with the drawings of a group; see the end of getAllDataForStart.
 */
const groupGraphic = 1
const bitmapWidth = 480

/** The parts that have photos. */
const visualInfoDvnsOf = (call: WebCall): number[] => [
  ...new Set(listImages(call.store, contractOf(call).id).flatMap(({ dvns }) => dvns)),
]

/**
 * The actions of the other modules are spread in first, so a method written here would win over
 * one of the same name there.
 */
export const zodRemoteHelper: Component = {
  ...catalogueActions,
  ...paintMethodActions,
  ...trialDrawingActions,
  ...visualInformationActions,

  getAllDataForStart(call): ZodData {
    const contract = contractOf(call)
    // Later members replace earlier ones of the same name. For a contract without drawings the
    // last spread is of false, which adds nothing, so graphicType is then left as trialStartOf
    // gave it, if at all. With drawings, groupGraphicOf is called without a key and gives the
    // first group.
    return {
      ...trialStartOf(call),
      paintSelection: paintMethodOf(contract),
      zodType: profileOf(contract).productVariant,
      useCalculatorsOnInputFields: settingsOf(call).chkShowCalculators,
      unitLacquerMaterialManufacturer: String(startDataOf(call).vehicleDependentData.unitLacquerMaterialManufacturer),
      visualInfoDvns: visualInfoDvnsOf(call),
      ...(hasDrawings(contract) && { graphicType: groupGraphic, ...groupGraphicOf(call) }),
    }
  },

  readVisualInfoFlag: (call): VisualInfoFlags => ({ graphicArray: null, visualInfoDvns: visualInfoDvnsOf(call) }),

  /** A page without the component has no work of its own; it only learns that the contract is still there. */
  updateVehicle(call) {
    contractOf(call)
    return {}
  },

  async getManufacturerBitmaps(call): Promise<Bitmaps> {
    contractOf(call)
    // The page sends the part number, not the dvn, so each note's dvn is turned into its number
    // for the comparison. Without a match no picture passes the filter and both bitmaps stay
    // undefined.
    const note = makerNotes.find(({ dvn }) => partNumber(dvn) === call.parameters.get('etn'))
    const pictures = makerGraphics.filter(({ id }) => note?.graphics.includes(id))
    // Promise.all keeps the order of the pictures, which is that of makerGraphics and not that of
    // the note. Every match is drawn, but a third one would be dropped. One that fails makes the
    // whole call fail.
    const [bitmap1, bitmap2] = await Promise.all(pictures.map((picture) => makerPicture(picture, bitmapWidth, 'png')))
    return { bitmap1, bitmap2 }
  },

  getCostCompareRenew(call) {
    const position = jsonIn<RepairPosition>(call, 'hailDamageJSON')
    if (!position) throw refusal('unreadable', call.language)
    // The code is set after the spread, so it replaces the one that the position was sent with.
    return replacementCostsOf(contractOf(call), { ...position, repairCode: 'E' })
  },
}
