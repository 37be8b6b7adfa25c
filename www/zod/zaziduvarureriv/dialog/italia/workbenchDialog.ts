/*
 * Shows and stores the use of a straightening bench as up to three positions: the bench itself and
 * two extra times. When the catalogue is there, stored values are laid over its defaults and
 * drawn, and taps on the radio buttons bring defaults back into the inputs. OK checks the inputs
 * together before it touches a position, then hands each item to one function that adds, changes
 * or removes it. The main event controller hears of it once, and only if something changed.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { asItCounts, endOverwritten } from '../../controller/positionsController/italiaOverwrites.ts'
import { addPosition, changePosition, removePosition } from '../../controller/positionsController/store.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { ResultTabDialog } from './resultTabDialog.ts'

const ITALIA_REPAIRBENCH_ET_PRICE = '99999'
const ITALIA_REPAIRBENCH_TIME_OBSTACLES = '9999A'
const ITALIA_REPAIRBENCH_TIME_PREPARATION = '9999B'

/**
 * Leads from the value of a radio button to the name of its default in the catalogue, or to null
 * if it has none. The order of the keys is the order on the page.
 */
type Choices = Record<string, keyof NonNullable<typeof addDialogData.italiaWorkbench> | null>

const benchTypes: Choices = { traditional: 'defaultPriceTrad', universal: 'defaultPriceUniv', other: null }
/** A position holds the place in this list as its `amount`. */
const workTypes: Choices = {
  none: null,
  front: 'defaultWorkFront',
  back: 'defaultWorkBack',
  total: 'defaultWorkTotal',
  strips: 'defaultWorkStrips',
}

const [priceId, hintId, timeId] = ['repairBenchDefaultPrice', 'repairBenchPriceHint', 'repairBenchTime']
const priceLabel = 'solvenra.lbl.repairBench.defaultPrice'
/**
 * `item` is the part number of the position and also the key under which the typed time is kept on
 * OK.
 */
const extraTimes = [
  {
    item: ITALIA_REPAIRBENCH_TIME_OBSTACLES,
    id: 'repairBenchObstacles',
    label: 'solvenra.lbl.repairBench.time.obstacles',
  },
  {
    item: ITALIA_REPAIRBENCH_TIME_PREPARATION,
    id: 'repairBenchPreparation',
    label: 'solvenra.lbl.repairBench.time.preparation',
  },
]

/**
 * The result is null for a choice without a default, and undefined for an unknown choice or
 * without a catalogue.
 */
function defaultOf(choices: Choices, value: string): Maybe<number> {
  const name = choices[value]
  return name && addDialogData.italiaWorkbench?.[name]
}

/**
 * It is called without its object, so it must not rely on `this`.
 */
const storedItem = positionsData.getItaliaAddPosByPartNo

/** With what was typed in its row of the result. */
function shownItem(partNumber: string): RepairPosition | null {
  const stored = storedItem(partNumber)
  return stored && asItCounts(stored)
}

/**
 * Zero, negative and missing times all become null. On drawing that leaves the input empty, and on
 * OK it removes the item: 0 gives null, 1.5 stays 1.5.
 */
const positive = (hours: Maybe<number>): number | null => (hours && hours > 0 ? hours : null)

interface Choice {
  name: string
  heading: string
  choices: Choices
  /** The keys of their texts begin with it. */
  keys: string
  chosen: string
}

/**
 * If `chosen` is none of the values, such as the empty string, no button is checked.
 */
const drawChoice = ({ name, heading, choices, keys, chosen }: Choice, field: Markup) =>
  markup`<section class="zidAdItaliaChoice"><h3 id="${name}Heading">${message(heading)}</h3>
    <div role="radiogroup" aria-labelledby="${name}Heading">${Object.keys(choices).map(
      (value) =>
        markup`<label><input type="radio" name="${name}" value="${value}"${
          value === chosen && markup` checked`
        }>${message(keys + value)}</label>`,
    )}</div>${field}</section>`

/**
 * Gives an item these values, or removes it. The position is looked up now, since a save that ended while the dialog was open has
 * numbered all positions anew. Answers whether something changed.
 */
function storeItem(
  partNumber: string,
  values: Partial<RepairPosition> | null,
  withChange?: Partial<RepairPosition>,
): boolean {
  const stored = storedItem(partNumber)
  // Null asks for removal. If nothing is stored, the answer is false, so an item that was never
  // there does not count as a change.
  if (!values) return Boolean(stored && removePosition(stored.internalId, true))
  if (!stored) {
    const item = { type: inputTypes.ITALIA_POST_CALC, processNumber: 0, repairCode: 'N', processName: '', partNumber }
    // The values come last, so the bench type replaces the empty process name, while an extra time
    // keeps it.
    addPosition({ ...item, ...values }, true)
    return true
  }
  const shown = asItCounts(stored)
  // The comparison uses what counts, not what is stored. If a price of 80 was overwritten with 100
  // in the result and the dialog gives 100, nothing is changed. A missing member equals null.
  const differs = Object.entries(values).some(([member, value]) => (shown[member] ?? null) !== value)
  // `withChange` goes along only when a stored position really changes, neither into a new one nor
  // into one that stays.
  if (differs) changePosition(stored, { ...endOverwritten(stored, values), ...withChange })
  return differs
}

/** Which straightening bench was used, at which price and for how long. */
class WorkbenchDialog extends ResultTabDialog {
  showWorkbenchDialog(): void {
    const title = message('solvenra.lbl.repairBench.title')
    this.show({ title, cancelId: 'btnWbCancel', okId: 'btnWbOK', width: 600, height: 'auto' })
  }

  open(): void {
    this.withCatalogue('italiaWorkbench', () => this.openWithData())
  }

  openWithData(): void {
    // Both forms are needed: where their times differ, the time was overwritten in the result.
    const [stored, bench] = [storedItem(ITALIA_REPAIRBENCH_ET_PRICE), shownItem(ITALIA_REPAIRBENCH_ET_PRICE)]
    // Who may only read is not to take the proposal for a bench that was used.
    const proposed = configurationData.readOnly ? '' : 'traditional'
    // A stored name that is not among the types shows as "other". The proposal is for a
    // calculation without a bench.
    const benchType = bench ? (Object.keys(benchTypes).find((type) => type === bench.processName) ?? 'other') : proposed
    // An amount of 1 gives "front". A missing amount, or one beyond the list, gives "none".
    const workType = Object.keys(workTypes)[bench?.amount ?? 0] ?? 'none'
    // A stored price goes before the default, even a price of 0, as only null and undefined are
    // passed over.
    const price = bench?.price ?? defaultOf(benchTypes, benchType)
    // The catalogue goes before the stored time, which serves only if the catalogue has none for
    // this work.
    const standardTime = workType === 'none' ? null : (defaultOf(workTypes, workType) ?? stored?.time)
    // With 2 hours stored and 3 typed in the result, 3 is shown. With 2 stored and untouched, a
    // catalogue time of 2.5 is shown instead.
    const time = bench?.time === stored?.time ? standardTime : bench?.time
    const unit = formattingHelper.getDefaultTimeUnitsLabel()
    const form = this.fill(
      markup`${drawChoice(
        {
          name: 'benchType',
          heading: 'solvenra.lbl.repairBench.benchType',
          choices: benchTypes,
          keys: 'solvenra.lbl.repairBench.benchType.',
          chosen: benchType,
        },
        markup`${inputHelper.createCurrencyInput(priceId, priceLabel, { value: price })}${inputHelper.startInputRow(hintId)}
          <span id="${hintId}" class="zidAdInputHint">${message('solvenra.lbl.repairBench.withoutPrice')}</span>
          ${inputHelper.endInputRow()}`,
      )}${drawChoice(
        {
          name: 'benchWorkType',
          heading: 'solvenra.lbl.time',
          choices: workTypes,
          keys: 'solvenra.lbl.repairBench.work.',
          chosen: workType,
        },
        inputHelper.createTimeInput(timeId, 'solvenra.lbl.repairBench.standardTime', {
          value: time,
          unit,
          disabled: true,
        }),
      )}${extraTimes.map(({ item, id, label }) =>
        inputHelper.createTimeInput(id, label, { value: positive(shownItem(item)?.time), unit }),
      )}`,
    )
    inputHelper.addInputHelpers(form)
    const write = (id: string, text: string) => (form.querySelector<HTMLInputElement>(`#${id}`)!.value = text)
    // Not "change": a tap on the type that is chosen already brings back its price.
    form.addEventListener('click', ({ target }) => {
      // A tap on a label fires a click on the label and then one on its input. Only the second has
      // the name and value needed here.
      if (!(target instanceof HTMLInputElement)) return
      const { name, value } = target
      if (name === 'benchWorkType') write(timeId, formattingHelper.formatTime(defaultOf(workTypes, value)))
      // "other" has no default, so the price in the input stays as it was.
      if (name !== 'benchType' || value === 'other') return
      write(priceId, formattingHelper.formatCurrency(defaultOf(benchTypes, value)))
      // The default replaces whatever was typed, so a mark from an earlier refusal no longer fits.
      inputHelper.setInvalid(priceId, false)
    })
  }

  /**
   * The reverse of the lookup in openWithData(): "total" gives 3. An unknown name would give -1
   * and is stored as 0, the same as "none".
   */
  getWorkTypeId(workType: string): number {
    return Math.max(0, Object.keys(workTypes).indexOf(workType))
  }

  /**
   * One button of the group has to be checked, otherwise this throws.
   */
  #chosen(name: string): string {
    return this.$dialog!.querySelector<HTMLInputElement>(`[name="${name}"]:checked`)!.value
  }

  saveChanges(): boolean {
    const typed: Record<string, Maybe<number>> = {}
    // Errors are gathered until endBatchValidation(), so a wrong price and a wrong time are
    // refused together. No position has been touched by then.
    inputHelper.startBatchValidation()
    const priceError = inputHelper.submitCurrencyInput(typed, priceId, 'price', priceLabel, { min: 0 })
    inputHelper.setInvalid(priceId, priceError !== null)
    for (const { item, id, label } of extraTimes) {
      inputHelper.setInvalid(id, inputHelper.submitTimeInput(typed, id, item, label) !== null)
    }
    if (this.refuses(inputHelper.endBatchValidation())) return false

    // The time comes from the disabled input, which the user can't type in but which follows the
    // chosen work.
    const bench = {
      processName: this.#chosen('benchType'),
      price: typed.price,
      amount: this.getWorkTypeId(this.#chosen('benchWorkType')),
      time: inputHelper.getTimeInput(timeId),
    }
    // A price of null removes the bench along with its type and work, while a price of 0 keeps it.
    // The array is complete before it is searched, so one change does not keep the other items
    // from being stored.
    const changes = [
      storeItem(ITALIA_REPAIRBENCH_ET_PRICE, typed.price === null ? null : bench),
      ...extraTimes.map(({ item }) => {
        const time = positive(typed[item])
        // Not-a-number reaches the server as null; a plain null would be dropped.
        return storeItem(item, time === null ? null : { time }, { italiaTime: Number.NaN })
      }),
    ]
    if (changes.includes(true)) use('zod.controller.mainEventController').positionsModified(true)
    return true
  }
}

export const workbenchDialog = new WorkbenchDialog()

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.workbenchDialog': typeof workbenchDialog
  }
}
