/** What the assessor has recorded of parties, vehicle and damage. */
import type { Content } from 'pdfmake'
import type { PrintOrder } from './template.ts'
import { facts, passages, type Fact } from '../pdf/blocks.ts'
import { typeLabel } from '../samples/parties.ts'
import { bodiesOf, wholeTitleOf } from '../valuation/bodies.ts'
import type { AxleKind, AxleRecord } from '../vehicleCatalogue/axles.ts'
import { addressOf } from './caseFacts.ts'
import { vehicleName } from '../vehicleCatalogue/vehicleName.ts'
import { equipmentOf } from './equipment.ts'
import { wordingOf, type AboutCase } from './wording.ts'
import { joined, textOf } from '../joined.ts'

/**
 * One filled value is enough to pass the whole list on, rows without a value included. If every
 * value is empty, the result is an empty array, which vanishes when the callers spread it, so no
 * table without content is set.
 */
const factsIfAny = (list: Fact[]): Content[] => (list.some(([, value]) => value) ? [facts(list)] : [])

/**
 * One row for each participant, in the order of the record. The label stored with the party is
 * used only where `typeLabel` yields nothing for its types, and a party without types counts as
 * one with an empty list.
 */
export const partiesOf = ({ record, language }: PrintOrder): Content[] =>
  factsIfAny(
    record.participants.participants.map((party) => [
      typeLabel(party.type ?? [], language) || party.type_label,
      addressOf(party),
    ]),
  )

/** After an accident the odometer often can't be read. Whoever buys the vehicle goes by that, too. */
export function mileageOf(about: AboutCase): Fact[] {
  // The rows come back whether or not they hold a value. `vehicleOf` spreads them into its own
  // table and leaves it to `factsIfAny` to decide whether that table appears at all.
  const vehicle = about.record.vehicle_data
  const { say, measure } = wordingOf(about)
  // `kind` completes the field names: 'read' takes `vehicle_mileage_read` and its unit from
  // `vehicle_mileage_read_unit_value`. Each of the three readings thus keeps its own unit, and km
  // stands in only where that unit is null or undefined.
  const mileage = (kind: string) =>
    measure(vehicle[`vehicle_mileage_${kind}`], vehicle[`vehicle_mileage_${kind}_unit_value`] ?? 'km')
  return [
    [say('Mileage, as read', 'Laufleistung, abgelesen'), mileage('read')],
    [say('Mileage, as stated', 'Laufleistung, angegeben'), mileage('specified')],
    [say('Mileage, estimated', 'Laufleistung, geschätzt'), mileage('estimated')],
  ]
}

/**
 * Short facts go into one table, longer texts follow as passages. The two rows of `equipmentOf`
 * stand among the passages, and the vehicle's own setting decides whether they list all selected
 * items or only the relevant ones.
 */
export function vehicleOf(order: AboutCase): Content[] {
  const vehicle = order.record.vehicle_data
  const { say, day, measure } = wordingOf(order)
  // Gives the line for one axle, or an empty value if neither maker, dimension nor tread depth is
  // known.
  const tyreOf = (axle: AxleRecord, index: number): string => {
    // The order runs across the vehicle from left to right and has to match the "left / right" in
    // the title of the passage. An axle without twins has its two depths in the fields of the
    // outer wheels.
    const wheels = axle.twins
      ? ['left_outer', 'left_inner', 'right_inner', 'right_outer']
      : ['left_outer', 'right_outer']
    // Measured without a unit here, as the unit follows once after all depths of the axle.
    const depths = joined(
      wheels.map((wheel) => measure(axle[`tread_depth_${wheel}`])),
      ' / ',
    )
    // The check on `depths` keeps the unit from standing alone. Without it, "mm" would be joined
    // in for an axle with no depths, and an axle with no data would still get a line.
    const tyre = joined(
      [axle.manufacturer, axle.dimension, depths && joined([depths, vehicle.vehicle_tread_depth_unit_value ?? 'mm'])],
      ', ',
    )
    // `index` counts from 0, so the first axle is printed as 1. It is the position in the stored
    // list: if only the second axle has data, its line still begins with "Axle 2".
    return tyre && `${say('Axle', 'Achse')} ${index + 1}: ${tyre}`
  }
  // `map` hands `tyreOf` the position as its second argument. A vehicle without axles, or without
  // any of this kind, gives an empty list.
  const tyresOf = (kind: AxleKind) => joined((vehicle.vehicle_axle?.[kind] ?? []).map(tyreOf), '\n')
  return [
    ...factsIfAny([
      [say('Vehicle', 'Fahrzeug'), vehicleName(order.record)],
      [say('Number plate', 'Kennzeichen'), vehicle.vehicle_plate_number],
      [say('VIN', 'FIN'), vehicle.vehicle_vin],
      [say('First registration', 'Erstzulassung'), day(vehicle.vehicle_first_registration)],
      [say('Last registration', 'Letzte Zulassung'), day(vehicle.vehicle_last_registration)],
      ...mileageOf(order),
      [say('Colour', 'Farbe'), textOf(vehicle.vehicle_color)],
      [say('Body', 'Aufbau'), textOf(vehicle.vehicle_body)],
      [say('Power', 'Leistung'), measure(vehicle.vehicle_power, vehicle.vehicle_power_unit_value ?? 'kW')],
      [say('Fuel', 'Kraftstoff'), textOf(vehicle.vehicle_fuel_value)],
      [say('Previous owners', 'Vorbesitzer'), measure(vehicle.vehicle_count_previous_owner)],
    ]),
    ...passages([
      [say('On the mileage', 'Zur Laufleistung'), textOf(vehicle.vehicle_mileage_comment)],
      [say('Bodies', 'Aufbauten'), joined(bodiesOf(order.record).map(wholeTitleOf), '\n')],
      ...equipmentOf(order.record, order.language, vehicle.vehicle_print_all_equipment),
      [say('Tyres and tread depth, left / right', 'Bereifung und Profiltiefe, links / rechts'), tyresOf('mounted')],
      [say('Unmounted tyres', 'Nicht montierte Reifen'), tyresOf('unmounted')],
    ]),
  ]
}

/**
 * Each inspection brings its own table and remarks, one after the other. The state of the vehicle
 * is recorded once for all of them and follows at the end.
 */
export function inspectionsOf(order: AboutCase): Content[] {
  const vehicle = order.record.vehicle_data
  const { say, day } = wordingOf(order)
  // Prints the values only, one to a line, in the order of the object's keys. `Object.values`
  // throws on null and undefined, hence the empty object in their place.
  const listed = (findings: unknown) => joined(Object.values(findings ?? {}), '\n')
  return [
    ...vehicle.vehicle_inspection.flatMap(({ date, inspector_value, attendees, comment }) => [
      ...factsIfAny([
        [say('Inspected on', 'Besichtigt am'), day(date)],
        [say('Inspected by', 'Besichtigt von'), textOf(inspector_value)],
        [say('Present', 'Anwesend'), textOf(attendees)],
      ]),
      ...passages([[say('Remarks', 'Bemerkungen'), textOf(comment)]]),
    ]),
    ...factsIfAny([
      [say('General condition', 'Allgemeinzustand'), textOf(vehicle.vehicle_state_general_value)],
      [say('Bodywork', 'Karosserie'), textOf(vehicle.vehicle_state_body_value)],
      [say('Paint', 'Lack'), textOf(vehicle.vehicle_state_paint_value)],
      [say('Interior', 'Innenraum'), textOf(vehicle.vehicle_state_interior_value)],
      [say('Chassis', 'Fahrwerk'), textOf(vehicle.vehicle_state_chassis_value)],
      [say('Tyres', 'Reifen'), textOf(vehicle.vehicle_state_tires_value)],
      [say('Roadworthiness', 'Verkehrssicherheit'), textOf(vehicle.vehicle_roadworthiness_value)],
    ]),
    ...passages([
      [say('State of the vehicle', 'Besichtigungszustand'), listed(vehicle.vehicle_state_inspection)],
      [say('Conditions of the inspection', 'Besichtigungsbedingungen'), listed(vehicle.vehicle_condition_inspection)],
    ]),
  ]
}

/**
 * Returns rows instead of finished content, so that `damageOf` can set them among its own
 * passages.
 */
export function earlierDamageOf(about: AboutCase): Fact[] {
  const { vehicle_data: vehicle } = about.record
  const { say } = wordingOf(about)
  return [
    [say('Earlier damage, repaired', 'Reparierte Vorschäden'), textOf(vehicle.vehicle_damage_previous)],
    [say('Earlier damage, not repaired', 'Unreparierte Altschäden'), textOf(vehicle.vehicle_damage_unrepaired)],
  ]
}

/**
 * Draws on three parts of the record: the claim from `admin_data`, the areas from
 * `vehicle_damage`, and the description and earlier damage from `vehicle_data`.
 */
export function damageOf(order: PrintOrder): Content[] {
  const { admin_data: admin, vehicle_data: vehicle, vehicle_damage: damage } = order.record
  const { say } = wordingOf(order)
  return [
    ...factsIfAny([
      [say('Kind of claim', 'Schadenart'), admin.claim_type],
      [say('Place of loss', 'Schadenort'), textOf(admin.claim_location)],
      [say('Damaged areas', 'Schadenbereiche'), textOf(damage.area_description)],
    ]),
    ...passages([
      [say('Course of events', 'Schadenhergang'), textOf(admin.course_of_damage)],
      [say('Description of the damage', 'Schadenbeschreibung'), textOf(vehicle.vehicle_damage_description)],
      ...earlierDamageOf(order),
    ]),
  ]
}
