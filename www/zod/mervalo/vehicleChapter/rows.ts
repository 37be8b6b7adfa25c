/** What is told of a vehicle depends on the country of its calculation. */
import { markup } from '../../global/markup.ts'
import { displayed, type Fact, type FactValue } from '../templates/factTable.ts'
import type { MessageFunction } from '../templates/records.ts'

type Text = string | number | null

interface Colour {
  colorName?: Text
  colorCode?: Text
}

/** All texts are markup, in which the server has encoded what users typed. */
export interface VehicleRecord {
  desc?: Text
  vin?: Text
  zavECode?: Text
  /** 1 when `kba`, the national type code, counts. */
  hasKba?: Text
  kba?: Text
  isSwitzerlandProcess?: boolean
  isAustriaProcess?: boolean
  isGermanyProcess?: boolean
  regDate?: Text
  regNumber?: Text
  baseNumberCh?: Text
  kilometer?: Text
  kilometerMilesOpHours?: Text
  generalInspection?: Text
  /** The last Swiss inspection. */
  cafiLastKFM?: Text
  vehicleBuildYear?: Text
  equipments?: Record<string, Text> | null
  colorList?: { colorData1?: Colour | null; colorData2?: Colour | null } | null
  lacquerNrList?: { value?: Text }[] | null
}

/**
 * The first flag that is set wins, in the order Switzerland, Austria, Germany. With none set there
 * is no key, and `vehicleRows` leaves the label empty.
 */
function typeCodeKey(vehicle: VehicleRecord): string | undefined {
  if (vehicle.isSwitzerlandProcess) return 'vehicleSelection.lbl.typeNoteNumberCh'
  if (vehicle.isAustriaProcess) return 'common.lbl.natCodeAustria'
  return vehicle.isGermanyProcess ? 'common.lbl.kba' : undefined
}

/**
 * Each fact becomes two cells, so a row of three facts has six. A single fact whose value spans
 * five columns fills the same width: 1 + 5.
 */
function registrationRows(vehicle: VehicleRecord, msg: MessageFunction): Fact[][] {
  const label = (name: string) => msg(`vehicleRepair.lbl.${name}`)
  const registration: Fact[] = [
    [msg('vehicleSelection.lbl.registrationDate'), vehicle.regDate],
    [label('registrationNumber'), vehicle.regNumber],
  ]
  // The three units are joined into one label, with " / " put in front from the second on.
  const units = ['mileageKm', 'miles', 'operatingHours'].map(
    (name, index) => markup`${index > 0 && ' / '}${displayed(label(name))}`,
  )
  // The pair of non-breaking spaces fills two cells, which moves the use to the third pair of its
  // row.
  const use: Fact[] = [
    ['\u00A0', '\u00A0'],
    [markup`${units}`, vehicle.kilometerMilesOpHours],
  ]
  if (vehicle.isSwitzerlandProcess)
    return [
      [...registration, [msg('vehicleSelection.lbl.baseNumberCh'), vehicle.baseNumberCh]],
      [[label('lastMFK'), vehicle.cafiLastKFM], ...use],
    ]
  if (vehicle.isAustriaProcess) return [registration, [[label('generalInspection'), vehicle.generalInspection], ...use]]
  return [
    [...registration, [label('kilometer'), vehicle.kilometer]],
    [[label('generalInspection'), vehicle.generalInspection, 5]],
  ]
}

/**
 * The keys serve as labels. Swiss vehicles get three facts a row, so seven make rows of 3, 3 and
 * 1, and none make no row. Elsewhere all stand in a single row, which is there even when empty.
 */
function equipmentRows({ equipments, isSwitzerlandProcess }: VehicleRecord): Fact[][] {
  const facts: Fact[] = Object.entries(equipments ?? {})
  if (!isSwitzerlandProcess) return [facts]
  return Array.from({ length: Math.ceil(facts.length / 3) }, (_, row) => facts.slice(3 * row, 3 * row + 3))
}

/**
 * Without a colour list the lacquer numbers are left out too. With one there are two rows, either
 * of which may be empty.
 */
function colourRows({ colorList, lacquerNrList }: VehicleRecord, msg: MessageFunction): Fact[][] {
  if (!colorList) return []
  return [colorList.colorData1, colorList.colorData2].map((colour, index) => {
    const ending = index === 0 ? '' : '2'
    const facts: Fact[] = []
    if (colour?.colorName)
      facts.push(
        [msg(`vehicleRepair.lbl.vehicle.color${ending}`), colour.colorName],
        [msg(`vehicleRepair.lbl.colorCode${ending}`), colour.colorCode],
      )
    // Lacquers belong to colours by position, and one is shown even if its colour has no name.
    const lacquer = lacquerNrList?.[index]
    if (lacquer) facts.push([markup`${displayed(msg('vehicleRepair.lbl.lacquerNr'))}${ending && ' 2'}`, lacquer.value])
    return facts
  })
}

export function vehicleRows(vehicle: VehicleRecord, msg: MessageFunction): Fact[][] {
  const codeKey = typeCodeKey(vehicle)
  // The flag may come as 1 or "1", as `Number` takes both. Otherwise the code stays empty beside
  // its label.
  const code: FactValue = Number(vehicle.hasKba) === 1 ? vehicle.kba : ''
  // Built in any case, but `vehicleRows` adds it only when a year is known.
  const buildYear: Fact = [msg('vehicleRepair.lbl.buildYear'), vehicle.vehicleBuildYear, 5]
  return [
    [[msg('common.lbl.vehicle'), vehicle.desc, 7]],
    [
      [msg('common.lbl.vin'), vehicle.vin],
      [msg('common.lbl.zavECode'), vehicle.zavECode],
      [codeKey && msg(codeKey), code],
    ],
    ...registrationRows(vehicle, msg),
    ...(vehicle.vehicleBuildYear ? [[buildYear]] : []),
    ...equipmentRows(vehicle),
    ...colourRows(vehicle, msg),
  ]
}
