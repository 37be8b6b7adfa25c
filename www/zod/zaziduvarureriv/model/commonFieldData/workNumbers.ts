/*
 * Describes the inputs for the work number of a repair position and the hints that show what the
 * catalogue knows about the same work. For repair codes "L", "M" and "C" the outside firm's number
 * sits in the configuration; otherwise the position holds a number together with its origin. Tick
 * and number are separate fields, so each `submit` reads the other through `getFieldValue` and
 * both reach the same origin. The hints store nothing: they look up state, time and number on the
 * part under the key of `workIdOf`.
 */
import { message } from '../../../global/zavInstance.ts'
import type { FieldCatalogue, FieldContext } from '../fields.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../records.ts'
import { hasData, typeInto } from './form.ts'

/** Outside firms paint all parts of a calculation under one number, which the configuration holds. */
const sharesNumber = ({ pos }: FieldContext): boolean => ['L', 'M', 'C'].includes(pos.repairCode ?? '')

/**
 * Values of `workPositionNumberOrigin`; 0 is stored while the position has no number.
 */
const byHand = 1
const byOutsideFirm = 2

export const workNumbers = {
  workExternal: {
    type: 'checkbox',
    label: 'zozavarudu.lbl.fremdleistung',
    changeDependencies: ['workExternalLacquerInfo', 'workNumber'],
    getValue(context) {
      const { pos, configurationData } = context
      if (sharesNumber(context)) return Boolean(configurationData.lacquerExtWorkNumber)
      // The origin alone doesn't set the tick: without a number it stays off.
      return Boolean(pos.workPositionNumber) && pos.workPositionNumberOrigin === byOutsideFirm
    },
    onChange(context) {
      if (!sharesNumber(context)) return
      const { value, configurationData } = context
      // Unticking empties the number, and so does ticking when no default is configured.
      typeInto(context, 'workNumber', (value && configurationData.lacquerExtWorkNumberDefault) || '')
    },
    submit(context) {
      const { pos, value, configurationData } = context
      // A number of blanks only counts as none.
      const number = String(context.getFieldValue('workNumber') ?? '').trim()
      // Unticking here clears the number for every part with one of these codes, not just for this
      // position.
      if (sharesNumber(context)) configurationData.lacquerExtWorkNumber = value ? number : ''
      else if (!number) pos.workPositionNumberOrigin = 0
      else pos.workPositionNumberOrigin = value ? byOutsideFirm : byHand
    },
  },
  workExternalLacquerInfo: {
    type: 'hint',
    checkHidden: (context) => !sharesNumber(context) || !context.getFieldValue('workExternal'),
    getValue: () => message('zozavarudu.lbl.workExternalLacquerInfo'),
  },
  workNumber: {
    type: 'text',
    field: 'workPositionNumber',
    label: 'vehicleRepair.lbl.processWorkPositionNumber',
    maxLen: 30,
    // Only the number tells that an outside firm does the work; without one the tick would be lost.
    checkMandatory: ({ getFieldValue, isFieldRendered }) =>
      isFieldRendered('workExternal') && Boolean(getFieldValue('workExternal')),
    // Tables have a number for every row.
    getValue(context) {
      // An empty shared number falls through to the position's own.
      const shared = sharesNumber(context) && !context.isInTable && context.configurationData.lacquerExtWorkNumber
      return shared || context.pos.workPositionNumber
    },
    submit(context) {
      const { pos, value, configurationData } = context
      const isExternal = Boolean(context.getFieldValue('workExternal'))
      // `getFieldValue` also computes a tick that isn't on the page, from the configured number.
      // Without the check of the row, a number typed in such a form would replace the one that all
      // parts share.
      if (sharesNumber(context) && isExternal && context.isFieldRendered('workExternal')) {
        configurationData.lacquerExtWorkNumber = String(value ?? '')
      } else if (value) {
        // For "L", "M" and "C" a number that lands here is marked as entered by hand even if the
        // tick is set, as their tick is read from the configuration and not from the origin.
        const origin = isExternal && !sharesNumber(context) ? byOutsideFirm : byHand
        Object.assign(pos, { workPositionNumber: value, workPositionNumberOrigin: origin })
      } else {
        Object.assign(pos, { workPositionNumber: null, workPositionNumberOrigin: 0 })
      }
    },
  },
} satisfies FieldCatalogue

/** Repair code and side of the part: under this a part keeps what the server said about the work. */
export const workIdOf = ({ repairCode, processNumber }: RepairPosition, part: Maybe<SelectablePart>): string =>
  `${repairCode}${Number(processNumber) === Number(part?.dvnLeft) ? 'L' : 'R'}`

/**
 * Looks up the answer for this repair code and side: code "E" with a `processNumber` equal to
 * `dvnLeft` reads the entries under "EL", any other number those under "ER". An absent state means
 * that there is no answer yet, which `pendingText` turns into a text.
 */
function workInformation(context: FieldContext): { state?: string; time?: number; number?: string } {
  const { pos, part } = context
  const id = workIdOf(pos, part)
  // Without data even an "ok" becomes "noTime", and time and number are held back so that no hint
  // shows them.
  if (part?.workStates?.[id] === 'ok' && !hasData(context)) return { state: 'noTime' }
  return { state: part?.workStates?.[id], time: part?.workTimes?.[id], number: part?.workNumbers?.[id] }
}

const noDefault = (): string => message('vehicleRepair.lbl.extPosRequestNoDefault')

/** Coating and cavity protection have no times in some data. */
const invalidWork = ({ pos }: FieldContext): string =>
  ['B', 'O'].includes(pos.repairCode ?? '') ? noDefault() : message('vehicleRepair.lbl.extPosWorkInvalid')

/** Why there is nothing to show yet. */
function pendingText(context: FieldContext): string | null {
  // Comes before the state, so on mobile this text appears even if the part already has an answer.
  if (context.layoutData.isMobile) return message('vehicleRepair.lbl.extPosWorkRequestNotPossible')
  return workInformation(context).state ? null : message('vehicleRepair.lbl.extPosWorkRequest')
}

const isWithoutTime = (context: FieldContext): boolean =>
  ['invalid', 'noTime'].includes(workInformation(context).state ?? '')

function formatDefaultTime(context: FieldContext): string {
  const { formattingHelper, vehicleDependentData } = context
  const { timeUnitsPerHour, isManualTimeInHours, timeUnits } = vehicleDependentData
  const time = formattingHelper.formatTimeUnits(workInformation(context).time, false, 'manufacturer', 'default')
  // With one unit per hour the number of units is the number of hours.
  const isInHours = timeUnitsPerHour === 1 || isManualTimeInHours
  const unit = isInHours ? message('zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours') : timeUnits
  return `${time} ${unit}`
}

export const catalogueWork = {
  defaultWorkNumber: {
    type: 'hint',
    label: 'zozavarudu.lbl.defaultWorkNumber',
    // Nobody asks the server about work without a part.
    checkHidden: ({ part }) => !part,
    getValue(context) {
      const pending = pendingText(context)
      if (pending !== null) return pending
      const { state, number } = workInformation(context)
      if (state === 'invalid') return invalidWork(context)
      if (state === 'redirect') return message('vehicleRepair.lbl.extPosWorkRedirected')
      // "ok" without a number still gets a text, whereas "noTime" leaves this hint empty.
      return state === 'ok' ? number || noDefault() : ''
    },
  },
  defaultWorkTime: {
    type: 'hint',
    label: 'zozavarudu.lbl.defaultWorkTime',
    // The exact opposite of the condition in `noDefaultWorkTime`: with a part, one of the two
    // equally labelled hints is shown, never both.
    checkHidden: (context) => !context.part || isWithoutTime(context),
    getValue(context) {
      const pending = pendingText(context)
      if (pending !== null) return pending
      const { state } = workInformation(context)
      if (state === 'redirect') return message('vehicleRepair.lbl.extPosWorkRedirected')
      return state === 'ok' ? formatDefaultTime(context) : ''
    },
  },
  noDefaultWorkTime: {
    type: 'hint',
    label: 'zozavarudu.lbl.defaultWorkTime',
    checkHidden: (context) => !context.part || !isWithoutTime(context),
    getValue(context) {
      const { state } = workInformation(context)
      if (state === 'invalid') return invalidWork(context)
      return state === 'noTime' ? noDefault() : ''
    },
  },
} satisfies FieldCatalogue
