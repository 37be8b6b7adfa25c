/*
 * Lets a dents tab count by HUK, where the size and the number of dents lead straight to a price.
 * The `huk` object at the end ties it together: it draws the tab, recalculates it, submits it, and
 * translates a position when the user comes from another method or leaves for one. Recalculating
 * and submitting read the same fields into the working position. The price is worked out on a
 * copy, in which an extra that another part pays for is switched off. Sizes that HUK doesn't know
 * are remembered beside the positions, so that they survive a look at this method.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { localizationData } from '../../../model/localizationData.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { createAmountDisplay, createHint, currentRates, isChecked, showText } from '../hailPosDetails/inputs.ts'
import { numberOf, type HailRates } from '../hailPosDetails/wageFormula.ts'
import {
  createDentsCount,
  createDentSizeSelection,
  readDentsCount,
  submitDentsCount,
  warnOfDents,
} from './dentsCount.ts'
import { timeTypes } from './enteredFormula.ts'
import { hukExtras, hukPrice, hukSizes, hukTablePrice, takesHukExtra, type HukExtra } from './hukFormula.ts'
import { createLacquerInputs } from './lacquerBlock.ts'
import { createMeasuresInput } from './measures.ts'
import { createPayerHint } from './otherRepairs.ts'
import type { HailDetailPanelDE } from './panel.ts'
import { updateResults } from './results.ts'
import { reportInvalid } from './timeOrPrice.ts'
import type { DentsTab, MethodForm } from './types.ts'

/**
 * A function, so that the text is looked up when the tab is drawn and not when the module loads.
 */
const hours = (): string => message('vehicleRepair.lbl.hours')

/** `shared` is what the other parts have ticked, `worth` the member of the configuration that says what it adds. */
const extras = [
  {
    name: 'IsSetupTime',
    member: 'isSetupTime',
    shared: 'hukWithSetup',
    label: 'vehicleRepair.lbl.huk.rustzeit',
    worth: 'labelRustzeit',
    unit: hours,
  },
  {
    name: 'finishing',
    member: 'finishing',
    shared: 'hukFinishing',
    label: 'vehicleRepair.lbl.huk.finish',
    worth: 'labelFinish',
    unit: hours,
  },
  {
    name: 'readError',
    member: 'readError',
    shared: 'hukReadError',
    label: 'vehicleRepair.lbl.huk.fehlerauslese',
    worth: 'labelFehleruausles',
    unit: () => localizationData.currency,
  },
] as const

/** The other part that pays for it. */
const payerFor = ({ earlierRepairs }: HailDetailPanelDE, extra: HukExtra) =>
  earlierRepairs.find((repair) => takesHukExtra(repair, extra, configurationData, currentRates()))

/**
 * The ticks start from `panel.choice`, which holds what the other parts agree on, and not from the
 * working position. Below a tick, the hint names the earlier repair that already pays for this
 * extra, if there is one.
 */
function createExtras({ panel, prefix }: DentsTab): (Markup | undefined)[] {
  return extras.flatMap(({ name, member, shared, label, worth, unit }) => {
    const value = formattingHelper.formatFloat(numberOf(configurationData[worth]), 2)
    // The no-break space keeps the number and its unit on one line.
    const info = ` ${value}\u00a0${unit()}`
    return [
      inputHelper.createCheckbox(prefix + name, label, { checked: panel.choice[shared], info }),
      createPayerHint(prefix + name, payerFor(panel, member)),
    ]
  })
}

function createHUKDetails(tab: DentsTab): Markup {
  const { panel, prefix, prePress, work } = tab
  // A position without a size starts with 20, so that the selection and the table have one to go
  // by.
  work.dentsSize ??= hukSizes[0]
  return markup`${[
    prePress && createMeasuresInput(panel, 'prePress'),
    inputHelper.createCheckbox(`${prefix}hasAluminium`, 'vehicleRepair.lbl.huk.alu-tell', {
      checked: Boolean(work.hasAluminium),
    }),
    createDentsCount(tab, work.dentsCount),
    createDentSizeSelection(tab, hukSizes),
    createExtras(tab),
    inputHelper.createCurrencyInput(`${prefix}Price`, 'vehicleRepair.lbl.huk.preis', { value: work.price }),
    prePress && [
      createAmountDisplay('prePressPressWageTotal', 'zozavarudu.lbl.hailDamagePressWorkWageDef'),
      createHint('prePressPressWageInfo', 'zozavarudu.lbl.hailDamagePressWorkWageDefBVATHint'),
      createLacquerInputs(tab),
    ],
  ]}`
}

/** The sizes by another method for which HUK has none of its own, until the user chooses one here. */
const finerSizes = new WeakMap<RepairPosition, RepairPosition['dentsSize']>()

/** The fields that can't hold anything wrong. */
function readChoices({ prefix, work }: DentsTab): void {
  work.hasAluminium = Number(isChecked(`${prefix}hasAluminium`))
  const size = inputHelper.getIntSel(`${prefix}DentsSize`)
  // While the size is the one set by `adopt`, the finer one stays remembered. A different one is
  // the user's own choice, and `release` must not undo it.
  if (size !== work.dentsSize) finerSizes.delete(work)
  work.dentsSize = size
  for (const { name, member } of extras) work[member] = isChecked(prefix + name)
}

/** False, and marked, when it is unreadable or negative. */
function readFlatPrice({ prefix, work }: DentsTab): boolean {
  const price = inputHelper.getCurrencyInput(`${prefix}Price`)
  // An empty field is valid and means that the table decides; 0 is a price like any other.
  const isValid = price === null || price >= 0
  inputHelper.setInvalid(`${prefix}Price`, !isValid)
  if (!isValid) return false
  work.price = price
  // Until it is submitted, the position keeps a time that was entered by another method.
  const withoutPrice = numberOf(work.time) === null ? timeTypes.computed : timeTypes.time
  work.manualWorkTime = price === null ? withoutPrice : timeTypes.flat
  return true
}

/**
 * Runs on half-finished entries, so it shows what it can and reports nothing as an error. An
 * unreadable count leaves the last good one in `work`, but the copy gets null and therefore no
 * price.
 */
function recalculateHUK(tab: DentsTab): void {
  const { prefix, work } = tab
  readChoices(tab)
  const count = readDentsCount(tab)
  if (!Number.isNaN(count)) work.dentsCount = count
  const isReadable = readFlatPrice(tab)

  const [entered, rates]: [RepairPosition, HailRates] = [
    { ...toRecord(work), dentsCount: count || null },
    currentRates(),
  ]
  // The copy loses an extra that an earlier repair pays for, while `work` keeps the tick, which
  // has to be alike on all parts.
  for (const extra of hukExtras) entered[extra] = work[extra] && !payerFor(tab.panel, extra)
  const tablePrice = hukTablePrice(entered, configurationData, rates)
  if (count && tablePrice === null) warnOfDents(tab, message('vehicleRepair.lbl.huk.noTablePrice'))
  showText(`${prefix}PressWageTotal`, formattingHelper.formatCurrency(tablePrice))
  // An unreadable flat price gives no amount at all, as falling back to the table would show a sum
  // the user didn't mean.
  updateResults(tab, null, isReadable ? hukPrice(entered, configurationData, rates) : null)
}

function submitHUK(tab: DentsTab): void {
  const { prefix, work } = tab
  submitDentsCount(tab)
  readChoices(tab)
  // HUK has no times. They have to go before `readFlatPrice`, which looks at `work.time`: with 4
  // hours still there and no flat price, the position would be stored as one with an entered time.
  work.time = work.prePressTime = null
  if (readFlatPrice(tab)) return
  reportInvalid(inputHelper.submitCurrencyInput, `${prefix}Price`, 'zozavarudu.lbl.hailDamagePressAllowance')
}

export const huk: MethodForm = {
  isOffered: () => configurationData.isHailHUKAvailable,
  titles: () => ({
    press: `${message('zozavarudu.lbl.hailDamageCostComparePress')}, ${message('vehicleRepair.lbl.huk')}`,
    prepress: message('zozavarudu.lbl.hailDamageCostComparePrePressHUK'),
    prepressTab: message('zozavarudu.lbl.hailDamageCostComparePrePresse'),
  }),
  mirrored: ['DentsCount', 'DentsSize', 'Price', 'hasAluminium', ...extras.map(({ name }) => name)],
  /** The other methods have finer steps of size, and another member for light metal. */
  adopt(work) {
    work.hasAluminium = Number(Boolean(work.isAdditionLM))
    // Remembered before the next line overwrites it.
    finerSizes.set(work, work.dentsSize)
    // The next size up is taken: 30 becomes 40 and 50 becomes 60. Anything above 60 ends at 60,
    // and a missing size becomes 20.
    work.dentsSize = hukSizes.find((size) => size >= (work.dentsSize ?? 0)) ?? hukSizes.at(-1)
  },
  release(work) {
    work.isAdditionLM = Boolean(work.hasAluminium)
    // A position that never passed through `adopt`, or whose size was chosen here, keeps the size
    // it has.
    work.dentsSize = finerSizes.get(work) ?? work.dentsSize
  },
  createDetails: createHUKDetails,
  recalculate: recalculateHUK,
  submit: submitHUK,
}
