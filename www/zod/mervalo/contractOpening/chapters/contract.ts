/*
 * Draws the contract chapter in two columns and connects its fields to the page object. The record
 * from contractData() first becomes plain row descriptions, which drawColumns turns into elements.
 * Only then are menus, stored answers and handlers attached, because these steps find their
 * elements by id or name. The handlers pass changes on to page(), which also receives the two
 * price currencies as shared state.
 */
import { createElement, markup } from '../../../global/markup.ts'
import type { ColumnRow } from '../../../global/templates.ts'
import { selectMenu } from '../../../global/widgets/selectMenu.ts'
import { message } from '../../../global/zavInstance.ts'
import { byId, check, onChoice, radiosOf, selectById } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { ContractRecord } from '../records.ts'
import { drawColumns, noOrYes, toFilledSelect, toInput, toRadios, toSelectCbo, type Answer, type Row } from './rows.ts'

/**
 * Adds an empty span behind the fields of a copy, so the row passed in and its input array stay
 * unchanged. A row that is undefined would come out holding just the span, because spreading
 * undefined adds nothing. No row of leftRows is built with show set to false, so that case does
 * not arise there.
 */
const withSpan = (row: Row): Row => ({ ...row, input: [...(row?.input ?? []), { tag: 'span', class: 'lblSpan' }] })

function leftRows(contract: ContractRecord): Row[] {
  const classT = 'stdTxt virtualKeyboard'
  // With || an empty key falls back as well, not just a missing one.
  const contactKey = contract.clientContactsMsgKey || 'vehicleRepair.lbl.contactPersonCarHouse'
  return [
    toInput({
      msgKey: 'vehicleRepair.lbl.transactionDescription',
      id: 'cafiName',
      value: contract.cafiName,
      maxlength: 128,
      classT,
      attributes: { placeholder: contract.defaultName },
    }),
    toInput({
      msgKey: 'vehicleRepair.lbl.jobNumber',
      id: 'cafiJobNumber',
      value: contract.cafiJobNumber,
      maxlength: 20,
      classT,
    }),
    toFilledSelect(
      'vehicleSelection.lbl.selectionCountry',
      'cboDataCountry',
      contract.dataCountry,
      'stdTxt cboDataCountry',
    ),
    toSelectCbo(contactKey, 'cboContactPerson', contract.clientContacts, 'cboContactPerson'),
  ].map(withSpan)
}

/**
 * The values run opposite to noOrYes: "1" is labelled no and "0" yes. The shared list can't be
 * used here, as it would turn the meaning of the stored isSerialCalc around.
 */
const serialAnswers: Answer[] = [
  ['1', 'vehicleRepair.lbl.no'],
  ['0', 'vehicleRepair.lbl.yes'],
]
const currencies: Answer[] = [
  ['RON', 'vehicleRepair.lbl.ron'],
  ['CHF', 'vehicleRepair.lbl.chf'],
  ['EUR', 'vehicleRepair.lbl.euro'],
]
const priceCountries: Answer[] = [
  ['0', 'vehicleRepair.lbl.romania'],
  ['1', 'vehicleRepair.lbl.germany'],
]

/** Beside what changes no amount. A currency is at least that of agreed ones. */
function withIdleNote(row: ColumnRow, { idleFields = [] }: ContractRecord): Row {
  const { input = [] } = row
  // Entries can be null, and the labels of radio buttons have no name, hence the optional access
  // and the conversion to a string. The buttons of a group share one name, so the first one found
  // speaks for the whole group and the row gets a single note. With idleFields
  // ["rdCurrencyGroup"], the currency row gets the note on agreed currencies and the other rows
  // come back as they were.
  const idle = input.find((field) => idleFields.includes(String(field?.name)))
  if (!idle) return row
  const isCurrency = idle.name === 'rdCurrencyGroup'
  const note = message(isCurrency ? 'vehicleRepair.lbl.currency.agreed' : 'vehicleRepair.lbl.costrates.idle')
  return { ...row, input: [...input, { html: markup`<span class="idleNote">${note}</span>` }] }
}

/**
 * The creation date is disabled, so it is shown but not sent with the form. The region row
 * replaces the label of its select by a blank; renderContractChapter names that select for screen
 * readers instead.
 */
const rightRows = (contract: ContractRecord): Row[] => [
  toInput({
    msgKey: 'vehicleRepair.th.eventCreateDate',
    id: 'cafiZpErst',
    value: contract.cafiZpErst,
    attributes: { disabled: true, readonly: true },
  }),
  toInput({
    msgKey: 'vehicleRepair.lbl.billNummer',
    id: 'cafiBillNumber',
    value: contract.cafiRechNr,
    maxlength: 20,
    classT: 'virtualKeyboard',
  }),
  toRadios('vehicleRepair.lbl.insuredEvent', 'rbInsuredEvent', noOrYes),
  toRadios('vehicleRepair.lbl.wearCalculation', 'rbWearCalculation', noOrYes, { rowClassPrefix: 'trWearCalculation ' }),
  withIdleNote(
    {
      ...toSelectCbo('', 'cboEconomicRegionsRU', contract.RUEconomicRegions, 'stdTxt'),
      label: ' ',
      rowClassPrefix: 'trEconomicRegionsRU ',
    },
    contract,
  ),
  withIdleNote(toRadios('vehicleRepair.lbl.serialCalculation', 'rbSerialCalculation', serialAnswers), contract),
  withIdleNote(
    toRadios('vehicleRepair.lbl.currency', 'rdCurrencyGroup', currencies, { rowClassPrefix: 'trAltETPrices ' }),
    contract,
  ),
  withIdleNote(
    toRadios('vehicleRepair.lbl.priceCountry', 'rdCountryGroup', priceCountries, {
      rowClassPrefix: 'trAltETPricesCountry ',
    }),
    contract,
  ),
]

function startDataCountry(): void {
  const { isVehicleIdentified, isoDataLkz } = contractData()
  const select = selectById('cboDataCountry')
  const menu = selectMenu(select, { change: () => page().onChangeCountry(select) })
  // Anything but true leaves the menu usable and adds no hidden field, so the select itself sends
  // the country. Otherwise the hidden field takes over under the same name, with isoDataLkz as its
  // value.
  if (isVehicleIdentified !== true) return
  menu.readonly(true)
  menu.disable()
  // A disabled select is not sent.
  const hidden = createElement(markup`<input type="hidden" name="cboDataCountry" value="${isoDataLkz}">`)
  // This panel is created by drawColumns, so the chapter must be drawn before this runs.
  byId('pnlContractOpeningContract')!.append(hidden)
}

function startChoices(contract: ContractRecord): void {
  check('rbInsuredEvent', contract.cafiKzVersFa)
  // Not on every click: one on "no" while that is chosen would empty what is stored of the claim.
  onChoice('rbInsuredEvent', () => page().switchInsuredEvent(true))
  check('rbAztEuroInHour', contract.aztEuroInHour ? 1 : 0)
  check('rbWearCalculation', contract.isWearCalc)
  onChoice('rbWearCalculation', () => page().onChangeWearCalculation())
  check('rbSerialCalculation', contract.isSerialCalc)
  // Both currencies have to be on the page object before the next line reads one of them back.
  // With priceCurrency "EUR" and priceCurrencyCH "CHF", "CHF" is chosen if isSwitzerland() holds,
  // otherwise "EUR".
  Object.assign(page(), { currencyRO: contract.priceCurrency, currencyCH: contract.priceCurrencyCH })
  check('rdCurrencyGroup', page().isSwitzerland() ? page().currencyCH : page().currencyRO)
  check('rdCountryGroup', contract.priceCountry)
  // Number() lets 1, "1" and true lock the group alike, while null or a missing value leaves it
  // open. Locked radio buttons are not sent with the form.
  for (const radio of radiosOf('rdCountryGroup')) radio.disabled = Number(contract.blockPriceCountry) === 1
}

/** Before the other chapters, which ask it for the data country. */
export function renderContractChapter(): void {
  const { contract } = contractData()
  // The steps below look their elements up in the page, so the rows have to be drawn first.
  drawColumns('Contract', leftRows(contract), rightRows(contract))
  startDataCountry()
  selectMenu(selectById('cboContactPerson'))
  startChoices(contract)
  // The row of this select has a blank label, so the select gets its accessible name here.
  selectMenu(selectById('cboEconomicRegionsRU')).select.ariaLabel = message('vehicleRepair.lbl.economicRegion')
}
