/** What the trial page of the drawings asks. */
import type { TrialStart } from '../../../www/zod/zaziduvarureriv/trial/svgPanel/records.ts'
import { entryOf } from '../../joinTables.ts'
import { carIn, formats } from '../../offlineService/contractData.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { carGroups } from '../../sampleCar/sampleCar.ts'
import { titledDrawing } from '../../sampleCar/titledDrawing.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { sayIn } from '../../language.ts'

/**
 * Built once when the module loads, so that readGraphic can hand titledDrawing the codes of all
 * languages in formats and not just that of the caller.
 */
const languageCodes = Object.fromEntries(
  Object.entries(formats).map(([language, { languageZav }]) => [language, languageZav]),
)

/**
 * Takes the vehicle's keys from the car data in the caller's language and the main type's name
 * from the contract. The car data holds the keys in a form that Number turns into the numeric
 * fields of the answer.
 */
export function trialStartOf(call: WebCall): TrialStart {
  const contract = contractOf(call)
  const { vehicleType, manufacturer, mainType } = carIn(call.language).vehicleDependentData
  // A contract without drawings gets an empty list here. Its answer then holds just the group with
  // key 0, which is put in front below and bears the main type as its name.
  const groups = (hasDrawings(contract) ? carGroups : []).map(({ key, german, english }) => ({
    constructionGroupKey: key,
    constructionGroupName: sayIn(call.language)(english, german),
  }))
  return {
    constructionGroups: [{ constructionGroupKey: 0, constructionGroupName: contract.vehicle.mainType }, ...groups],
    countryZavCode: profileOf(contract).country.code,
    vehicleTypeKey: Number(vehicleType),
    manufacturerKey: Number(manufacturer),
    mainTypeKey: Number(mainType),
    languageCode: formats[call.language].languageZav,
  }
}

/** All vehicles have the drawings of the sample car, so its keys are not looked at. */
export const trialDrawingActions: Component = {
  readGraphic(call) {
    // A missing key becomes an empty text and goes through the same lookup as an unknown one. The
    // contract is asked as well, since the group list belongs to the car and would find a group
    // even for a contract without drawings.
    const group = entryOf(carIn(call.language).groups, call.parameters.get('constructionGroupKey') ?? '')
    if (!group || !hasDrawings(contractOf(call))) throw refusal('unknownItem', call.language)
    return { graphicArray: Buffer.from(titledDrawing(group.graphics, languageCodes)).toString('base64') }
  },
}
