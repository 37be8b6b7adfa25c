/*
 * Draws, recalculates and stores the form of the German Commission, whose time depends on the
 * number of dents alone. One set of functions serves pressing and pulling before the paint; the
 * variant decides which table is used and which member of the position holds the count. A
 * recalculation takes the inputs into the position, prices a copy with the commission formula and
 * passes time and amount to the results. Storing checks the count first, as the default time is
 * derived from it.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { createAmountDisplay, createTimeDisplay, currentRates, showText, showTime } from '../hailPosDetails/inputs.ts'
import { calculatePressWage } from '../hailPosDetails/wageFormula.ts'
import { commissionDefaultTime, commissionWork, countMemberOf } from './commissionFormula.ts'
import { createDentsCount, readDentsCount, submitDentsCount, warnOfDents } from './dentsCount.ts'
import { createLacquerInputs, createPrePressTimes } from './lacquerBlock.ts'
import { createMeasuresInput } from './measures.ts'
import { updateResults } from './results.ts'
import {
  createTimeOrPrice,
  mirroredWorkFields,
  readTimeOrPrice,
  submitTimeOrPrice,
  updateDisplay,
  workFields,
} from './timeOrPrice.ts'
import type { DentsTab, MethodForm } from './types.ts'

/**
 * Drawing, reading and storing all take their fields from here, so they agree on inputs and
 * labels.
 */
const fieldsOf = (tab: DentsTab) =>
  workFields(tab, 'zozavarudu.lbl.hailDamagePressWorkTime', 'zozavarudu.lbl.hailDamagePressAllowance')

function createGermanCommissionDetails(tab: DentsTab): Markup {
  const { panel, prefix, prePress, work } = tab
  return markup`${[
    prePress && createMeasuresInput(panel, 'prePress'),
    createDentsCount(tab, work[countMemberOf(work)]),
    createTimeOrPrice(fieldsOf(tab), work, commissionDefaultTime(prePress, work.dentsCount, configurationData)),
    createTimeDisplay(`${prefix}PressTime`, 'zozavarudu.lbl.hailDamagePressWorkTimeDef'),
    createAmountDisplay(`${prefix}PressWageTotal`, 'zozavarudu.lbl.hailDamagePressWorkWageDef'),
    prePress && [createLacquerInputs(tab), createPrePressTimes(tab, 'zozavarudu.lbl.hailDamagePrePullWorkTime')],
  ]}`
}

function recalculateGermanCommission(tab: DentsTab): void {
  const { prefix, prePress, work } = tab
  const member = countMemberOf(work)
  // Unlike BVAT, which only warns, this method treats a count above its maximum as a wrong entry,
  // and the result is not-a-number.
  const count = readDentsCount(tab, configurationData.maxDentsKommission)
  // The other methods look for the count in `dentsCount`, should the user change to one of them.
  if (!Number.isNaN(count)) work.dentsCount = work[member] = count
  const isReadable = readTimeOrPrice(fieldsOf(tab), work)

  const rates = currentRates()
  const defaultTime = commissionDefaultTime(prePress, count, configurationData)
  // A count above the maximum never gets here, having its own message already. This covers a
  // permitted count for which the table has no time.
  if (count && defaultTime === null) warnOfDents(tab, message('zozavarudu.lbl.hailDamageNoTableTime'))
  // A wrong count becomes null in the copy, so the table gives no time for it, though the position
  // keeps the last good count.
  const entered = { ...toRecord(work), [member]: count || null }
  const { time = null, amount = null } = isReadable ? commissionWork(entered, configurationData, rates) : {}
  showTime(`${prefix}PressTime`, defaultTime)
  showTime(`${prefix}PressTimeTotal`, time)
  // This is the wage for the table's time, not for the one entered. With 2 hours in the table, 3
  // entered and a wage of 100 an hour, it shows 200 while the results get 300.
  showText(`${prefix}PressWageTotal`, formattingHelper.formatCurrency(calculatePressWage(defaultTime, rates)))
  updateResults(tab, time, amount)
  updateDisplay(tab)
}

function submitGermanCommission(tab: DentsTab): void {
  const { prePress, work } = tab
  const member = countMemberOf(work)
  submitDentsCount(tab, member, configurationData.maxDentsKommission)
  submitTimeOrPrice(fieldsOf(tab), work)
  work.hasAluminium = null
  // Reads the count that `submitDentsCount` has just stored, so it can't move above that call.
  work.prePressTime = commissionDefaultTime(prePress, work[member], configurationData)
}

export const commission: MethodForm = {
  titles: () => ({
    press: message('zozavarudu.lbl.hailDamageCostComparePressGerComm'),
    prepress: message('zozavarudu.lbl.hailDamageCostComparePrePressGerComm'),
    prepressTab: message('zozavarudu.lbl.hailDamageCostComparePrePull'),
  }),
  mirrored: ['DentsCount', ...mirroredWorkFields],
  // BVAT keeps its count in `dentsCount`, while pulling before the paint reads `dents20Count`, so
  // the number is copied across. For pressing both are the same member and nothing changes.
  adopt(work) {
    work[countMemberOf(work)] = work.dentsCount
  },
  createDetails: createGermanCommissionDetails,
  recalculate: recalculateGermanCommission,
  submit: submitGermanCommission,
}
