/*
 * Holds the equipment that can be fitted to cars and commercial vehicles, and turns it into the
 * records that a case stores. A vehicle names one of the two lists, and each of its items becomes
 * a record in the wording of the case's language, ticked or not, with links between packages and
 * their contents. Items are told apart by their number, which is unique within one list but not
 * across both.
 */
import type { Language } from '../handler.ts'
import { wordingIn, type CatalogueVehicle, type Wording } from './types.ts'

/** An item of a vehicle's equipment, as a case keeps it under its kind. */
export interface EquipmentRecord {
  zav_id: number
  vehicle_id: string
  /**
   * The same as the key that the record stands under; setEquipment goes by it when it puts a
   * user's entries back.
   */
  kind: string
  description: string
  selected: boolean
  /**
   * False for all that is built here. A true value keeps the record when setEquipment replaces the
   * catalogue's equipment.
   */
  user_input: boolean
  restriction_repair: boolean
  restriction_appraisal: boolean
  /** What a package holds. */
  included_equipment?: { zav_id: number; description: string }[]
  /** The packages that hold this item. */
  parent_ids?: number[]
  /** List price of an extra, with tax. */
  new_price?: number
  /**
   * Leaves room for members that are not built here, such as those beginning with "valuation_",
   * which rememberExtras saves and recallExtras writes back.
   */
  [member: string]: unknown
}
export type EquipmentByKind = Record<string, EquipmentRecord[]>

export interface Item {
  id: number
  name: Wording
  price?: number
  /**
   * Numbers of the items in a package, which must stand in the list of the same vehicle: a number
   * that is not found there is left out of the record without an error.
   */
  holds?: number[]
  /** It changes nothing about a repair. */
  valueOnly?: true
  /** The VIN tells that it is fitted. */
  fitted?: true
  /** Of rims. */
  inches?: number
}

const lists: Record<CatalogueVehicle['equipment'], Record<string, Item[]>> = {
  car: {
    serial: [
      { id: 1, name: ['Front and side airbags', 'Front- und Seitenairbags'] },
      { id: 2, name: ['Stability control', 'Stabilitätsprogramm'] },
      { id: 3, name: ['Air conditioning', 'Klimaanlage'] },
      { id: 4, name: ['Electric windows', 'Elektrische Fensterheber'] },
      { id: 5, name: ['Heated door mirrors', 'Beheizbare Außenspiegel'] },
      { id: 6, name: ['Emergency brake assist', 'Notbremsassistent'] },
    ],
    serialPossible: [
      { id: 51, name: ['Digital radio', 'Digitalradio'], valueOnly: true },
      { id: 52, name: ['Lane assist', 'Spurhalteassistent'] },
    ],
    optional: [
      { id: 101, name: ['Metallic paint', 'Metallic-Lackierung'], price: 690, fitted: true },
      { id: 205, name: ['Parking sensors, front and rear', 'Einparkhilfe vorn und hinten'], price: 590, fitted: true },
      { id: 206, name: ['Reversing camera', 'Rückfahrkamera'], price: 350 },
      { id: 210, name: ['LED headlamps', 'LED-Scheinwerfer'], price: 1090 },
      { id: 220, name: ['Heated front seats', 'Sitzheizung vorn'], price: 380, valueOnly: true },
      { id: 221, name: ['Heated steering wheel', 'Lenkradheizung'], price: 150, valueOnly: true },
      { id: 230, name: ['Navigation system', 'Navigationssystem'], price: 1250, valueOnly: true },
      { id: 301, name: ['Winter package', 'Winterpaket'], price: 470, holds: [220, 221], valueOnly: true },
      { id: 302, name: ['Parking package', 'Parkpaket'], price: 820, holds: [205, 206] },
    ],
    optionalPossible: [
      { id: 401, name: ['Panoramic roof', 'Panoramadach'], price: 1190 },
      { id: 402, name: ['Swivelling tow bar', 'Schwenkbare Anhängerkupplung'], price: 940 },
    ],
    optionalRim: [
      { id: 501, name: ['Alloy wheels, 17 inch', 'Leichtmetallräder 17 Zoll'], price: 720, inches: 17 },
      { id: 502, name: ['Alloy wheels, 18 inch', 'Leichtmetallräder 18 Zoll'], price: 1280, inches: 18 },
    ],
  },
  commercial: {
    serial: [
      { id: 7, name: ['Driver’s airbag', 'Fahrerairbag'] },
      { id: 2, name: ['Stability control', 'Stabilitätsprogramm'] },
      { id: 4, name: ['Electric windows', 'Elektrische Fensterheber'] },
    ],
    serialPossible: [{ id: 51, name: ['Digital radio', 'Digitalradio'], valueOnly: true }],
    optional: [
      { id: 103, name: ['Air conditioning', 'Klimaanlage'], price: 1450, fitted: true },
      { id: 206, name: ['Reversing camera', 'Rückfahrkamera'], price: 480 },
      { id: 240, name: ['Auxiliary heater', 'Standheizung'], price: 1690, valueOnly: true },
      { id: 241, name: ['Suspension seat', 'Schwingsitz'], price: 560, valueOnly: true },
      { id: 303, name: ['Driver package', 'Fahrerpaket'], price: 1990, holds: [240, 241], valueOnly: true },
    ],
    optionalPossible: [{ id: 403, name: ['Tow bar', 'Anhängerkupplung'], price: 780 }],
    optionalRim: [],
  },
}

/**
 * Both lists in one, cars first, so numbers such as 2 and 206 occur twice. A search for 206 by
 * number alone meets the car's camera at 350 before the commercial one at 480.
 */
export const vehicleItems: readonly Item[] = Object.values(lists).flatMap((kinds) => Object.values(kinds).flat())

/**
 * The order counts: chosenRimSize takes the first match here, so equipment with both 501 and 502
 * gives 17.
 */
const optionalRims = Object.values(lists).flatMap(({ optionalRim = [] }) => optionalRim)

/** In inches, once somebody has told which rims the vehicle has. */
export const chosenRimSize = (equipment: readonly number[]): number | undefined =>
  optionalRims.find(({ id }) => equipment.includes(id))?.inches

interface Owner {
  caseId: string
  language: Language
  byVin: boolean
}

/**
 * Builds new records at each call, which lets recallExtras change them without touching the lists.
 */
export const equipmentOf = (vehicle: CatalogueVehicle, owner: Owner): EquipmentByKind =>
  recordsOf(lists[vehicle.equipment], owner)

/** The standard equipment is ticked; of the extras only what a VIN has told. */
export function recordsOf(kinds: Record<string, Item[]>, { caseId, language, byVin }: Owner): EquipmentByKind {
  // Across all kinds, since a package may hold items of another kind than its own.
  const all = Object.values(kinds).flat()
  const named = ({ id, name }: Item) => ({ zav_id: id, description: wordingIn(language, name) })
  // Package 301 holds 220 and 221, so its record includes both, and each of them has 301 among its
  // parents. Without contents or parents the arrays are empty. An item without a price has no
  // new_price member at all, rather than an undefined one.
  const recordOf = (kind: string, item: Item): EquipmentRecord => ({
    ...named(item),
    vehicle_id: caseId,
    kind,
    selected: kind === 'serial' || (byVin && item.fitted === true),
    user_input: false,
    restriction_repair: !item.valueOnly,
    restriction_appraisal: item.price !== undefined,
    included_equipment: all.filter(({ id }) => item.holds?.includes(id)).map(named),
    parent_ids: all.filter(({ holds }) => holds?.includes(item.id)).map(({ id }) => id),
    ...(item.price !== undefined && { new_price: item.price }),
  })
  // A kind without items keeps its empty array, as the rims of commercial vehicles do.
  return Object.fromEntries(
    Object.entries(kinds).map(([kind, items]) => [kind, items.map((item) => recordOf(kind, item))]),
  )
}
