/** Which vehicle a contract is for: what its page shows, and what the page's form changes. */
import dayjs from 'dayjs'
import type { ModelPageData } from '../../../www/zod/standIn/modelPage/records.ts'
import { calculate } from '../../calculation/calculate.ts'
import { Refusal, type Language } from '../../handler.ts'
import { sayIn, textIn } from '../../language.ts'
import { constructionTimeOf, monthOfConstructionTime } from '../../contracts/constructionTime.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { carKey } from '../../sampleCar/vehicle.ts'
import { profileOf } from '../../samples/profiles.ts'
import { vehicleOfVin } from '../../vehicleCatalogue/candidates.ts'
import { catalogueVehicleOf } from '../../vehicleCatalogue/ofContract.ts'
import { eCodeOf } from '../../vehicleCatalogue/searchTree.ts'
import { levels, wordingIn, type CatalogueVehicle } from '../../vehicleCatalogue/types.ts'
import { catalogue, isDrawn } from '../../vehicleCatalogue/vehicles.ts'
import { changeOpenContract, contractOf, readOnlyReason, type Component, type WebCall } from '../call.ts'
import { fields } from '../contractOpening/fields.ts'
import { month, text, UnreadableEntry, type Form } from '../contractOpening/kinds.ts'
import { changedFieldsIn } from './changedFields.ts'
import { equipmentGroupsOf } from './equipment.ts'

/**
 * The names come in the order of `levels`, and engage takes them apart by position, so the two
 * have to stay in step.
 */
const namesOf = (vehicle: CatalogueVehicle, language: Language): string[] =>
  levels.map((level) => wordingIn(language, vehicle[level].name))

/**
 * Spaces around a typed VIN and small letters do not matter. Undefined means that no vehicle was
 * found for it.
 */
const vehicleOfTypedVin = (typed: string): CatalogueVehicle | undefined => vehicleOfVin(typed.trim().toUpperCase())

/** A contract that was begun on the web with a VIN gets its vehicle from that, unless somebody has chosen one since. */
const awaitsVinRequest = (contract: Contract): boolean =>
  contract.caseId === null &&
  contract.positions.length === 0 &&
  contract.vinAtLastChoice !== contract.vin &&
  vehicleOfTypedVin(contract.vin) !== undefined

/** Elsewhere the kilometres are enough, and the first page asks for them. */
const additionalInfo: Record<string, ModelPageData['additionalInfo']> = { CH: 'full', AT: 'mileage' }
/**
 * Undefined for a country other than CH and AT.
 */
export const additionalInfoIn = (contract: Contract) => additionalInfo[profileOf(contract).country.iso]

/**
 * The names shown are those stored in the contract, so a vehicle typed by hand appears as it was
 * entered. Its eCode is empty when the catalogue has no match, and the same code goes out as
 * initialECode.
 */
export function modelPageDataOf(call: WebCall): ModelPageData {
  const contract = contractOf(call)
  const { separators } = profileOf(contract).country
  const known = catalogueVehicleOf(contract)
  const eCode = known ? eCodeOf(known) : ''
  // Reads through the same field definitions that stepsFor writes with, and with the same
  // separators, so a value comes back in the notation in which it was shown.
  const shown = (name: string): string => fields[name]!.read(contract, separators)
  const { manufacturer, mainType, subType } = contract.vehicle
  return {
    catalogue: catalogue.map((vehicle) => ({ eCode: eCodeOf(vehicle), names: namesOf(vehicle, call.language) })),
    vehicle: {
      vin: contract.vin,
      eCode,
      names: [manufacturer, mainType, subType],
      constructionMonth: monthOfConstructionTime(contract.constructionTime),
      cafiMilesTacho: shown('txtMiles'),
      cafiOpHours: shown('txtOperatingHours'),
      cafiNoteOnPerf: shown('noteOnPerformance'),
      cafiVehicleCondition: shown('cafiVehicleCondition'),
      cafiLastKFM: shown('lastMFK'),
    },
    facts: {
      initialECode: eCode,
      existParts: contract.positions.length > 0,
      keepParts: 'CHOOSEN_BY_USER',
      doVinRequest: awaitsVinRequest(contract) && !readOnlyReason(call, contract),
    },
    additionalInfo: additionalInfoIn(contract),
  }
}

/**
 * Puts a catalogue vehicle into the contract. The lookup precedes the first assignment, so an
 * unknown code throws and leaves the contract as it was.
 */
function engage(contract: Contract, eCode: string): void {
  const vehicle = catalogue.find((one) => eCodeOf(one) === eCode)
  if (!vehicle) throw new UnreadableEntry(eCode)
  // The contract may know it by other names, and have equipment from the app that no page here offers.
  if (vehicle === catalogueVehicleOf(contract)) return
  // Names are stored in English whatever the user's language. The first level has no place in the
  // contract's vehicle and is skipped.
  const [, manufacturer = '', mainType = '', subType = ''] = namesOf(vehicle, 'en')
  contract.vehicle = { manufacturer, mainType, subType }
  // Groups the first eight characters as two, three and three and drops the rest: AB123456XY
  // becomes "AB 123 456". A shorter code does not match and is stored unchanged.
  contract.eCode = eCode.replace(/^(..)(...)(...).*/, '$1 $2 $3')
  delete contract.ownECode
  // A drawn vehicle keeps a key that the contract already has and otherwise gets carKey; one
  // without drawings has its key emptied.
  contract.vehicleKey = isDrawn(vehicle) ? contract.vehicleKey || carKey : ''
  // Asked for only now that the contract holds the new vehicle. Equipment numbers that are not
  // among these groups are dropped.
  const offered = equipmentGroupsOf(contract, 'en').flatMap(({ items }) => items.map(({ id }) => id))
  contract.equipment = contract.equipment.filter((number) => offered.includes(number))
}

/**
 * Takes a vehicle typed by hand, which has neither code nor key. Manufacturer and main type are
 * required, the sub type may stay empty. All three are parsed before the contract is touched, and
 * its equipment is left alone, unlike in engage.
 */
function disengage(contract: Contract, parameters: URLSearchParams): void {
  const { separators } = profileOf(contract).country
  const [manufacturer, mainType, subType = ''] = ['txtManufacturer', 'txtMainType', 'txtSubType'].map((name) =>
    text(80).parse(parameters.get(name) ?? '', separators),
  )
  if (!manufacturer || !mainType) throw new UnreadableEntry('')
  Object.assign(contract, { vehicle: { manufacturer, mainType, subType }, eCode: '', vehicleKey: '' })
  delete contract.ownECode
}

function writeVehicle(contract: Contract, parameters: URLSearchParams): void {
  // Kept from before the choice, because both branches below may overwrite it and the removal of
  // parts depends on the comparison.
  const { eCode } = contract
  if (parameters.has('chkDisengaged')) disengage(contract, parameters)
  else engage(contract, parameters.get('selSubType') ?? '')
  // From here on awaitsVinRequest is false until the VIN changes again. A VIN sent with the same
  // form has its turn earlier, as stepsFor puts this step last.
  contract.vinAtLastChoice = contract.vin
  if (contract.eCode !== eCode && parameters.get('removeParts') === 'true')
    Object.assign(contract, {
      positions: [],
      italiaOverwrites: [],
      comments: {},
      chosenAlternatives: undefined,
      typedAlternatives: undefined,
      optimisation: undefined,
    })
}

/** A vehicle without drawings brings no list of parts, in which the page could look up those that were kept. */
function namePositions(contract: Contract, language: Language): void {
  // Runs after the vehicle has changed and takes the names from a fresh calculation. The check
  // with includes compares by identity, so lines whose position is not the contract's own object
  // are passed over.
  const { lines, possibleLines } = calculate(contract)
  for (const { position, name } of [...lines, ...possibleLines])
    if (position.processNumber && contract.positions.includes(position))
      Object.assign(position, { processName: textIn(language, name), isManualName: true })
}

function writeConstructionTime(contract: Contract, typed: string): void {
  // An entry without a month becomes null, which dayjs treats as an invalid date; undefined would
  // mean the present moment. The year is then NaN, and the negated comparison below refuses it
  // too. 1970 is refused, 1971 accepted.
  const start = dayjs(month.parse(typed, profileOf(contract).country.separators) ?? null)
  if (!(start.year() > 1970) || start.isAfter(dayjs())) throw new UnreadableEntry(typed)
  contract.constructionTime = constructionTimeOf(start.format('YYYY-MM-DD'))
}

/**
 * Each of these is written by a step of its own, in this order, so on the way back one unreadable
 * entry does not cost the others.
 */
const sharedFields = ['txtVin', 'txtMiles', 'txtOperatingHours', 'lastMFK', 'noteOnPerformance', 'cafiVehicleCondition']
/**
 * A change to any one of these runs writeVehicle, which reads the whole form and not just the
 * changed fields.
 */
const choosingFields = ['chkDisengaged', 'chosenByHand', 'txtECode', 'txtManufacturer', 'txtMainType', 'txtSubType']

/** Each either succeeds whole or throws before it has changed anything. */
function stepsFor(contract: Contract, changed: Form, parameters: URLSearchParams): (() => void)[] {
  const { separators } = profileOf(contract).country
  // Only the kilometres lose their thousands separators here: with a point as separator, 12.500
  // becomes 12500.
  const typed = (name: string): string =>
    name === 'txtMiles' ? changed[name]!.replaceAll(separators.thousandsSeparator, '') : changed[name]!
  return [
    ...sharedFields
      .filter((name) => name in changed)
      .map((name) => () => fields[name]!.write(contract, typed(name), separators)),
    ...('txtConstructionTime' in changed ? [() => writeConstructionTime(contract, typed('txtConstructionTime'))] : []),
    ...(choosingFields.some((name) => name in changed) ? [() => writeVehicle(contract, parameters)] : []),
  ]
}

/**
 * Values of the parameter `target` with which an unreadable entry is skipped instead of refused.
 */
const waysBack = ['globalBack', 'actionBack', 'contractOpeningPage']

/** On the way back the page sends its form unchecked; what can be read of it is kept. */
export function storeVehicle(call: WebCall): void {
  const { parameters, language, store } = call
  const changed = changedFieldsIn(call)
  // A form without changes ends here, so the contract is not opened for a change and no
  // recalculation follows.
  if (Object.keys(changed).length === 0) return
  const { id, isResultObsolete } = changeOpenContract(call, (contract) => {
    // Noted before the steps run, since a new choice of vehicle may take the drawings away.
    const hadDrawings = hasDrawings(contract)
    for (const step of stepsFor(contract, changed, parameters)) {
      try {
        step()
      } catch (error) {
        // Only unreadable entries are dealt with here; every other error passes through.
        if (!(error instanceof UnreadableEntry)) throw error
        // Skips this one step and goes on with the next, which is sound only because a step that
        // throws has changed nothing.
        if (waysBack.includes(parameters.get('target') ?? '')) continue
        const reason = sayIn(language)(
          'Nothing was saved. Please check the entries',
          'Es wurde nichts gespeichert. Bitte prüfen Sie die Eingaben',
        )
        throw new Refusal(400, reason)
      }
    }
    if (hadDrawings && !hasDrawings(contract)) namePositions(contract, language)
  })
  // Else the case would keep the amounts of another vehicle.
  if (isResultObsolete) recalculateContract(store, id)
}

export const modelPageActions: Component = {
  /** Only answers: the vehicle is stored with the page's form. */
  vinRequest(call) {
    contractOf(call)
    const vehicle = vehicleOfTypedVin(call.parameters.get('vin') ?? '')
    // The code is undefined when the VIN leads to no vehicle.
    return { eCode: vehicle && eCodeOf(vehicle) }
  },
}
