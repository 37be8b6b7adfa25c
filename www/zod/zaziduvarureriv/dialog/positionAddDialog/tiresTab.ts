/** The tyres of each axle and the work on each wheel. Unlike the other tabs it stores on the dialog's OK. */
import '../../css/tires.css'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { eventCoordinator } from '../../controller/neighbours.ts'
import { watchBalancing } from '../../controller/positionsController/leftBalancing.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { errorText, floatProblem, limitProblem } from '../../util/inputHelper/problems.ts'
import { AxleChoices } from './tiresTab/axles.ts'
import { labelOf, placeOf, tireCodes, tireRows, type TireRow } from './tiresTab/rows.ts'
import {
  createTireRepairOptions,
  dropOwnPrices,
  dvnOf,
  initTirePosition,
  isPriceTyped,
  isReplaced,
  showPrices,
  showStoredWork,
  submitTirePosition,
} from './tiresTab/wheels.ts'
import { dialog, type BuiltTab, type TabContent } from './types.ts'

/**
 * Asked by both createTiresPanel and initTires, so the panel without a table and the hidden tab
 * header go together.
 */
const hasTires = (): boolean => Boolean(addDialogData.tireData?.tires?.length)
const wheels = tireRows.flatMap((row) => row.wheels)

const heading = (name: string): string => message(`vehicleSelection.lbl.${name}`)
const priceHeading = (): string => `${heading('tireExFactoryPrice')} (${localizationData.currency})`

function createTireRow(row: TireRow): Markup {
  const { code } = row
  const price = inputHelper.createCurrencyInput(`tirePrice${code}`, null, { min: 0 })
  // Both sides are named by index because the spare row has only one wheel. Its row.wheels[1] is
  // undefined, so no options are built for it, yet the row keeps two cells and matches the six
  // headings.
  const options = [row.wheels[0], row.wheels[1]].map(
    (wheel, side) =>
      markup`<td data-label="${heading(side === 0 ? 'left' : 'right')}">${wheel && createTireRepairOptions(row, wheel)}</td>`,
  )
  return markup`<tr><td data-label="${heading('axle')}">${labelOf(row)}</td><td id="tireSizeCell${code}"></td>
    <td id="tireBrandCell${code}" data-label="${heading('make')}"></td>
    <td data-label="${priceHeading()}">${price}<div id="tirePriceInfo${code}" class="zidAdInputHint"></div></td>${options}</tr>`
}

function createTiresPanel(): Markup {
  if (!hasTires()) return markup`<p>${message('zozavarudu.tires.noData')}</p>`
  const legend = tireCodes.map(
    (code) =>
      markup`<span><b>${message(`zozavarudu.lbl.repairCodes.${code}`)}</b> ${message(`zozavarudu.lbl.repairCodes.info.${code}`)}</span>`,
  )
  return markup`<table class="dataTable zidAdTires"><thead><tr>
      <th>${heading('axle')}</th><th>${heading('tire')}</th><th>${heading('make')}<br>${heading('tireBrand')}</th>
      <th>${priceHeading()}</th><th>${heading('left')}</th><th>${heading('right')}</th>
    </tr></thead><tbody>${tireRows.map(createTireRow)}</tbody></table><p class="zidAdTireLegend zidAdInputHint">${legend}</p>`
}

/** Nothing is written unless every input can be read. */
function submitTires(choices: AxleChoices): boolean {
  // Problems are gathered here instead of stopping at the first, so that one OK marks each faulty
  // field and lists them together.
  const errors: string[] = []
  function read(id: string, place: string, label: string, decimals: number, max?: number): number | null {
    const value = inputHelper.getFloatInput(id, decimals)
    // A null value is checked as 0 and so lies within the limits, but null is still what the
    // caller gets. A discount of 120 fails against the max of 100, while prices pass no max and
    // are bound only from below.
    const problem = floatProblem(id, decimals) ?? limitProblem(value ?? 0, 0, max)
    inputHelper.setInvalid(id, Boolean(problem))
    if (problem) errors.push(`${place}, ${errorText(label, problem)}`)
    return value
  }
  // The whole input is read before the first write below. A wheel that is not being replaced gives
  // null without a look at its field, so a leftover text in its hidden discount cannot block OK.
  const inputs = tireRows.map((row) => ({
    row,
    priceMan: read(
      `tirePrice${row.code}`,
      placeOf(row),
      'vehicleSelection.lbl.tireExFactoryPrice',
      localizationData.currencyDecimals,
    ),
    discounts: row.wheels.map((wheel) =>
      isReplaced(wheel)
        ? read(
            `tireDiscount${wheel.suffix}`,
            placeOf(row, wheel),
            'mervalo.lbl.Discount',
            inputHelper.percentageDecimalPlaces,
            100,
          )
        : null,
    ),
  }))
  if (errors.length > 0) {
    use('zod.util.dialogHelper').showValidationErrors(errors)
    return false
  }
  tiresData.axles ??= {}
  // The watch starts before the first position is touched, and the function that it returns runs
  // after the last change has been reported. Keep all writes between the two calls.
  const nameBalancingLeft = watchBalancing()
  for (const { row, priceMan, discounts } of inputs) {
    // Undefined while the axle has no size. The spread below then adds nothing, and the entry
    // holds just the price, or is deleted when there is no price either.
    const record = choices.recordOf(row)
    // An untouched field may show the price that its tyres have of their own, which is none of the axle.
    const axlePrice = isPriceTyped(row) ? priceMan : (tiresData.axles[row.axle]?.priceMan ?? null)
    // One without a size may have the price that its case names.
    if (record || axlePrice !== null) tiresData.axles[row.axle] = { ...record, priceMan: axlePrice }
    else delete tiresData.axles[row.axle]
    dropOwnPrices(row)
    // The discounts were mapped from the same row.wheels, so the index pairs each wheel with its
    // own value.
    row.wheels.forEach((wheel, index) => submitTirePosition(row, wheel, discounts[index]!))
  }
  // From now on initTires keeps tiresData.axles when the tab is built again, instead of taking the
  // axles of addDialogData once more.
  tiresData.modified = true
  eventCoordinator().positionsModified(false)
  nameBalancingLeft()
  // True when a tyre is ticked for replacement on an axle that got neither size nor price above.
  // An axle with a price alone has an entry and does not count. The test of dialog.$dialog waits
  // for a microtask, so it sees whether this OK has closed the dialog.
  const isSizeOpen = inputs.some(({ row }) => !tiresData.axles![row.axle] && row.wheels.some(isReplaced))
  // What a new tyre costs goes by its size. Nobody is asked while another tab keeps the dialog open.
  if (isSizeOpen) queueMicrotask(() => dialog.$dialog || zavInstance.showTireDialog?.())
  return true
}

/** New positions take name, side and group from their part. One after the other, since the first mostly brings all. */
async function loadParts(): Promise<void> {
  const ignore = (): void => {}
  // The DVNs are collected before the first wait. There is no input field to compare with and
  // nothing to draw, hence the null and the two empty handlers; wheels without a DVN are skipped.
  for (const dvn of wheels.map(dvnOf)) if (dvn) await dialog.loadDvnInfo(dvn, null, ignore, ignore)
}

function initTires(panel: HTMLElement): BuiltTab {
  // The panel then holds just a paragraph, and the fields looked up below do not exist. Without a
  // submit the tab takes no part in OK.
  if (!hasTires()) {
    dialog.hideTabHeader('tires')
    return {}
  }
  const axles = addDialogData.tireData?.axles
  // Both stores then share one object, so what submitTires writes into tiresData.axles is also
  // seen through addDialogData. This has to come before AxleChoices and showPrices, which read it.
  if (axles && !tiresData.modified) tiresData.axles = axles
  const choices = new AxleChoices(panel, tiresData.axles)
  for (const wheel of wheels) initTirePosition(wheel)
  tireRows.forEach(showPrices)
  // Not awaited, so the tab can be used at once. After a failure createPosition still finds a name
  // of its own for the position.
  loadParts().catch((error: unknown) => console.warn('The tyre parts were not loaded', error))
  // Runs when positions with a DVN have changed elsewhere. Both functions overwrite a field only
  // if its stored value has changed, so input that is not stored yet survives.
  const updateCommonPos = (): void => {
    wheels.forEach(showStoredWork)
    tireRows.forEach(showPrices)
  }
  return { submit: () => submitTires(choices), updateCommonPos }
}

export const tiresTab: TabContent = { create: createTiresPanel, init: initTires }
