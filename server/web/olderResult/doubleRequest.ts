/** A contract whose damage was asked for before: what has changed since, and whether it still counts as a repetition. */
import { filled } from '../../language.ts'
import dayjs from 'dayjs'
import type { DoubleRequestData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { nameOf } from '../../calculation/catalogue.ts'
import type { Contract } from '../../contracts/contract.ts'
import { earlierRequestOf } from '../../samples/earlierRequest.ts'
import { readOnlyReason } from '../call.ts'
import { dayText } from '../contactRecords.ts'
import { isEntered } from '../resultPage/selections.ts'
import type { ResultView } from './view.ts'

/**
 * Both limits are still allowed: 30 days and 2 positions pass, 31 days or 3 positions do not.
 */
const limits = { days: 30, changedPositions: 2 }

/**
 * Reduces a contract to what is compared. The earlier and the present contract both go through
 * here, and so does the key of the confirmation, so a member added here also makes users confirm
 * again.
 */
function requestOf({ eCode, vehicle, vin, equipment, positions }: Contract) {
  // The three keys are the first three parts of the code between spaces. A part that is absent
  // stays undefined.
  const [vehicleTypeKey, vehicleManufacturerKey, vehicleMainTypeKey] = eCode.split(' ')
  // A position is known by its number and repair code, such as 11140E. Without a number its
  // English name is used, whatever language the user has, so that the key does not change with the
  // language.
  const names = positions
    .filter(isEntered)
    .map((own) => `${own.processNumber || nameOf(own).en}${own.repairCode ?? ''}`)
  // Sorting keeps the order of entry out of the key, and the Set lets a position entered twice
  // count once.
  return {
    vin,
    vehicleTypeKey,
    vehicleManufacturerKey,
    vehicleManufacturerBenn: vehicle.manufacturer,
    vehicleMainTypeKey,
    vehicleMainTypeBenn: vehicle.mainType,
    equipments: equipment.map(String).toSorted(),
    positions: [...new Set(names)].toSorted(),
  }
}

/** Changes with all that is compared, so that the user confirms each state of the request once. */
export const requestKeyOf = (contract: Contract): string | undefined =>
  earlierRequestOf(contract) && JSON.stringify(requestOf(contract))

const without = (list: string[], others: string[]): string[] => list.filter((item) => !others.includes(item))

/**
 * Returns an empty record when there is no earlier request or the contract is read-only. Otherwise
 * it compares both requests and tells whether the user still has to confirm.
 */
export function doubleRequestOf({ call, contract, say }: ResultView): DoubleRequestData {
  const earlier = earlierRequestOf(contract)
  if (!earlier || readOnlyReason(call, contract)) return {}
  const [before, now] = [requestOf(earlier), requestOf(contract)]
  // A position whose repair code changed is in both lists: 5010E turned into 5010R is one added
  // and one removed. One such change therefore uses up the limit of 2, and a second one exceeds
  // it.
  const changes = {
    dRpositionsAdded: without(now.positions, before.positions),
    dRpositionsRemoved: without(before.positions, now.positions),
    dRequipmentsAdded: without(now.equipments, before.equipments),
    dRequipmentsRemoved: without(before.equipments, now.equipments),
  }
  const countDeltaPositions = changes.dRpositionsAdded.length + changes.dRpositionsRemoved.length
  const countDeltaEquipments = changes.dRequipmentsAdded.length + changes.dRequipmentsRemoved.length
  const today = dayjs()
  // Both times are set to the start of their day, so calendar days are counted. From 23:00
  // yesterday to 01:00 today is 1 day, not 0.
  const diffDays = today.startOf('day').diff(dayjs(earlier.created).startOf('day'), 'day')
  const obstacles = {
    isPartsChanged: countDeltaPositions > limits.changedPositions,
    isEquipmentsChanged: countDeltaEquipments > 0,
    isExceedNaxDelay: diffDays > limits.days,
  }
  // An obstacle that does not apply leaves false in the list, which the filter removes, so the
  // length is the number of obstacles.
  const reasons = [
    obstacles.isPartsChanged && filled(say('{0} positions differ', '{0} Positionen weichen ab'), countDeltaPositions),
    obstacles.isEquipmentsChanged && say('The equipment differs', 'Die Ausstattung weicht ab'),
    obstacles.isExceedNaxDelay &&
      filled(say('More than {0} days have passed', 'Mehr als {0} Tage sind vergangen'), limits.days),
  ].filter((reason) => reason !== false)
  // The key is a string here, because an earlier request exists. A contract that has nothing
  // confirmed therefore never matches, and a change to the VIN, vehicle, equipment or positions
  // ends an earlier confirmation.
  const isConfirmed = contract.confirmedRequest === requestKeyOf(contract)
  // Until the request is confirmed the dialog is active and nothing counts as a repetition. After
  // that it counts as one only if no reason speaks against it.
  return {
    isDoubleRequest: isConfirmed && reasons.length === 0,
    doubleRequestDialogActive: !isConfirmed,
    showDoubleRequestConfirmationDialog: reasons.length > 0,
    doublerequestReason: reasons,
    doubleRequestEntities: [
      'date',
      'vin',
      'vehicleTypeKey',
      'vehicleManufacturerKey',
      'vehicleMainTypeKey',
      'equipments',
      'positions',
    ],
    oldDoubleRequestBean: { ...before, date: dayText(earlier.created) },
    newDoubleRequestBean: { ...now, date: dayText(today.toISOString()) },
    ...changes,
    ...obstacles,
    countDeltaPositions,
    countDeltaEquipments,
    diffDays,
    doubleRequestChanged: 'vehicleRepair.lbl.doubleRequest.changed',
    doubleRequestNotChanged: 'vehicleRepair.lbl.doubleRequest.notChanged',
    doubleRequestNo: 'vehicleRepair.lbl.doubleRequest.no',
    doubleRequestYes: 'vehicleRepair.lbl.doubleRequest.yes',
  }
}
