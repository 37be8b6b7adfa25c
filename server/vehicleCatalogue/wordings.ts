/**
 * A case keeps each choice as its code and the text that its author has read. Others read it in their own language, unless a user
 * has worded it.
 */
import type { Language } from '../handler.ts'
import { isRecord } from '../records.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import type { AxleRecord } from './axles.ts'
import { aggregateTree, bodyItems, bodyTree, choicesOf } from './bodies.ts'
import { damageAreasIn } from './damageAreas.ts'
import { vehicleItems, type EquipmentByKind } from './equipment.ts'
import { allWordingsOf, levels, wordingIn, type Wording } from './types.ts'
import { tyreTypeIn } from './tyres.ts'
import { catalogue } from './vehicles.ts'

/**
 * Every choice a case can hold, as pairs of code and wording: vehicle levels, classifications and
 * markets, both body trees, equipment and the option lists. Equipment goes by its id. An option
 * list entry has its code first, and the rest of it is the wording.
 */
const choices: [code: unknown, name: Wording][] = [
  ...catalogue
    .flatMap((vehicle) => [
      ...levels.map((level) => vehicle[level]),
      ...Object.values(vehicle.classification).flat(),
      ...vehicle.markets,
    ])
    .concat(choicesOf(bodyTree), choicesOf(aggregateTree))
    .map(({ code, name }): [unknown, Wording] => [code, name]),
  ...[...vehicleItems, ...bodyItems].map(({ id, name }): [unknown, Wording] => [id, name]),
  ...Object.values(optionLists)
    .flat()
    .map(([code, ...name]): [unknown, Wording] => [code, name]),
]

/**
 * Both parts go through String, so a code kept as the number 7 and one kept as "7" give the same
 * key.
 */
const keyOf = (code: unknown, text: unknown): string => `${String(code)} ${String(text)}`
/**
 * Each wording of a choice gets its own key, so a text is found whatever language its author read
 * it in. Where two choices share both code and text, the later one in the list wins. A text that a
 * user has changed has no key and stays as it is.
 */
const names = new Map(
  choices.flatMap(([code, name]) => allWordingsOf(name).map((text): [string, Wording] => [keyOf(code, text), name])),
)

/** For fields that keep the text of a choice without its code, or what somebody has typed in its place. */
const choiceIn =
  (list: string) =>
  <Text>(language: Language, text: Text): Text | string => {
    // The list has to exist in optionLists. Without a code the text alone decides, so the first
    // entry with that wording is taken.
    const names = optionLists[list]!.map(([, ...name]): Wording => name)
    const known = names.find((name) => allWordingsOf(name).includes(String(text)))
    return known ? wordingIn(language, known) : text
  }
/** Of a contract. */
export const colourIn = choiceIn('vehicle_colors')
const attendeesIn = choiceIn('inspection_attendees')

/**
 * Changes the holder in place and looks at its own string members only; nested objects need a call
 * of their own. The holder must be an object, as Object.entries throws on null or undefined.
 */
function reword(holder: Record<string, unknown>, language: Language): void {
  for (const [member, text] of Object.entries(holder)) {
    if (typeof text !== 'string' || text === '') continue
    // The code stands beside the text: x_value and x_zav are both looked up with x_code, and so is
    // a plain x.
    const name = names.get(keyOf(holder[`${member.replace(/_(value|zav)$/, '')}_code`], text))
    if (name) holder[member] = wordingIn(language, name)
  }
}

/** Where several can be chosen, their texts stand by their codes. */
function rewordByCode(texts: unknown, language: Language): void {
  if (!isRecord(texts)) return
  for (const [code, text] of Object.entries(texts)) {
    const name = names.get(keyOf(code, text))
    if (name) texts[code] = wordingIn(language, name)
  }
}

function rewordEquipment(kinds: EquipmentByKind = {}, language: Language): void {
  for (const item of Object.values(kinds).flat()) {
    // This skips the item's included equipment too, as the inner loop is never reached.
    if (item.user_input) continue
    // Included equipment is followed one level deep. A description without a known choice is
    // itself handed to wordingIn as the wording.
    for (const one of [item, ...(item.included_equipment ?? [])])
      one.description = wordingIn(language, names.get(keyOf(one.zav_id, one.description)) ?? one.description)
  }
}

/**
 * The tyre type is translated by its own function, after the fields that have a code beside them.
 */
export function rewordAxle(axle: AxleRecord, language: Language): void {
  reword(axle, language)
  if (axle.tire_type) axle.tire_type = tyreTypeIn(language, axle.tire_type)
}

/**
 * Rewrites the given record and returns that same object, so a caller that still needs the stored
 * texts has to pass a copy. A new part of the record with choices in it must be added here, since
 * reword doesn't descend.
 */
export function inLanguage(record: CaseRecord, language: Language): CaseRecord {
  const { admin_data, vehicle_data: data, vehicle_damage: damage } = record
  reword(admin_data, language)
  reword(data, language)
  reword(record.result.vehicle, language)
  reword(record.valuation, language)
  for (const inspection of data.vehicle_inspection ?? [])
    inspection.attendees = attendeesIn(language, inspection.attendees)
  for (const axle of Object.values(data.vehicle_axle ?? {}).flat()) rewordAxle(axle, language)
  rewordEquipment(data.vehicle_equipment, language)
  // The check also covers a case without any damage record.
  if (typeof damage?.area_description === 'string')
    damage.area_description = damageAreasIn(language, damage.area_description)
  rewordByCode(data.vehicle_state_inspection, language)
  rewordByCode(data.vehicle_condition_inspection, language)
  for (const { tags } of record.participants.participants) rewordByCode(tags, language)
  for (const body of data.vehicle_truck_bodies ?? []) {
    reword(body, language)
    reword(body.aggregate, language)
    rewordEquipment(body.equipment, language)
  }
  return record
}
