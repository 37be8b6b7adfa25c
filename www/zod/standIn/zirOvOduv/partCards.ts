/** The parts at the chosen spot of the drawing: their work to tick, and buttons that call the page. */
import { action, defineActions } from '../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { activityRelatedData } from '../../zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../../zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import { vehicleDependentData } from '../../zaziduvarureriv/model/vehicleDependentData.ts'
import { olderPage as page } from '../../zaziduvarureriv/page/zaziduvarureriv.ts'
import { isTiresDvn } from '../../zaziduvarureriv/util/tireParts.ts'
import { goodwillOf, setWork, tenthsPerUnit, timeKinds } from './changes.ts'
import { codeName, element, sideOf, sides, state, text, type Side } from './state.ts'

/**
 * `isOffered` is asked whenever a card is drawn, and any truthy result shows the button; `run`
 * gets the side as it is at the time of the click.
 */
interface PartButton {
  label: string
  isOffered(side: Side): unknown
  run(side: Side): void
}

/**
 * True from the moment the codes are shown until `noteCodesClosed` is called; `showCodes` relies
 * on it to know whether a dialog has to be closed first.
 */
let areCodesShown = false
export const noteCodesClosed = (): void => void (areCodesShown = false)

function showCodes({ name, codes }: Side): void {
  // Closing tells the component, so the next part's codes can follow.
  if (areCodesShown) document.querySelector<HTMLElement>('#dlgBgrCodes ~ * #dlgBtnOk')?.click()
  // Set only after the click above, since closing the former dialog resets it.
  areCodesShown = true
  page().displayBaugruppenCodes(
    markup`<b>${name}</b>${codes.map((code) => markup`<div>${code}${colon()} ${codeName(code)}</div>`)}`,
  )
}

function askForDent({ dvn }: Side): void {
  const { timeUnits, timeUnitsPerHour, timeUnitsDecimals, isManualTimeInHours } = vehicleDependentData
  // A dent that is already among the positions fills the dialog in advance. Without an area, or
  // with an area of 0, both the area and its factor are left out.
  const repair = positionsData.getPositionByDvnAndRc(dvn, 'I')
  page().openBulgeHelpDialog({
    side: dvn,
    ...(repair?.bulge_area && {
      bulgeArea: page().formatNumber(repair.bulge_area),
      dFactor: repair.bulge_area_difficulty_factor,
    }),
    timeUnits,
    timeUnitsPerHour,
    timeUnitsDecimals,
    isManualTimeInHours,
  })
}

function askForGoodwill({ dvn }: Side): void {
  // Any link of this chain may be absent; a missing or zero rate reaches the dialog as null, not
  // as 0.
  const rate = activityRelatedData.ManufacturerLacquerFactor?.materialOpelManufStxPrice?.value
  const selection = goodwillOf(dvn).map(({ workPositionNumber, AMK, processName, time, manualWorkTime }) => ({
    APN: workPositionNumber,
    AMK,
    desc: processName,
    time,
    manual: manualWorkTime === timeKinds.typed,
  }))
  // The rate is divided by the tenths per unit and rounded to three places: a rate of 25 with 12
  // tenths per unit would give 2.083.
  page().openOpelDialog(dvn, rate ? Number((Number(rate) / tenthsPerUnit()).toFixed(3)) : null, selection, null)
}

const isEditable = (): boolean => !configurationData.readOnly

/**
 * A drawn button carries only its index in this array, and the click finds its entry by that
 * index.
 */
const buttons: PartButton[] = [
  {
    label: 'mervalo.lbl.component.price',
    isOffered: () => true,
    run: ({ name, dvn }) => page().onDeterminePartPrice([{ label: name, dvn }]),
  },
  {
    label: 'mervalo.lbl.bulgehelp.title',
    isOffered: ({ codes }) => isEditable() && codes.includes('I'),
    run: askForDent,
  },
  {
    label: 'zozavarudu.lbl.repairCodes.short.goodwill',
    // The commas on both sides keep a number from matching part of a longer one: ',601,' is not
    // found in ',6010,6011,'. The list therefore needs a comma at its start and end, too.
    isOffered: ({ dvn }) => isEditable() && configurationData.goodwillDVNs?.includes(`,${dvn},`),
    run: askForGoodwill,
  },
  {
    label: 'mervalo.lbl.component.italianTimes',
    isOffered: () => configurationData.isSolvenra(),
    run: ({ dvn }) => page().showItaliaInformation(dvn),
  },
  {
    label: 'mervalo.lbl.component.photos',
    isOffered: () => true,
    run: ({ dvn }) => page().openVisualEditor(dvn),
  },
  { label: 'mervalo.lbl.component.codes', isOffered: () => true, run: showCodes },
]

defineActions({
  'component.tick'([dvn, code], call) {
    const isWanted = (call.element as HTMLInputElement).checked
    // The card holds just the number of the part, so the side is looked up in the group shown now;
    // it must be there, as the cards belong to that group.
    setWork(sideOf(dvn)!, String(code), isWanted)
    // At once: a repair that still lacks its hours would keep the update, and with it the question, from coming.
    if (isWanted && code === 'E' && isTiresDvn(Number(dvn))) page().showTireDialogAfterUpdate()
  },
  'component.partButton': ([dvn, index]) => buttons[Number(index)]!.run(sideOf(dvn)!),
})

function card(side: Side): Markup {
  const { dvn, name, codes } = side
  const boxes = codes.map(
    (code) =>
      markup`<label><input type="checkbox" id="componentWork${dvn}${code}"${action('component.tick', dvn, code)}${
        !isEditable() && markup` disabled`
      }>${codeName(code)}</label>`,
  )
  // A button that isn't offered becomes false but keeps its place. Filtering before this step
  // would shift the index, and a click would run another button.
  const offered = buttons.map(
    ({ label, isOffered }, index) =>
      Boolean(isOffered(side)) &&
      markup`<button type="button" class="webButton"${action('component.partButton', dvn, index)}>${message(label)}</button>`,
  )
  return markup`<section aria-label="${name}" data-dvn="${dvn}"><h3>${name} <small>${dvn}</small></h3><div>${boxes}</div><div>${offered}</div></section>`
}

const chosenSides = (): Side[] => sides().filter(({ polygon }) => polygon === state.polygon)

/**
 * Needs the cards of the chosen polygon in the page, since it looks up a box for every code. It
 * changes just the ticks, so boxes and buttons stay the same elements. A box is ticked exactly
 * when a position for its part and code exists.
 */
export function updateTicks(): void {
  for (const { dvn, codes } of chosenSides())
    for (const code of codes)
      element<HTMLInputElement>(`Work${dvn}${code}`).checked = positionsData.getPositionByDvnAndRc(dvn, code) !== null
}

export function drawPartCards(): void {
  setMarkup(element('Cards'), markup`${chosenSides().map(card)}`)
  updateTicks()
}

/** The way to a part for the keyboard, and to one that is too small for a finger. */
export function drawPartList(): void {
  // `toSorted` gives a new array, so the order of the sides themselves is left alone.
  const options = sides()
    .toSorted((a, b) => a.name.localeCompare(b.name))
    .map(({ dvn, name }) => markup`<option value="${dvn}">${name}</option>`)
  // The empty value is the one `choosePolygon` sets when no part is chosen.
  setMarkup(element('Part'), markup`<option value="">${text('choosePart')}</option>${options}`)
}
