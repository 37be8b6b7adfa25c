/** The upper half: a row each for the spare part, every kind of work, and the paint. */
import { attribute, createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { FieldName } from '../../model/fields.ts'
import type { Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { isAllCrossSeries } from '../../model/modelSeries.ts'
import { activePositionOf, defaultEntryOf, prefixOf } from './subject.ts'
import { dialog, inputOf, type ProcessInfo } from './types.ts'

interface Row {
  /** Ends the ids of the value block and the warning. */
  name: string
  /**
   * The key into `rcsSpecific` and `positions`. It can differ from `name`, as with "/" and "RE".
   */
  code: RepairCode
  titleKey: string
  warningKey: string
  /** None where the server has no data. Each with its label. */
  fields: [name: FieldName, label: string][]
  /** The server's values, by the id of their input without the prefix. */
  defaultValues: Record<string, Maybe<string>>
  /**
   * Such data show whatever `rcsSpecific` demands, and the row needs no box for accepting others.
   */
  isSpecific: boolean
  mayAcceptOthers: boolean
}

const noPaint = 0

const formatting = () => use('zod.util.formattingHelper')

/**
 * Without a default entry the row still appears, but with no fields, so that its warning is what
 * remains.
 */
function partRow(): Row {
  const entry = defaultEntryOf(dialog.data)
  const fields: Row['fields'] = [
    ['partNumber', message('vehicleRepair.lbl.sparePartNumber')],
    ['price', message('vehicleRepair.lbl.sparePartsPrice')],
  ]
  return {
    name: 'Part',
    code: 'E',
    titleKey: 'zozavarudu.lbl.removedCombi.1',
    warningKey: 'vehicleRepair.lbl.noPartForVehicle',
    fields: entry ? fields : [],
    defaultValues: { partNumber: entry?.no, price: formatting().formatCurrency(entry?.price) },
    isSpecific: Boolean(dialog.data.partSpecific),
    mayAcceptOthers: Boolean(entry),
  }
}

/**
 * Needs an entry for the code in `dialog.data.work`; `rowsOf` filters for that before it calls.
 */
function workRow(code: RepairCode): Row {
  const { posNo, workTime, specific, error } = dialog.data.work![code]!
  const { timeUnitsPerHour, isManualTimeInHours, timeUnits } = vehicleDependentData
  const hours = message('zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours')
  // With one unit per hour, or with manual times in hours, the label says hours. With 12 units per
  // hour and times not in hours it shows `timeUnits`.
  const unit = timeUnitsPerHour === 1 || isManualTimeInHours ? hours : timeUnits
  const fields: Row['fields'] = [
    ['workNumber', message('vehicleRepair.lbl.processWorkPositionNumber')],
    ['workTime', `${message('vehicleRepair.lbl.workingTime')} (${unit})`],
  ]
  const hasData = (error ?? null) === null
  // The name becomes part of an id that `inputOf` puts into a selector, and a bare "/" would make
  // `querySelector` throw.
  return {
    name: code === '/' ? 'RE' : code,
    code,
    titleKey: `zozavarudu.lbl.repairCodes.info.${code}`,
    warningKey: 'vehicleRepair.lbl.noWorkForVehicle',
    fields: hasData ? fields : [],
    defaultValues: {
      workNumber: posNo,
      workTimeHours: formatting().formatTimeUnits(workTime, false, 'manufacturer', 'hours'),
      workTimeUnits: formatting().formatTimeUnits(workTime, false, 'manufacturer', 'manufacturer'),
    },
    isSpecific: Boolean(specific),
    // The box of the spare part governs its work, too.
    mayAcceptOthers: hasData && code !== 'E',
  }
}

/**
 * The paint is kept under L or M. Both share the prefix `procInfoL`, so the input has the same id
 * either way.
 */
const lacquerRow = (): Row => ({
  name: 'L',
  code: 'L' in dialog.rcsSpecific ? 'L' : 'M',
  titleKey: 'solvenra.lbl.summary.lacquer.title',
  warningKey: 'vehicleRepair.lbl.noLacquerForVehicle',
  fields:
    (dialog.data.lacquerHua ?? null) === null
      ? []
      : [['lacquerLevel', message('zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel')]],
  defaultValues: {},
  isSpecific: Boolean(dialog.data.lacquerSpecific),
  mayAcceptOthers: true,
})

/**
 * The part and the paint depend on the subject, the work on the server's answer. `rcOrder` sets
 * the order of the work rows, and a `lacquerLevel` of null leaves the paint out.
 */
const rowsOf = (): Row[] => [
  ...('E' in dialog.rcsSpecific ? [partRow()] : []),
  ...use('zod.util.inputHelper')
    .rcOrder.filter((code) => dialog.data.work?.[code])
    .map(workRow),
  ...(dialog.lacquerLevel === null ? [] : [lacquerRow()]),
]

/** Nobody has chosen the paint yet, so the catalogue's level is only a proposal. */
const isProposed = (): boolean =>
  dialog.positions !== null && !['L', 'M'].some((code) => activePositionOf(dialog.positions, code))

function positionFor({ code }: Row): RepairPosition {
  const { dvn, part, positions, displayedPositions } = dialog
  // With a proposed level 2 the position made here starts at 0, and `showProposal` names the 2
  // beside the input. Where `positions` is null it starts at 2, as nobody can choose there.
  const lacquerLevel = isProposed() ? noPaint : dialog.lacquerLevel
  // Drawing and starting a field both come here, and `??=` gives them the same object. One that
  // had to be created is remembered for display but not put into `positions`.
  return (displayedPositions[code] ??= activePositionOf(positions, code) ?? {
    ...use('zod.controller.positionsController').createNewDefaultPosition(part, dvn, code),
    ...(code === 'L' && { lacquerLevel }),
  })
}

/** What the form engine is told about a field, for drawing it as for starting it. */
const describe = (row: Row, name: FieldName) => {
  const options = {
    part: dialog.part,
    mandatory: name === 'lacquerLevel',
    disabled: !dialog.positions,
    isInTable: true,
  }
  return [name, prefixOf(row.code), positionFor(row), options] as const
}

function drawRow(row: Row): Markup {
  const { name, code, titleKey, warningKey, fields, isSpecific, mayAcceptOthers } = row
  const drawField = ([field, label]: Row['fields'][number]): Markup => {
    const control = use('zod.util.inputHelper').createFieldHtml(...describe(row, field))
    // A field for which the form engine draws nothing gets no fieldset either, or an empty frame
    // with a label would remain.
    return String(control) ? markup`<fieldset><legend>${label}</legend>${control}</fieldset>` : control
  }
  const hasToggle = mayAcceptOthers && !isSpecific && dialog.positions !== null && !isAllCrossSeries()
  // A tick means that other series are accepted, the reverse of `rcsSpecific`. The change listener
  // in `showRows` turns it round again.
  const isTicked = attribute('checked', !dialog.rcsSpecific[code] && '')
  return markup`<section class="zidAdProcessRow"><h3>${message(titleKey)}</h3><div>
    ${fields.length > 0 && markup`<div id="procInfoValid${name}" class="zidAdProcessValues">${fields.map(drawField)}</div>`}
    <div id="procInfoInvalid${name}" class="zidAdWarning">${message(warningKey)}</div>
    ${hasToggle && markup`<label class="zidAdProcessToggle"><input type="checkbox" id="${prefixOf(code)}crossSeries"${isTicked}>${message('vehicleRepair.lbl.acceptCrossSeries')}</label>`}
  </div></section>`
}

/**
 * Shows either the values or the warning of a row. With `isSpecific` false and `rcsSpecific` true
 * the values are hidden; once the box is ticked they come back. A row without fields has no value
 * block and keeps its warning.
 */
function showWhatCounts(rows: readonly Row[]): void {
  for (const { name, code, isSpecific } of rows) {
    const values = inputOf(`procInfoValid${name}`)
    const isShown = values !== null && (isSpecific || !dialog.rcsSpecific[code])
    values?.toggleAttribute('hidden', !isShown)
    inputOf(`procInfoInvalid${name}`)!.hidden = isShown
  }
}

function startFields(row: Row): void {
  for (const [name] of row.fields) use('zod.util.inputHelper').initField(...describe(row, name))
  for (const [name, text] of Object.entries(row.defaultValues)) {
    // Work has defaults for `workTimeHours` and `workTimeUnits`; the one without an input in the
    // page is skipped.
    const input = inputOf(prefixOf(row.code) + name)
    if (!input) continue
    input.placeholder = text ?? ''
    // A disabled input cannot be typed into, so it shows the server's text as its value. An
    // enabled one stays empty with the text as a hint, and so does not count as changed.
    if (input.disabled && !input.value) input.value = input.placeholder
  }
}

const levelInput = () => inputOf('procInfoLlacquerLevel')

function showProposal(): void {
  const level = isProposed() && levelInput()?.querySelector(`option[value="${dialog.lacquerLevel}"]`)?.textContent
  // No hint appears for level 0, nor for a level that the select does not offer.
  if (!level || dialog.lacquerLevel === noPaint) return
  const text = `${message('vehicleRepair.lbl.proposedLevel')}${colon()} ${level}`
  levelInput()!
    .closest('fieldset')!
    .append(createElement(markup`<div class="zidAdInputHint">${text}</div>`))
}

/** Who accepts the paint data of another series wants that paint. A level that was chosen stays. */
function followProposal(isAccepted: boolean): void {
  const input = levelInput()
  const [without, proposed] = [noPaint, dialog.lacquerLevel].map(String)
  // With a proposal of 3, accepting turns "0" into "3", and taking that back turns "3" into "0".
  // If the user has set "2", neither matches and the 2 stays.
  if (!input || !isProposed() || input.value !== (isAccepted ? without : proposed)) return
  input.value = (isAccepted ? proposed : without)!
  // A value set by script fires nothing by itself. The event also reaches the listener in
  // `showRows`, which ignores it because no box has this id.
  input.dispatchEvent(new Event('change', { bubbles: true }))
}

export const rows = {
  // The order matters: the markup must stand in the page before `startFields` can find the inputs,
  // and the texts are recorded after it, so that defaults filled into disabled inputs do not look
  // like changes.
  showRows(area) {
    const shown = rowsOf()
    setMarkup(area, markup`${shown.map(drawRow)}`)
    shown.forEach(startFields)
    showWhatCounts(shown)
    showProposal()
    // The boxes for other series stand outside the fieldsets and are not recorded.
    const inputs = [...area.querySelectorAll<HTMLInputElement>('fieldset :is(input, select)')]
    for (const input of inputs) input.ariaLabel ??= input.closest('fieldset')!.firstElementChild!.textContent
    dialog.initialTexts = Object.fromEntries(inputs.map(({ id, value }) => [id, value]))

    for (const event of ['input', 'change'])
      inputOf('procInfoValidPart')?.addEventListener(event, dialog.validateSelectedPart)
    area.addEventListener('change', ({ target }) => {
      const box = target as HTMLInputElement
      const code = shown.find((row) => box.id === `${prefixOf(row.code)}crossSeries`)?.code
      if (!code) return
      dialog.rcsSpecific[code] = !box.checked
      showWhatCounts(shown)
      // The request for the parts carries `rcsSpecific.E`, so the list must be asked for again.
      if (code === 'E') dialog.loadParts()
      if (code === 'L') followProposal(box.checked)
    })
  },
} satisfies Partial<ProcessInfo>
