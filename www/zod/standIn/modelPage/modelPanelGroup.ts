/** The fields that say which vehicle it is: found by its VIN, chosen from the catalogue, or named freely. */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { chapterCol, type ColumnRow, type InputEntry } from '../../global/templates.ts'
import { takeVinInGroups } from '../../global/vinField.ts'
import { dateField, dateFieldOf } from '../../global/widgets/dateField.ts'
import { message } from '../../global/zavInstance.ts'
import type { ModelVehicle, OfferedVehicle } from './records.ts'

/**
 * Every member is optional, and a listener gets only the calls it implements.
 */
export interface ModelPanelListener {
  /** The E-code in the first 15 characters, the construction time from the 21st on. */
  onChangedECode?(eCodeText: string): void
  /** Of a catalogue that has universal variants; ours has none. */
  onChangedECodeUniversalSubTypeVarC?(checked: boolean): void
  /**
   * Comes after an unknown VIN too, but not when the request itself fails.
   */
  onDoneVinRequest?(): void
  /** The listener makes the switch, or doesn't. */
  onQueryChangeDisengaged?(isDisengaged: boolean): void
  onChangedDisengaged?(): void
}

/** `end` is where the level's digits end in an E-code. */
const levels = [
  { id: 'selVehicleType', label: 'vehicleSelection.lbl.vehicleType', end: 2 },
  { id: 'selManufacturer', label: 'vehicleSelection.lbl.manufacturer', end: 5, freeText: 'txtManufacturer' },
  { id: 'selMainType', label: 'vehicleSelection.lbl.mainType', end: 8, freeText: 'txtMainType' },
  { id: 'selSubType', label: 'vehicleSelection.lbl.subType', end: 15, freeText: 'txtSubType' },
]
/**
 * The vehicle type has no free text, so positions here are one behind those in `levels`: index 0
 * is the manufacturer, which is `names[1]` of a catalogue vehicle.
 */
const freeLevels = levels.slice(1)

const field = <E = HTMLInputElement>(id: string): E => document.getElementById(id) as E

/**
 * An entry's id serves as its name too, unless the entry brings a name of its own, which the later
 * spread lets win.
 */
const row = (label: string, input: InputEntry[], rowClassPrefix?: string): ColumnRow => ({
  label: message(label),
  rowClassPrefix,
  input: input.map((entry) => ({ name: entry.id, ...entry })),
})

/**
 * Draws the fields for both ways of naming a vehicle at once. The classes 'engaged' and
 * 'disengaged' let `#showMode` hide one set without losing its values.
 */
function layout({ vin, names, constructionMonth }: ModelVehicle): Markup {
  const query = markup`<button type="button" id="btnVinRequest" class="webButton">${message('vehicleSelection.lbl.identifyByVin')}</button>`
  const left = [
    row('common.lbl.vin', [
      {
        id: 'txtVin',
        class: 'virtualKeyboard',
        'data-keyboard-layout': 'custom-A-Z0-9-qwertx',
        value: vin,
        maxlength: 17,
        spellcheck: 'false',
      },
      { html: query },
    ]),
    row('common.lbl.zavECode', [{ id: 'txtECode', readonly: true }], 'engaged'),
    row('vehicleSelection.lbl.constructionTime', [{ id: 'txtConstructionTime', value: constructionMonth }]),
    row('vehicleSelection.lbl.notInCatalogue', [{ id: 'chkDisengaged', type: 'checkbox', value: 'true' }]),
  ]
  const right = [
    ...levels.map(({ id, label }) => row(label, [{ tmpl: 'select', id, class: 'wide', disabled: false }], 'engaged')),
    ...freeLevels.map(({ freeText: id, label }, index) =>
      row(label, [{ id, class: 'wide', maxlength: 80, value: names[index] }], 'disengaged'),
    ),
  ]
  return markup`<div class="columns">${[left, right].map((rows) => chapterCol({ rows, skipChapterColClass: true }))}</div>
    <input type="hidden" id="chosenByHand" name="chosenByHand">`
}

/**
 * The chosen vehicle is kept in the select elements alone; the class itself remembers only whether
 * the vehicle is disengaged. A choice goes through `#choose`, which has `#show` rebuild the lists
 * and then tells the listeners. The fields are found by fixed ids, so a page can hold just one
 * such group.
 */
export class ModelPanelGroup {
  readonly #body: HTMLElement
  readonly #catalogue: OfferedVehicle[]
  readonly #listeners: ModelPanelListener[] = []
  #isDisengaged: boolean

  constructor(body: HTMLElement, vehicle: ModelVehicle, catalogue: OfferedVehicle[]) {
    this.#body = body
    this.#catalogue = catalogue
    this.#isDisengaged = vehicle.eCode === ''
    setMarkup(body, layout(vehicle))
    takeVinInGroups(field('txtVin'))
    dateField(field('txtConstructionTime'), { format: 'MM/yyyy', maxDate: new Date() })
    // Not `#choose`, which would overwrite the free texts just drawn from the stored vehicle with
    // the catalogue's names.
    this.#show(vehicle.eCode)
    this.#showMode()
    levels.forEach(({ id }, index) =>
      field(id).addEventListener('change', () => {
        // Even the choice of the stored vehicle is stored: else the VIN's would replace it at the next visit.
        field('chosenByHand').value = 'true'
        // A level set back to "please select" has an empty value. The code of the levels before it
        // then counts, so this level and those after it are offered anew.
        this.#choose(field(id).value || this.#codeBefore(index))
      }),
    )
    field('txtConstructionTime').addEventListener('change', () => this.#tellECode())
    field('btnVinRequest').addEventListener('click', () => this.executeVinRequest().catch(reportFailure))
    // The checkbox keeps its old state until `switchDisengage` sets it, as a listener may refuse
    // the change.
    field('chkDisengaged').addEventListener('click', (event) => {
      event.preventDefault()
      this.#queryDisengage(!this.#isDisengaged)
    })
  }

  addListener(listener: ModelPanelListener): void {
    this.#listeners.push(listener)
  }

  isDisengage(): boolean {
    return this.#isDisengaged
  }

  /**
   * Switches without asking. The flag and the fields change first, so listeners already find the
   * new state.
   */
  switchDisengage(isDisengaged: boolean): void {
    this.#isDisengaged = isDisengaged
    this.#showMode()
    for (const listener of this.#listeners) listener.onChangedDisengaged?.()
  }

  /** What is not chosen yet is filled up with zeros. */
  getECode(): string {
    // With type '01' and manufacturer '01234' chosen this gives '012340000000000', and with
    // nothing chosen fifteen zeros. The hidden lists count as well, so a disengaged vehicle can
    // still have a code here.
    return this.#codeBefore(levels.length).padEnd(15, '0')
  }

  /**
   * A sub type can be chosen only when the levels before it are, so it suffices alone. Among the
   * free texts the sub type may stay empty.
   */
  isVehicleComplete(): boolean {
    if (!this.#isDisengaged) return field('selSubType').value !== ''
    return ['txtManufacturer', 'txtMainType'].every((id) => field(id).value.trim())
  }

  /**
   * Rejects when the request fails, and the caller must handle that, as the button's listener
   * does.
   */
  async executeVinRequest(): Promise<void> {
    const { eCode } = await zavInstance.ajaxCall<{ eCode?: string }>(
      { componentName: zavInstance.pageComponentName, action: 'vinRequest', vin: field('txtVin').value },
      { type: 'POST' },
    )
    if (eCode) {
      // Engaged first, so listeners hear of the switch before they get the new code.
      if (this.#isDisengaged) this.switchDisengage(false)
      // Unlike a choice in the lists, this leaves `chosenByHand` as it is, for setting a select by
      // code fires no change event.
      this.#choose(eCode)
      zavInstance.showInfo('vehicleSelection.message.identifiedByVin')
    } else zavInstance.showExceptions(message('vehicleSelection.message.unknownVin'))
    for (const listener of this.#listeners) listener.onDoneVinRequest?.()
  }

  /** After the fields were emptied. */
  reset(): void {
    // An empty code matches no entry, yet a level with a single entry still gets it chosen.
    this.#choose('')
  }

  /**
   * Only the first listener that has the method is asked, and then it must call `switchDisengage`
   * itself if it agrees. Without such a listener the switch is made at once after the click.
   */
  #queryDisengage(isDisengaged: boolean): void {
    const asked = this.#listeners.find((listener) => listener.onQueryChangeDisengaged)
    if (asked) asked.onQueryChangeDisengaged!(isDisengaged)
    // The click that was held back would undo a switch made during it.
    else setTimeout(() => this.switchDisengage(isDisengaged))
  }

  /**
   * The level itself is not included. Each code contains those of the levels before it, so the
   * last one that is not empty says everything: '01', '01234' and '' give '01234'.
   */
  #codeBefore(level: number): string {
    const codes = levels.slice(0, level).map(({ id }) => field(id).value)
    return codes.findLast(Boolean) ?? ''
  }

  /** Each level offers what fits those before it; an only entry is chosen. */
  #show(wanted: string): void {
    let fitting = this.#catalogue
    levels.forEach(({ id, end }, index) => {
      // Vehicles that share the digits of a level fall together into one entry. The `end` first
      // digits are the key, and the name is the one of this level.
      const entries = new Map(fitting.map(({ eCode, names }) => [eCode.slice(0, end), names[index]!]))
      const select = field<HTMLSelectElement>(id)
      const options = [...entries].map(([code, name]) => new Option(name, code))
      select.replaceChildren(new Option(message('common.lbl.pleaseSelect'), ''), ...options)
      // The 1 added is for "please select" at index 0. A wanted code that is unknown or too short
      // gives -1 and so lands there: '01234' finds no main type, whose keys have eight digits.
      select.selectedIndex = entries.size === 1 ? 1 : [...entries.keys()].indexOf(wanted.slice(0, end)) + 1
      select.disabled = entries.size === 0
      // With nothing chosen the value is empty and no vehicle fits, so the levels after this one
      // are left without entries and disabled.
      fitting = fitting.filter(({ eCode }) => eCode.slice(0, end) === select.value)
    })
    // The last four digits are left over by the pattern: '012345678901234' is shown as '01 234 567
    // 890 1234'.
    field('txtECode').value = this.getECode().replace(/(..)(...)(...)(...)/, '$1 $2 $3 $4 ')
  }

  #choose(eCode: string): void {
    this.#show(eCode)
    // Looked up by the code now shown, which may be longer than the one wanted when single entries
    // were chosen. If no vehicle has it, the free texts stay as they are.
    const names = this.#catalogue.find((vehicle) => vehicle.eCode === this.getECode())?.names
    // The names to begin with, should the vehicle be disengaged.
    if (names) freeLevels.forEach(({ freeText }, index) => (field(freeText!).value = names[index + 1]!))
    this.#tellECode()
  }

  #tellECode(): void {
    const day = dateFieldOf(field('txtConstructionTime'))!.getDate()
    // Ten units a month and 120 a year, with January as 10: March 2020 gives 50 * 120 + 30 = 6030.
    // Without a date the text is empty.
    const time = day ? (day.getFullYear() - 1970) * 120 + (day.getMonth() + 1) * 10 : ''
    // The code is padded to 20 characters, so that the time begins at the 21st, where listeners
    // expect it.
    for (const listener of this.#listeners) listener.onChangedECode?.(`${this.getECode().padEnd(20)}${time}`)
  }

  #showMode(): void {
    field('chkDisengaged').checked = this.#isDisengaged
    // A cell is hidden when it belongs to the mode that is not in force: 'engaged' ones while
    // disengaged, the others while not.
    for (const cell of this.#body.querySelectorAll<HTMLElement>('.engaged, .disengaged'))
      cell.hidden = cell.classList.contains('engaged') === this.#isDisengaged
  }
}
