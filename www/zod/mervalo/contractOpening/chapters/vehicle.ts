/*
 * Draws the vehicle chapter: registration, dates and condition on the left, identification and
 * mileage on the right. Which rows appear depends on the country of the holder and on which
 * properties the vehicle record has at all; rows that don't apply are undefined. After drawing,
 * the condition fields, the year, the VIN and the note on performance get their behaviour, each
 * found by its id in the finished page.
 */
import { markup } from '../../../global/markup.ts'
import { takeVinInGroups } from '../../../global/vinField.ts'
import { comboboxEditable } from '../../../global/widgets/comboboxEditable.ts'
import { message } from '../../../global/zavInstance.ts'
import { conditionFields, notesOnPerformance, startCondition } from '../../vehicleCondition.ts'
import { byId, selectById } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { VehicleRecord } from '../records.ts'
import { drawColumns, toEnterOrSelectCbo, toInput, type InputRow, type Row } from './rows.ts'

const forWear = 'requiredLabelWear'
/**
 * Holds both classes, so such a label is found under either of them. Labels that matter for wear
 * alone carry just the first constant.
 */
const required = `requiredLabel ${forWear}`

/**
 * Here the value is passed in, because many ids differ from the property that holds the value,
 * such as "regDate" and cafhErstzul.
 */
const field = (label: string, id: string, value: InputRow['value'], more: Partial<InputRow>): Row =>
  toInput({ msgKey: `vehicleRepair.lbl.${label}`, id, value, ...more })

/**
 * Only the empty fields are drawn here. The stored condition is filled in by startCondition after
 * drawing.
 */
function conditionRow(): Row {
  const html = markup`<div class="swissField vehicleCondition">${conditionFields(60)}</div>`
  return {
    label: message('vehicleRepair.lbl.vehicleCondition'),
    labelClass: 'swissField',
    input: [{ id: 'cafiVehicleCondition', html }],
  }
}

function leftRows(vehicle: VehicleRecord): Row[] {
  // The holder's country decides this, not the data country chosen in the contract chapter. It
  // changes the class of the inspection date's picker and whether the build year is asked for.
  const isPolishHolder = contractData().ownerCpanAdrLkz === 'PL'
  const pastDay = { classT: 'datePicker', labelClass: required }
  // For the latest registration date, it counts whether the record has the property, not what it
  // holds. With regDateLatest null the row appears with an empty field; without the property there
  // is no row.
  return [
    field('registrationNumber', 'txtRegistrationNumber', vehicle.cafhAmtlKz, {
      maxlength: 15,
      classT: 'txtRegistrationNumber virtualKeyboard',
      labelClass: 'requiredLabel',
    }),
    field('registrationDate', 'regDate', vehicle.cafhErstzul, pastDay),
    field('registrationDateLatest', 'regDateLatest', vehicle.regDateLatest, {
      ...pastDay,
      show: 'regDateLatest' in vehicle,
    }),
    field('generalInspection', 'gInspectionDate', vehicle.cafiGeneralInsp, {
      classT: isPolishHolder ? 'datePickerFutureFull' : 'datePickerFuture',
    }),
    field('buildYear', 'vehicleBulidYear', vehicle.vehicleBulidYear, {
      show: isPolishHolder,
      classT: 'yearDigits virtualKeyboard',
      attributes: { inputmode: 'numeric' },
    }),
    field('lastMFK', 'lastMFK', vehicle.cafiLastKFM, {
      classT: 'datePicker swissField',
      labelClass: `${required} swissField`,
    }),
    conditionRow(),
  ]
}

/**
 * Built by hand because toInput makes one field per row and this row needs two. The check
 * character is kept apart from the 17 characters of the VIN, and isVinVerified reads the two by
 * these ids.
 */
function vinRow({ cafhFzIdent, cafhChecksum }: VehicleRecord): Row {
  const part = (id: string, maxlength: number, value: InputRow['value']) => ({
    id,
    name: id,
    class: `${id} virtualKeyboard`,
    maxlength,
    value,
    autocapitalize: 'characters',
    spellcheck: 'false',
  })
  // The label of the row speaks of the VIN, so the second field needs a name of its own.
  const title = message('common.lbl.checksum')
  return {
    label: message('common.lbl.vin'),
    labelClass: 'requiredLabel',
    input: [part('txtVin', 17, cafhFzIdent), { ...part('txtCheckSum', 1, cafhChecksum), title, 'aria-label': title }],
  }
}

function rightRows(vehicle: VehicleRecord): Row[] {
  const count = { maxlength: 7, classT: 'digits virtualKeyboard', virtualKeyboardLayout: 'custom-integer' }
  const swissCount = { ...count, classT: `${count.classT} swissField`, labelClass: `${required} swissField` }
  // The id is also the property of the record, and the row exists only if the record has that
  // property, even if its value is null. The label class comes after the look, so a look can't
  // replace it.
  const optional = (label: string, id: keyof VehicleRecord, look: Partial<InputRow> = count): Row =>
    field(label, id, vehicle[id], { ...look, show: id in vehicle, labelClass: forWear })
  const notes = notesOnPerformance()
  return [
    vinRow(vehicle),
    {
      label: message('common.lbl.vehicle'),
      input: [{ tag: 'label', class: 'vehicleType', html: vehicle.cafhVehicleType }],
    },
    field(page().isSwitzerland() ? 'mileageKm' : 'mileageTachometer', 'txtKilometer', vehicle.cafiKmTacho, {
      ...count,
      labelClass: required,
    }),
    optional('milesTachometer', 'txtKilometerMiles'),
    optional('mileageEstimated', 'txtKilometerGesch'),
    optional('mileageDeclared', 'txtKilometerAng'),
    optional('mileageComment', 'txtKilometerBem', { maxlength: 200, classT: 'virtualKeyboard' }),
    field('milesTachometer', 'txtMiles', vehicle.cafiMilesTacho, swissCount),
    field('operatingHours', 'txtOperatingHours', vehicle.cafiOpHours, swissCount),
    toEnterOrSelectCbo('vehicleRepair.lbl.noteOnPerformance', 'selNoteOnPerformance', notes, 'stdTxt', 'swissField'),
  ]
}

/**
 * Accepts null because the build year is drawn only for a Polish holder.
 */
function maskYear(year: HTMLInputElement | null): void {
  year?.addEventListener('input', () => {
    // Letters are dropped before the cut to four, so they take no place: "20a245" becomes "20245"
    // and then "2024". The field is written only if something was removed, as a new value moves
    // the cursor to the end.
    const digits = year.value.replaceAll(/\D/g, '').slice(0, 4)
    if (digits !== year.value) year.value = digits
  })
}

export function renderVehicleChapter(): void {
  const { vehicle } = contractData()
  // Has to come first, as the calls below need the elements it creates.
  drawColumns('Vehicle', leftRows(vehicle), rightRows(vehicle))
  startCondition(vehicle.cafiVehicleCondition)
  maskYear(byId('vehicleBulidYear'))
  takeVinInGroups(byId('txtVin')!)
  // The user may also type a note, so the stored one is handed over as a default. A plain select
  // could not hold a text that is missing from its options.
  comboboxEditable(selectById('selNoteOnPerformance'), {
    defaultValue: vehicle.cafiNoteOnPerf,
    id: 'noteOnPerformance',
  })
}
