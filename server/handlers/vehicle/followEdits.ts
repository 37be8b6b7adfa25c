/** What follows from a patch of the vehicle: later choices go with an earlier one, and the construction time locks it. */
import { isDeepStrictEqual } from 'node:util'
import { notInspected } from '../../../www/app/valuation/conditionFormula.ts'
import { ownersAfter } from '../../../www/app/valuation/ownersFormula.ts'
import { earlierDamageIn, isAsDescribed } from '../../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import { languageOf, type Call } from '../../handler.ts'
import { forgetEntry } from '../../results/entries.ts'
import type { CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { dayIn } from '../../valuation/entries.ts'
import { otherModelByVin } from '../../vehicleCatalogue/candidates.ts'
import {
  forgetChoices,
  forgetConstructionTime,
  lockVehicle,
  setConstructionTime,
} from '../../vehicleCatalogue/identify.ts'
import { isSpecial, vehicleIn } from '../../vehicleCatalogue/searchTree.ts'
import { groups, levels } from '../../vehicleCatalogue/types.ts'
import { followMethodOfVehicle } from '../calculationRates/paintMethod.ts'
import { mayQuery } from './queryRights.ts'
import { followReferenceEdits } from './referenceVehicle.ts'

type IsEdited = (name: string) => boolean

function followChoices(call: Call, data: VehicleData, before: VehicleData, isEdited: IsEdited): void {
  for (const field of [...levels, ...groups].filter(isEdited)) {
    // A name that comes without a code was typed.
    if (isEdited(`${field}_code`)) data[`${field}_zav`] = data[field]
    else delete data[`${field}_code`]
  }
  if (isEdited('vehicle_type_code') && isSpecial(data) && !isEdited('vehicle_model_code'))
    for (const level of levels.slice(1)) delete data[`${level}_code`]
  if (levels.every((level) => (data[`${level}_code`] ?? null) === (before[`${level}_code`] ?? null))) return
  const outdated = [...groups, 'vehicle_marketindex', 'vehicle_zav_e_code'].filter((field) => !isEdited(field))
  forgetChoices(data, outdated)
  if (call.query.resetConstructionTime !== 'false') forgetConstructionTime(data)
}

/** A number of owners that was taken over from the previous ones follows these. */
function followOwners(data: VehicleData, isEdited: IsEdited): void {
  const owners = ownersAfter(data.vehicle_count_previous_owner)
  if (isEdited('vehicle_count_owner'))
    data.vehicle_count_owner_follows = owners !== undefined && owners === data.vehicle_count_owner
  else if (data.vehicle_count_owner_follows && isEdited('vehicle_count_previous_owner'))
    data.vehicle_count_owner = owners ?? null
  if (isEdited('vehicle_count_owner') || isEdited('vehicle_count_owner_unknown'))
    data.vehicle_count_owner_is_older = owners === undefined
}

const isAsInspected = ({
  vehicle_state_general_code: inspected,
  vehicle_state_zav_code: chosen,
}: VehicleData): boolean => Boolean(inspected) && chosen === inspected

const inspectedIn = (data: VehicleData): unknown => data.vehicle_state_general_code || notInspected

/**
 * So does the condition that a value counts, once it is the one found at the inspection. Another that was chosen stays, and is named when the
 * inspection finds something new.
 */
function followCondition({ vehicle_data: data, valuation }: CaseRecord, before: VehicleData, isEdited: IsEdited): void {
  const isTakenOver = before.vehicle_state_zav_follows ?? isAsInspected(before)
  const isFollowing = Boolean(isTakenOver) && !isEdited('vehicle_state_zav_code')
  if (isFollowing)
    for (const end of ['code', 'value']) data[`vehicle_state_zav_${end}`] = data[`vehicle_state_general_${end}`] ?? null
  data.vehicle_state_zav_follows = isFollowing || isAsInspected(data)
  if (isFollowing || isEdited('vehicle_state_zav_code')) valuation.condition_beside = inspectedIn(data)
  else valuation.condition_beside ??= inspectedIn(before)
}

/**
 * A body that was registered with its vehicle has come with it, and so has an extra that was fitted on that day. What is emptied is mostly typed
 * anew: until then they keep their day.
 */
export function followRegistration(data: VehicleData, before: VehicleData): void {
  const former = before.vehicle_first_registration || before.vehicle_first_registration_emptied
  const now = data.vehicle_first_registration
  if (!now) return void (data.vehicle_first_registration_emptied = former)
  delete data.vehicle_first_registration_emptied
  const day = dayIn(former)
  const isThen = (date: unknown): boolean => day !== undefined && dayIn(date)?.isSame(day) === true
  const bodies = data.vehicle_truck_bodies ?? []
  for (const part of bodies.flatMap((body) => [body, body.aggregate]))
    if (isThen(part.first_registration)) part.first_registration = now
  const extras = [data.vehicle_equipment, ...bodies.map(({ equipment }) => equipment)]
  for (const item of extras.flatMap((kinds = {}) => Object.values(kinds).flat()))
    if (isThen(item.valuation_install_date)) item.valuation_install_date = now
}

/** Earlier damage that the value counts, and that the case no longer names, was never there. Several are emptied one by one. */
function followEarlierDamage(record: CaseRecord, before: VehicleData) {
  const { valuation, vehicle_data } = record
  const [named, chosen] = [earlierDamageIn(before), valuation.accident_damage_code]
  if (named.length > 0 && isAsDescribed(chosen, named)) valuation.described_damage = chosen
  const isCounted = Boolean(chosen) && valuation.described_damage === chosen
  if (!isCounted || named.length === 0 || earlierDamageIn(vehicle_data).length > 0) return {}
  const nothing = { accident_damage_code: null, accident_damage: null }
  Object.assign(valuation, nothing)
  delete valuation.described_damage
  forgetEntry(record, 'accident_damage_code')
  return { valuation: nothing }
}

/** `before` is the vehicle as it was. Gives the part of the case that has changed, null for what is gone. */
export function followVehicleEdits(call: Call, record: CaseRecord, before: VehicleData, paths: string[]) {
  const data = record.vehicle_data
  const isEdited: IsEdited = (name) => paths.includes(`vehicle_data/${name}`)

  if (!before.vehicle_locked) {
    if (call.query.storeZAVFields !== 'false') followChoices(call, data, before, isEdited)
    const isDated = isEdited('vehicle_construction_time') && (vehicleIn(data) !== undefined || isSpecial(data))
    if (isDated || data.vehicle_locked) lockVehicle(record, languageOf(call))
  }
  followReferenceEdits(data, before, isEdited)
  if (isEdited('vehicle_paint_method_code')) followMethodOfVehicle(call, record, before)
  followOwners(data, isEdited)
  if (isEdited('vehicle_vin'))
    data.vehicle_model_by_vin = mayQuery(call, 'VIN') ? otherModelByVin(data, languageOf(call)) : undefined
  if (isEdited('vehicle_state_general_code') || isEdited('vehicle_state_zav_code'))
    followCondition(record, before, isEdited)
  if (isEdited('vehicle_first_registration')) followRegistration(data, before)
  const registered = isEdited('vehicle_first_registration') && data.vehicle_first_registration
  if (
    registered &&
    data.vehicle_construction_time_by === 'first_registration' &&
    !isEdited('vehicle_construction_time')
  )
    setConstructionTime(data, String(registered))

  const names = Object.keys({ ...before, ...data }).filter((name) => !isDeepStrictEqual(before[name], data[name]))
  const { restriction_available_repair, restriction_available_appraisal } = record
  return {
    ...followEarlierDamage(record, before),
    vehicle_data: Object.fromEntries(names.map((name) => [name, data[name] ?? null])),
    ...(names.includes('vehicle_locked') && { restriction_available_repair, restriction_available_appraisal }),
  }
}
