/** The material of additional work: unit, amount, price per unit and total. */
import type { MarkupValue } from '../../../../global/markup.ts'
import { findMessage, message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { addDialogData, type AdditionalRepairProcess, type OperatingSupply } from '../../../model/addDialogData.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { currencyPer, inputOf, isNumber, labels, onInput, showPrice, showUnitPrice, totalOf } from '../listedWork.ts'

/**
 * Shared by reading, showing and storing, so that an amount does not change on its way through the
 * field.
 */
const amountDecimals = 2

/**
 * TEIL is treated as STCK, so a position stored with TEIL opens with STCK selected. No code gives
 * the empty string.
 */
const selectableCode = (code: Maybe<string>): string => (code === 'TEIL' ? 'STCK' : (code ?? ''))
/**
 * STCK with the form '.long' is looked up under "vehicleRepair.lbl.unit.stck.long"; a code without
 * a text is shown as it is.
 */
const nameOfUnit = (code: string, form = ''): string =>
  findMessage(`vehicleRepair.lbl.unit.${code.toLowerCase()}${form}`) ?? code
const unitTextOf = (code: string): string => (code ? nameOfUnit(code) : message(labels.unit))

/**
 * Replaces only the first child node, so anything else inside the label survives. The row and its
 * label must be on the page.
 */
function relabel(id: string, label: string, unitText: string): void {
  document.querySelector(`#${id}Row > label`)!.firstChild!.textContent = `${message(label)} (${unitText})`
}

const idsOf = (prefix: string) => ({
  unit: `${prefix}materialQuantityUnit`,
  amount: `${prefix}Units`,
  fillings: `${prefix}FillingQuantities`,
  unitPrice: `${prefix}PricePerUnit`,
  total: `${prefix}Price`,
})

/**
 * Keeps unit price and total in step while the user types. Call createRows() first and bind() once
 * the rows are on the page. In the position, `price` is per unit if there is an amount, and a lump
 * sum if there is none; createRows() and submit() both rely on that.
 */
export class Material {
  private readonly ids: ReturnType<typeof idsOf>

  constructor(
    private readonly process: AdditionalRepairProcess,
    inputPrefix: string,
  ) {
    this.ids = idsOf(inputPrefix)
  }

  private fillingTypes(): Maybe<number[]> {
    return addDialogData.dvnToFillingTypes[this.process.dvn]
  }

  createRows({ amount, price, materialQuantityUnit }: RepairPosition): MarkupValue {
    const { ids, process } = this
    const { allUnits } = addDialogData
    // The unit stored in the position goes before that of the process. Without a list of units
    // there is no dropdown, and the labels use the general word.
    const unit = allUnits ? selectableCode(materialQuantityUnit || process.unitAttr) : ''
    const units = allUnits?.map((code): DropdownEntry => [code, nameOfUnit(code, '.long')])
    const types = this.fillingTypes()
    const title = 'mervalo.lbl.fillQuantitiesDlgTitel'
    const button =
      types && addDialogData.hasFillingQuantities(types)
        ? formattingHelper.getSvgImage('buttons', 'btnZidadOil', { id: ids.fillings, title, cssClass: 'btnFlat32' })
        : null
    // Amount 4 and price 2.5 show 2.5 per unit and a total of 10. Without an amount, a price of 30
    // appears as the total, and the price per unit stays empty.
    const [unitPrice, total] = amount && price ? [price, totalOf(amount, price)] : [null, price]
    const unitText = unitTextOf(unit)
    return [
      units &&
        inputHelper.createDropdownInput(ids.unit, labels.unit, { entries: units, defaultValue: '', value: unit }),
      inputHelper.createFloatInput(ids.amount, labels.amount, {
        decimals: amountDecimals,
        value: amount,
        unit: unitText,
        cssClass: 'zidAdExtSelFloat',
        appendix: button,
      }),
      inputHelper.createCurrencyInput(ids.unitPrice, labels.price, { value: unitPrice, unit: currencyPer(unitText) }),
      inputHelper.createCurrencyInput(ids.total, labels.price, { value: total, mandatory: process.price === '*' }),
    ]
  }

  /**
   * Amount and unit price lead to the total, and the total leads back to the unit price. This does
   * not go round in circles, since a value set by script fires no input event.
   */
  bind(): void {
    const { ids } = this
    onInput(ids.unit, () => this.changeMaterialUnit())
    onInput(ids.amount, () => this.recalculateAddPosPrice())
    onInput(ids.unitPrice, () => this.recalculateAddPosPrice())
    onInput(ids.total, () => this.recalculateAddPosUnitPrice())
    inputOf(ids.fillings)?.addEventListener('click', () => this.showFillingQuantities())
  }

  private amount(): number | null {
    return inputHelper.getFloatInput(this.ids.amount, amountDecimals)
  }

  private showAmount(amount: number): void {
    inputOf(this.ids.amount)!.value = formattingHelper.formatFloat(amount, amountDecimals)
    // The value was not typed, so a mark left by an earlier wrong entry has to be taken away here.
    inputHelper.setInvalid(this.ids.amount, false)
  }

  private recalculateAddPosPrice(): void {
    // An empty amount counts as 1: a unit price of 12 alone gives a total of 12. If no total
    // results, the field keeps what it has.
    const total = totalOf(this.amount() ?? 1, inputHelper.getCurrencyInput(this.ids.unitPrice))
    if (total !== null) showPrice(this.ids.total, total)
  }

  private recalculateAddPosUnitPrice(): void {
    const { unitPrice, total } = this.ids
    const amount = this.amount()
    // A lump sum needs no price per unit.
    if (amount !== null || inputOf(unitPrice)!.value.trim()) showUnitPrice(unitPrice, amount, total)
  }

  /**
   * Both labels name the unit, the second as currency per unit, so they must change together.
   */
  private changeMaterialUnit(): void {
    const unitText = unitTextOf(inputOf(this.ids.unit)!.value)
    relabel(this.ids.amount, labels.amount, unitText)
    relabel(this.ids.unitPrice, labels.price, currencyPer(unitText))
  }

  private showFillingQuantities(): void {
    const field = inputOf(this.ids.amount)!
    use('zod.controller.mainEventController').showFillingQuantities(this.fillingTypes(), ({ amount }) => {
      // The callback can come after the panel has been replaced; the field is then no longer in
      // the document and the amount is dropped.
      if (!field.isConnected || !isNumber(amount)) return
      this.showAmount(amount)
      this.recalculateAddPosPrice()
    })
  }

  /** The first of the codes that can be chosen. */
  private selectUnit(...codes: Maybe<string>[]): void {
    const selection = inputOf(this.ids.unit)
    if (!selection) return
    // Codes that the dropdown does not offer are skipped, and if none is left the empty entry is
    // chosen.
    selection.value = codes.find((code) => code && addDialogData.allUnits?.includes(code)) ?? ''
    // Setting the value by script fires no event, so the labels have to be updated by hand.
    this.changeMaterialUnit()
  }

  /** What the supply states is fixed, and the rest is asked for. Without a supply the values stay and can all be changed. */
  takeSupply(supply: OperatingSupply | undefined, unitOfSupplies: Maybe<string>): void {
    // A supply with price 8 and no amount fixes unit price and total and makes the amount
    // mandatory. One with only an amount fixes that and asks for the unit price.
    const { ids } = this
    const { price, amount } = supply ?? {}
    const [hasPrice, hasAmount] = [isNumber(price), isNumber(amount)]
    if (isNumber(price)) showPrice(ids.unitPrice, price)
    if (isNumber(amount)) this.showAmount(amount)
    // Reads the fields, so it has to follow the two lines that fill them.
    if (supply) this.recalculateAddPosPrice()
    inputHelper.setDisabled(ids.unitPrice, hasPrice)
    // Locked along with the unit price, because typing a total would recalculate the price that
    // the supply fixes.
    inputHelper.setDisabled(ids.total, hasPrice)
    inputHelper.setDisabled(ids.amount, hasAmount)
    inputHelper.setMandatory(ids.amount, hasPrice && !hasAmount)
    inputHelper.setMandatory(ids.unitPrice, hasAmount && !hasPrice)
    // The supply's own unit goes first, then the one shared by the supplies, then that of the
    // process. Without a supply only the last remains.
    this.selectUnit(supply?.unitAttr, supply && unitOfSupplies, selectableCode(this.process.unitAttr))
  }

  /** The total counts. It is stored as an unrounded price per unit, so that amount times price gives it back. */
  submit(position: RepairPosition): void {
    const { ids } = this
    const unit = inputOf(ids.unit)
    if (unit) position.materialQuantityUnit = unit.value
    // Stored before the price, since the division below needs the new amount.
    inputHelper.submitFloatInput(position, ids.amount, 'amount', labels.amount, { decimals: amountDecimals })
    const error = inputHelper.submitCurrencyInput(position, ids.total, 'price', labels.price, { min: 0 })
    // Amount 3 and total 10 are stored as 3.333…, while rounding to 3.33 would give back 9.99.
    // With no amount, or 0, there is no division and `price` stays the lump sum.
    if (!error && position.amount && position.price) position.price /= position.amount
  }
}
