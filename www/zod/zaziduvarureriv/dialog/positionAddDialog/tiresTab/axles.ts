/** Size, manufacturer and brand of each axle. They are chosen on copies, which only OK stores. */
import { markup, setMarkup } from '../../../../global/markup.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { isAbsent } from '../../../../global/values.ts'
import { colon, message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { REMOTE_HELPER } from '../../../controller/calculationController/controller.ts'
import { addDialogData, type Tire, type TireBrand } from '../../../model/addDialogData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import type { Lookup, Maybe } from '../../../model/records.ts'
import type { AxleTire } from '../../../model/tiresData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { tireSelectionDialog } from '../../tireSelectionDialog.ts'
import { describeTire, find, placeOf, tireRows, type TireRow } from './rows.ts'

/**
 * Value of the entry for another size, default of the maker and brand lists, and the brand after a
 * change of maker. No size, maker or brand may have this number itself.
 */
const none = -1

/**
 * The assertion holds because initTires builds the choices only after hasTires has found tyres. It
 * is a function so that each use reads the current data.
 */
const tireData = () => addDialogData.tireData!
const selectedTires = (): Tire[] => Object.values(tireData().selectedTires ?? {}).filter((tire) => tire !== undefined)
/**
 * Select elements give strings while the data may hold numbers, so 12 and '12' have to count as
 * the same. An absent number becomes 'undefined' and matches no real one.
 */
const isSame = (first: Maybe<string | number>, second: Maybe<string | number>) => String(first) === String(second)

/**
 * Sorts a copy by the shown name, by plain character order and not by that of a language. Equal
 * names give 0 and keep their order.
 */
const byName = (entries: [number | string, string][]): DropdownEntry[] =>
  entries.toSorted(([, first], [, second]) => (first < second ? -1 : Number(first > second)))

/** A case may name the price of a tyre whose size the catalogue lacks. That of another axle is not its size. */
const isOfUnlistedSize = (tire: AxleTire | undefined): boolean => isAbsent(tire?.mreiLnr) && !isAbsent(tire?.priceMan)

/**
 * Keeps the choices of the axles in a private copy and draws the size and brand cells from it. A
 * change goes through #change and then a redraw; recordOf finally combines copy and dropdowns for
 * submitTires. The sizes and brands that were looked up are kept in tireData, so they outlast a
 * cancelled dialog.
 */
export class AxleChoices {
  readonly #axles: Lookup<AxleTire>
  readonly #panel: HTMLElement

  constructor(panel: HTMLElement, stored: Maybe<Lookup<AxleTire>>) {
    this.#panel = panel
    // Cloned so that leaving the dialog without OK leaves the stored axles untouched.
    this.#axles = structuredClone(stored ?? {})
    // One that was chosen a moment ago may not be stored yet.
    for (const tire of tireData().tires ?? [])
      if (tireRows.some(({ axle }) => isSame(tire.lnr, this.#axles[axle]?.mreiLnr)))
        (tireData().selectedTires ??= {})[tire.lnr] = tire
    // Needs selectedTires to be complete, since #tireOf searches only there. A row whose tyre was
    // missing would be given the first size instead of its own.
    this.#initTireData()
    // The cells are already drawn by now. Brands known from before were shown at once, others
    // follow when their answer arrives.
    for (const tire of selectedTires()) this.#loadBrands(tire)
  }

  /** What the row shows; undefined while it has no size. */
  recordOf({ axle, code }: TireRow): AxleTire | undefined {
    const tire = this.#tireOf(axle)
    if (!tire) return undefined
    // Surely exists, because #tireOf has found the tyre by the mreiLnr of this very record.
    const record = this.#axles[axle]!
    // Brands that could not be loaded stay as they were.
    const chosen = (id: string, former: Maybe<string | number>) =>
      tireData().tireBrandData?.[tire.lnr] ? (find<HTMLSelectElement>(id + code)?.value ?? null) : (former ?? null)
    return {
      mreiLnr: String(tire.lnr),
      priceAvg: tire.price,
      manuf: chosen('tireSelManuf', record.manuf),
      brand: chosen('tireSelBrand', record.brand),
    }
  }

  #tireOf(axle: number): Tire | undefined {
    // Undefined in two cases: the axle has no size, or its size is not among the selected ones.
    return selectedTires().find(({ lnr }) => isSame(lnr, this.#axles[axle]?.mreiLnr))
  }

  #initTireData(): void {
    // The default for axles without a size. Object.values lists whole-number keys in ascending
    // order, so this is then the tyre with the lowest number, not the one chosen first.
    const [first] = selectedTires()
    for (const row of tireRows) {
      // An axle with a price but no mreiLnr stays without a size. With the default it would pass
      // for a tyre that its price does not belong to.
      const lacksSize = !this.#tireOf(row.axle) && !isOfUnlistedSize(this.#axles[row.axle])
      if (first && lacksSize) this.#change(row, { mreiLnr: first.lnr })
      this.#drawSize(row)
      this.#drawBrands(row)
    }
  }

  #change({ axle }: TireRow, values: Partial<AxleTire>): void {
    // Also creates the record of an axle that has none, since spreading undefined adds nothing.
    // Maker and brand stay when only the size changes, and #drawBrands shows them again if the new
    // size has them too.
    this.#axles[axle] = { ...this.#axles[axle]!, ...values }
  }

  #onChange(id: string, row: TireRow, label: string, take: (value: string) => void): void {
    // The select must be in the page already. Each redraw replaces the element and its listener
    // with it, so this has to be called after every setMarkup.
    const select = find<HTMLSelectElement>(id + row.code)
    select.ariaLabel = `${placeOf(row)}${colon()} ${message(label)}`
    select.addEventListener('change', () => take(select.value))
  }

  #drawSize(row: TireRow): void {
    const { readOnly } = configurationData
    const [cell, tire] = [find(`tireSizeCell${row.code}`), this.#tireOf(row.axle)]
    // A price belongs to a tyre.
    inputHelper.setDisabled(`tirePrice${row.code}`, readOnly || !tire)
    if (!tire) {
      setMarkup(
        cell,
        inputHelper.createButton(`selTireBtn${row.code}`, null, {
          text: 'vehicleSelection.tt.tireSelect',
          disabled: readOnly,
        }),
      )
      find(`selTireBtn${row.code}`).addEventListener('click', () => this.#showTireSelection(row))
      return
    }
    const id = `selTireDrop${row.code}`
    // The selected sizes come first, followed by one more entry that opens the selection dialog
    // instead of being a size.
    const sizes = selectedTires().map((size): DropdownEntry => [size.lnr, describeTire(size)])
    setMarkup(
      cell,
      inputHelper.createDropdown(id, {
        value: tire.lnr,
        entries: [...sizes, [none, message('zozavarudu.tires.other')]],
        mandatory: true,
        disabled: readOnly,
      }),
    )
    this.#onChange('selTireDrop', row, 'vehicleSelection.lbl.tireSize', (value) => {
      if (isSame(value, none)) {
        // However the selection is left, the row has its size.
        find(id).value = String(this.#axles[row.axle]!.mreiLnr)
        return this.#showTireSelection(row)
      }
      // Only the brands are redrawn, as the size dropdown already shows what was picked.
      this.#change(row, { mreiLnr: value })
      this.#drawBrands(row)
    })
  }

  #drawBrands(row: TireRow): void {
    const tire = this.#tireOf(row.axle)
    // Without a size there is nothing to list. A row that has got a size never loses it again
    // here, so no old brands need clearing.
    if (!tire) return
    const [cell, records] = [find(`tireBrandCell${row.code}`), tireData().tireBrandData?.[tire.lnr]]
    const { manuf, brand } = this.#axles[row.axle]!
    // The brand is searched only among those of the chosen maker. With neither found, the hint
    // below shows the average price of the size instead of the price of a brand.
    const brands = (records ?? []).filter((record) => isSame(record.manuf, manuf))
    const chosen = brands.find(({ lnr }) => isSame(lnr, brand))
    const { formatCurrency } = use('zod.util.formattingHelper')
    find(`tirePriceInfo${row.code}`).textContent = chosen
      ? formatCurrency(chosen.price)
      : `⌀ ${formatCurrency(tire.price)}`
    // Undefined records mean that no answer has come yet, and the cell stays without a text. An
    // empty list is an answer too and gives the message that there are no brands.
    if (!records?.length) {
      setMarkup(cell, markup`<span class="zidAdInputHint">${records && message('zozavarudu.tires.noBrandData')}</span>`)
      return
    }
    const dropdown = (id: string, value: Maybe<string | number>, entries: [number | string, string][]) =>
      inputHelper.createDropdown(id + row.code, {
        value,
        entries: byName(entries),
        disabled: configurationData.readOnly,
        defaultValue: none,
      })
    // One maker has a record for each of its brands, so records of makers 5, 5 and 8 become the
    // two entries 5 and 8.
    const makers = [...new Set(records.map((record) => record.manuf))]
    // Replacing the markup removes the select that has just been used, and keyboard users would
    // lose their place. Its id is kept and the new element gets the focus.
    const focused = cell.querySelector(':focus')?.id
    setMarkup(
      cell,
      markup`${dropdown(
        'tireSelManuf',
        brands[0]?.manuf,
        makers.map((id) => [id, tireData().manufacturers?.[id] ?? String(id)]),
      )}${dropdown(
        'tireSelBrand',
        chosen?.lnr,
        brands.map(({ lnr, desc }) => [lnr, desc]),
      )}`,
    )
    if (focused) find(focused).focus()
    // The maker decides which brands are offered, so the whole cell is drawn anew after each
    // choice.
    const redraw = (values: Partial<AxleTire>): void => {
      this.#change(row, values)
      this.#drawBrands(row)
    }
    // A brand belongs to one maker. It is reset to none here, or recordOf could pair the new maker
    // with a brand of the old one.
    this.#onChange('tireSelManuf', row, 'vehicleSelection.lbl.make', (value) => redraw({ manuf: value, brand: none }))
    this.#onChange('tireSelBrand', row, 'vehicleSelection.lbl.tireBrand', (value) => redraw({ brand: value }))
  }

  #showTireSelection(row: TireRow): void {
    tireSelectionDialog.showTireSelection((tire) => {
      ;(tireData().selectedTires ??= {})[tire.lnr] = tire
      // Has to precede #initTireData, which would otherwise give a row without a size the first
      // selected tyre. That call covers all rows, because the new size must appear in each
      // dropdown.
      this.#change(row, { mreiLnr: tire.lnr })
      this.#initTireData()
      this.#loadBrands(tire)
    })
  }

  #loadBrands({ lnr }: Tire): void {
    // Held in a constant so that a late answer is stored in the data it was asked for, even if
    // addDialogData has moved on to other data.
    const data = tireData()
    if (data.tireBrandData?.[lnr]) return
    zavInstance
      .ajaxCall<TireBrand[]>(
        { componentName: REMOTE_HELPER, action: 'getTireBrandData', lnr },
        { dataType: 'json', global: false, cache: false },
      )
      .then((brands) => {
        ;(data.tireBrandData ??= {})[lnr] = brands
        // The answer is kept for the next time, but once the panel has left the page there are no
        // cells to draw into.
        if (!this.#panel.isConnected) return
        // The size may have been changed while the request ran. Only rows that still show this
        // tyre are redrawn.
        for (const row of tireRows) if (this.#tireOf(row.axle)?.lnr === lnr) this.#drawBrands(row)
      })
      .catch(reportFailure)
  }
}
