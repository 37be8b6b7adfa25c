import { markup, type MarkupValue } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { SimpleDetailOptions } from '../../dialog/detailPanels.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import type { DetailPanel } from './detailPanel.ts'
import {
  bindTime,
  currencyPer,
  isNumber,
  labels,
  onInput,
  roundedAsOnPaper,
  showHours,
  showPrice,
  showRows,
  showUnitPrice,
  submitRows,
  totalOf,
  unitPriceOf,
} from './listedWork.ts'

const workTypeLabel = 'vehicleRepair.lbl.workingType'

const idsOf = (prefix: string) => ({
  amount: `${prefix}Amount`,
  unitPrice: `${prefix}PricePerUnit`,
  price: `${prefix}Price`,
  unitTime: `${prefix}TimePerUnit`,
  time: `${prefix}Time`,
  workType: `${prefix}workType`,
})

/** 10.00 for three shows as 3.33 each, which would make 9.99. Where a total is such a case, its unrounded share is stored. */
function shareOf(total: number | null, amount: Maybe<number>, each: Maybe<number>, decimals: number): Maybe<number> {
  if (!amount || !isNumber(total) || !isNumber(each)) return each
  const readsAs = (value: number, shown: number) => roundedAsOnPaper(value, decimals) === shown
  return readsAs(total / amount, each) && !readsAs(each * amount, total) ? total / amount : each
}

class SimplePositionDetailPanel implements DetailPanel {
  private readonly ids: ReturnType<typeof idsOf>
  private readonly hasPrice: boolean
  /** One time is being written because the other has changed, and must not answer. */
  private isFollowing = false

  constructor(
    readonly element: HTMLElement,
    readonly position: RepairPosition,
    readonly inputPrefix: string,
    readonly options: SimpleDetailOptions,
  ) {
    options.multiplyWork ??= false
    options.amountMandatory ??= false
    options.savedPrice ??= 'total'
    this.ids = idsOf(inputPrefix)
    this.hasPrice = ['E', 'N', '/'].includes(position.repairCode ?? '')
    const isIfl = position.type === inputTypes.IFL
    showRows(element, [
      inputHelper.createIntegerInput(this.ids.amount, labels.amount, {
        value: position.amount,
        mandatory: options.amountMandatory,
      }),
      this.hasPrice && this.priceRows(),
      this.timeRows(),
      inputHelper.createWorkTypeSelection(this.ids.workType, workTypeLabel, { value: position.workType }),
      isIfl && markup`<p id="zidAdIflComment" class="zidAdInputHint" hidden></p>`,
    ])
    if (isIfl) addDialogData.loadMissingData(['iflPositions'], () => this.showComment())
    this.bind()
    inputHelper.setFocusToFirstInputRow(element)
  }

  private priceRows(): MarkupValue {
    const { amount, price } = this.position
    const [unitPrice, total] =
      this.options.savedPrice === 'unit' ? [price, totalOf(amount || null, price)] : [unitPriceOf(amount, price), price]
    return [
      inputHelper.createCurrencyInput(this.ids.unitPrice, labels.price, { value: unitPrice, unit: currencyPer() }),
      inputHelper.createCurrencyInput(this.ids.price, labels.price, { value: total }),
    ]
  }

  private timeRows(): MarkupValue {
    const { createExtendedTimeInput } = inputHelper
    const { ids, options, position } = this
    if (!options.multiplyWork) return createExtendedTimeInput(ids.time, labels.time, { value: position.time })
    const time = position.time ?? options.time
    const amount = position.amount && position.amount > 0 ? position.amount : 1
    const perUnit = `*${message(labels.time)} (${message('vehicleRepair.lbl.costRates.mode.PER_UNIT')})`
    return [
      createExtendedTimeInput(ids.unitTime, perUnit, { value: time }),
      createExtendedTimeInput(ids.time, labels.time, { value: time && time * amount }),
    ]
  }

  private showComment(): void {
    const { processNumber } = this.position
    const text = addDialogData.iflPositions?.find(({ dvn }) => dvn === processNumber)?.descSupply
    const comment = this.element.querySelector('#zidAdIflComment')
    if (comment && text) Object.assign(comment, { textContent: text, hidden: false })
  }

  private bind(): void {
    const { ids, options } = this
    bindTime(ids.unitTime)
    bindTime(ids.time)
    if (options.totalPriceEdit === false) inputHelper.setDisabled(ids.price, true)
    if (options.totalTimeEdit === false) inputHelper.setDisabled(ids.time, true)
    onInput(ids.amount, () => this.recalculatePriceAndTime())
    onInput(ids.unitPrice, () => this.recalculatePrice())
    onInput(ids.price, () => showUnitPrice(ids.unitPrice, this.amount(), ids.price))
    if (!options.multiplyWork) return
    // What is typed in the manufacturer's units arrives in the hours.
    onInput(`${ids.unitTime}Hours`, () => this.recalculateTime())
    onInput(`${ids.time}Hours`, () => this.recalculateUnitTime())
  }

  private amount(): number | null {
    return inputHelper.getIntegerInput(this.ids.amount)
  }

  private follow(fromId: string, toId: string, factor: number): void {
    if (this.isFollowing) return
    const hours = inputHelper.getExtendedTimeInput(fromId)
    this.isFollowing = true
    showHours(toId, isNumber(hours) ? hours * factor : null)
    this.isFollowing = false
  }

  recalculatePrice(): void {
    showPrice(this.ids.price, totalOf(this.amount(), inputHelper.getCurrencyInput(this.ids.unitPrice)))
  }

  recalculateTime(): void {
    this.follow(this.ids.unitTime, this.ids.time, this.amount() ?? 1)
  }

  recalculateUnitTime(): void {
    const amount = this.amount() ?? 1
    if (amount) this.follow(this.ids.time, this.ids.unitTime, 1 / amount)
  }

  recalculatePriceAndTime(): void {
    if (this.hasPrice) this.recalculatePrice()
    if (this.options.multiplyWork) this.recalculateTime()
  }

  private keepTotals(): void {
    const { ids, options, position } = this
    const { amount, price, time } = position
    if (this.hasPrice && options.savedPrice === 'unit')
      position.price = shareOf(
        inputHelper.getCurrencyInput(ids.price),
        amount,
        price,
        localizationData.currencyDecimals,
      )
    const { decimals } = formattingHelper._getConversionData(false, 'hours', 'hours')
    if (options.multiplyWork)
      position.time = shareOf(inputHelper.getExtendedTimeInput(ids.time), amount, time, decimals)
  }

  submitRcData(): string[] {
    const { ids, options, position } = this
    const { submitCurrencyInput, submitExtendedTimeInput } = inputHelper
    const [priceId, otherPriceId] =
      options.savedPrice === 'unit' ? [ids.unitPrice, ids.price] : [ids.price, ids.unitPrice]
    return submitRows([ids.unitTime, ids.time], () => {
      inputHelper.submitIntegerInput(position, ids.amount, 'amount', labels.amount, {
        mandatory: options.amountMandatory,
      })
      if (this.hasPrice) submitCurrencyInput(position, priceId, 'price', labels.price, { min: 0 })
      submitExtendedTimeInput(position, options.multiplyWork ? ids.unitTime : ids.time, 'time', labels.time, { min: 0 })
      position.isManualWorkTime = isNumber(position.time) ? 1 : 0
      inputHelper.submitIntSel(position, ids.workType, 'workType', workTypeLabel)
      // These two aren't stored, but a slip in them has kept what was meant from the fields that are.
      submitCurrencyInput({}, otherPriceId, 'price', labels.price)
      submitExtendedTimeInput({}, ids.time, 'time', labels.time)
      this.keepTotals()
      const errors = inputHelper.errors!
      if (errors.length === 0 && !position.price && !position.time)
        errors.push(message('vehicleRepair.lbl.italia.errorNoTimeOrPrice'))
    })
  }

  resize(): void {}
}

/** The panel for positions that take only an amount, a price, a time and a kind of work: those of the IFL and refurbishing lists. */
export const simplePosDetails = {
  getInstance: (...panel: ConstructorParameters<typeof SimplePositionDetailPanel>): DetailPanel =>
    new SimplePositionDetailPanel(...panel),
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.simplePosDetails': typeof simplePosDetails
  }
}
