/** The buttons for the two calculators of dents. What one of them says replaces what the other one said. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use, withModule } from '../../../../modules.ts'
import { isNoPaint } from '../../../controller/positionsController/automaticPaint.ts'
import { getConflictingRcs } from '../../../controller/positionsController/repairCodes.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { inputOf, typeInto } from '../../../model/commonFieldData/form.ts'
import { hasLevels } from '../../../model/commonFieldData/paintScalesFormula.ts'
import { totalTime } from '../../../model/commonFieldData/workTimeKinds.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { setLacquerSelected } from './lacquer.ts'
import type { Members, PositionDetailPanel } from './types.ts'

/**
 * This and `noLevel` are the values the work selects get when the parking dents calculator
 * delivers a time.
 */
const bodywork = 2
const noLevel = -1

function createCalculatorButton(id: string, textKey: string, isHighlighted: boolean): Markup {
  const { startInputRow, endInputRow } = use('zod.util.inputHelper')
  const highlight = isHighlighted && markup` data-highlight=""`
  return markup`${startInputRow(id, '')}<button type="button" id="${id}" class="zidAdExtSelBtn"${highlight}>${message(
    textKey,
  )}</button>${endInputRow()}`
}

const buttonOf = ({ inputPrefix }: PositionDetailPanel, name: string): HTMLElement | null =>
  document.getElementById(inputPrefix + name)

/**
 * Marks the named button and clears the other, so at most one calculator appears as used. Null
 * clears both.
 */
function highlight(panel: PositionDetailPanel, name: string | null): void {
  for (const button of ['dentRemovalHelp', 'parkingDents']) {
    buttonOf(panel, button)?.toggleAttribute('data-highlight', button === name)
  }
}

/**
 * The inputs are locked while the time comes from the parking dents calculator, and freed when
 * either calculator reports a new result.
 */
function setWorkDisabled({ inputPrefix }: PositionDetailPanel, disabled: boolean): void {
  for (const name of ['workTimeType', 'workTime', 'workType', 'workLevel']) {
    use('zod.util.inputHelper').setDisabled(inputPrefix + name, disabled)
  }
}

/** A time is dropped while another way to enter work is chosen. */
function enterTime(panel: PositionDetailPanel, input: 'workTimeHours' | 'workTimeUnits', time: string): void {
  const form = { prefix: panel.inputPrefix }
  typeInto(form, 'workTimeType', String(totalTime))
  typeInto(form, input, time)
  // The position holds hours, also when it is given up and chosen again before the panel is submitted.
  use('zod.util.inputHelper').submitField('workTime', panel.inputPrefix, panel.position, { part: panel.part })
}

function takeDentRemoval(panel: PositionDetailPanel, time: string): void {
  const { position } = panel
  const { timeUnitsPerHour, isManualTimeInHours } = vehicleDependentData
  // An area of 0 or none means that no dent removal is left, although the time is still entered.
  const hasArea = Boolean(position.bulge_area)
  // Has to look at the repair type before it is overwritten below. Paint marked as not needed
  // belonged to the parking dents, so it goes with them.
  if (position.repairType === 'parking dents') dropNoPaint(panel)
  setWorkDisabled(panel, false)
  // The time goes into the hours input if a unit is an hour or manual times are in hours. With 10
  // units per hour and `isManualTimeInHours` false, it goes into the units input.
  enterTime(panel, timeUnitsPerHour === 1 || isManualTimeInHours ? 'workTimeHours' : 'workTimeUnits', time)
  position.repairType = hasArea ? 'flattening' : null
  // Emptied because the result of the other calculator no longer applies.
  position.parkingDents = []
  highlight(panel, hasArea ? 'dentRemovalHelp' : null)
}

/** Dents that are gone take no time. One that was typed since then stays. */
function dropTime(panel: PositionDetailPanel, earlierHours: number | null): void {
  const shown = use('zod.util.inputHelper').getExtendedTimeInput(`${panel.inputPrefix}workTime`)
  // If the calculator gave 1.5 hours earlier and the input still shows 1.5, the time is cleared.
  // If it shows 2, someone typed it and it stays. Null means there was no earlier result to
  // compare with.
  if (earlierHours === null || shown !== earlierHours) return
  typeInto({ prefix: panel.inputPrefix }, 'workTimeHours', '')
  // `enterTime` had stored the time in the position at once, so clearing the input alone would
  // leave it there.
  panel.position.time = null
}

function takeParkingDents(
  panel: PositionDetailPanel,
  hours: Maybe<string>,
  lacquer: RepairPosition,
  earlierHours: number | null,
): void {
  const { position } = panel
  const form = { prefix: panel.inputPrefix }
  // Unlocked in both cases: with hours only until the new time is entered, without hours for good.
  setWorkDisabled(panel, false)
  if (hours) {
    for (const [name, value] of [
      ['workType', bodywork],
      ['workLevel', noLevel],
    ] as const) {
      // A panel without this select is simply passed over.
      const select = inputOf(form, name)
      if (select) select.value = String(value)
    }
    enterTime(panel, 'workTimeHours', hours)
    // Locked again only after the time is in, so that it can't drift from the dents by hand.
    setWorkDisabled(panel, true)
  } else {
    dropTime(panel, earlierHours)
    // The inputs of the ways that aren't chosen stay disabled.
    typeInto(form, 'workTimeType', inputOf(form, 'workTimeType')?.value ?? '')
  }
  position.repairType = hours ? 'parking dents' : null
  // Takes back what the dent removal calculator had left in the position.
  Object.assign(position, { bulge_area: null, bulge_area_difficulty_factor: null })
  highlight(panel, hours ? 'parkingDents' : null)
  // Where the paint method has no level for it, paint of level 0 would look like any other.
  const hasNoPaintLevel = hours && hasLevels(activityRelatedData.getLacquerMethod())
  // A lacquer position that says no paint is taken over only with hours and a method that has
  // levels. In every other case an existing one of that kind is dropped, while real paint is taken
  // over.
  if (isNoPaint(lacquer) && !hasNoPaintLevel) dropNoPaint(panel)
  else takeLacquer(panel, lacquer)
}

function dropNoPaint(panel: PositionDetailPanel): void {
  const paint = panel.positionsByRc?.L
  // Ordinary paint under `L` isn't touched.
  if (!isNoPaint(paint)) return
  // Cleared so that the position doesn't bring this level back when it is chosen again.
  paint.lacquerLevel = null
  setLacquerSelected(panel, false)
}

function takeLacquer(panel: PositionDetailPanel, lacquer: RepairPosition): void {
  const { positionsByRc } = panel
  if (!positionsByRc) return
  // Selected positions whose repair codes can't stand beside `L`.
  const others = getConflictingRcs('L')
    .map((code) => positionsByRc[code])
    .filter(isSelected)
  // The calculator knows nothing of the other ways to paint, so its empty box is no word against them.
  if (others.length > 0 && lacquer.lacquerLevel === 0) return
  // They keep their place in `positionsByRc` and only change state.
  for (const other of others) other.internalState = positionsData.STATE_REMOVED
  // Asked before `L` is replaced, since the new position may already be in a selected state. The
  // flag lets `updateDamageSelectionType` take the paint away again.
  if (!isSelected(positionsByRc.L)) panel.lacquerAdded = true
  positionsByRc.L = lacquer
  setLacquerSelected(panel, true)
}

export const dents: Members<'createDentRemoval' | 'createParkingDents'> = {
  createDentRemoval() {
    const { repairType, bulge_area: area } = this.position
    // Either sign is enough, so a position with an area but another repair type is still marked as
    // used.
    const isUsed = repairType === 'flattening' || Boolean(area)
    return createCalculatorButton(`${this.inputPrefix}dentRemovalHelp`, 'mervalo.lbl.bulgehelp.title', isUsed)
  },
  createParkingDents() {
    const isUsed = this.position.repairType === 'parking dents'
    return createCalculatorButton(`${this.inputPrefix}parkingDents`, 'vehicleRepair.lbl.parkingDentsCalculator', isUsed)
  },
}

export function startDentRemoval(panel: PositionDetailPanel): void {
  buttonOf(panel, 'dentRemovalHelp')?.addEventListener('click', () =>
    withModule('zod.dialog.dentRemovalHelp', (dialog) =>
      dialog.showDentRemovalHelp(panel.element, panel.position, (time) => takeDentRemoval(panel, time)),
    ),
  )
}

export function startParkingDents(panel: PositionDetailPanel): void {
  const { element, part, position, positionsByRc } = panel
  const { parkingDentTime, parkingDentOptions } = vehicleDependentData
  const row = buttonOf(panel, 'parkingDentsRow')
  // Without times or options for the vehicle there is nothing to calculate, so the whole row is
  // hidden.
  if (row) row.hidden = Object.keys(parkingDentTime).length === 0 || parkingDentOptions.length === 0
  buttonOf(panel, 'parkingDents')?.addEventListener('click', () =>
    withModule('zod.dialog.parkingDentsDialog', (dialog) => {
      // Calculated before the dialog opens, so that `dropTime` can later tell the calculator's
      // former time from one that was typed.
      const earlierHours = dialog.calculateTotalTime(position)
      dialog.showDialog(element, part, position, positionsByRc?.L, (hours, lacquer) =>
        takeParkingDents(panel, hours, lacquer, earlierHours),
      )
    }),
  )
}
