/** The pre-press tab: the dents at half the time, and the painting that follows. Its amounts come from the server. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { isPlastic, levelText } from '../../../model/commonFieldData/lacquerScales.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import type { Maybe } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { collectErrors, createSubTitle, createTimeDisplay, lacquerHours, showTime } from '../hailPosDetails/inputs.ts'
import type { ComparisonAnswer } from '../hailPosDetails/requests.ts'
import { numberOf } from '../hailPosDetails/wageFormula.ts'
import { createDentsInput, submitDentsData } from './dentsInput.ts'
import type { HailDetailPanelAT } from './panel.ts'

/**
 * Names the level both at its field and in the messages of its check.
 */
const levelLabel = 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel'
const noPaintWage = 'mervalo.lbl.repairWageLacquerWageTitle'

/** The lowest level of a repair. Austria counts the new part as 1, but AZT has one scale for all countries. */
export const surfaceLevel = (): number => (activityRelatedData.getLacquerMethod() === 'azt' ? 1 : 2)

/**
 * Plastic has two levels, other parts three. The value is the place in the list plus surfaceLevel,
 * so the three metal texts stand for 1, 2 and 3 with AZT and for 2, 3 and 4 otherwise.
 */
function createLacquerLevelEuroSelection(level: Maybe<number>, lacquerPartType: Maybe<string>): Markup {
  const texts = isPlastic(lacquerPartType) ? ['1', '2.plastic'] : ['1', '2.metal', '3.metal']
  const entries = texts.map((text, index): DropdownEntry => [surfaceLevel() + index, levelText(text)])
  const cssClass = 'zidAdExtSelLacquerLevel'
  return inputHelper.createDropdownInput('lacquerLevel', levelLabel, {
    entries,
    value: level,
    mandatory: true,
    cssClass,
  })
}

/** Times that only the server knows are left out where it can't be asked. */
export function createPrepressTab({ posPrePress, posPrePressLacquer, part, canCompare }: HailDetailPanelAT): Markup {
  // A paint time that the position already has is known without the server, so its display stays
  // even where canCompare is false. Preparation and total come only with an answer.
  return markup`${[
    createDentsInput(posPrePress, 'prePress'),
    createSubTitle('vehicleRepair.lbl.detail.lacquer'),
    createLacquerLevelEuroSelection(posPrePressLacquer.lacquerLevel, part?.lacquerPartType),
    (canCompare || numberOf(posPrePressLacquer.time) !== null) &&
      createTimeDisplay('lacquerTime', 'zozavarudu.lbl.hailDamagePrePressLackTime', true),
    canCompare && [
      createTimeDisplay('lacquerPrepareTime', 'zozavarudu.lbl.hailDamagePrePressLackVZ', true),
      createTimeDisplay('totalTime', 'zozavarudu.lbl.hailDamagePrePressTotalTime'),
    ],
  ]}`
}

/**
 * Needs the drawn tab: the level field is looked up right here, and the call fails if it isn't
 * there.
 */
export function addPrepressHandlers(panel: HailDetailPanelAT, recalculate: () => void): void {
  const lacquer = panel.posPrePressLacquer
  showTime('lacquerTime', lacquer.time, true)
  panel.element.querySelector('#lacquerLevel')!.addEventListener('change', () => {
    // A time that was entered for one level doesn't hold for another.
    if (numberOf(lacquer.time) !== null) Object.assign(lacquer, { time: null, manualWorkTime: 0 })
    // Clears the hours of the old level before recalculate asks for those of the new one.
    showTime('lacquerTime', null, true)
    recalculate()
  })
}

/** Inside a batch validation. */
export function submitPrepress({ posPrePress, posPrePressLacquer }: HailDetailPanelAT): void {
  submitDentsData(posPrePress, 'prePress')
  // The level can't be left out: while it is missing, recalculatePrepressWage finds an error and
  // asks for no amount.
  inputHelper.submitIntSel(posPrePressLacquer, 'lacquerLevel', 'lacquerLevel', levelLabel, { mandatory: true })
}

/**
 * Both are set together, so a total never stands beside the preparation time of another answer.
 */
function showTotalTime(preparation: number | null, total: number | null): void {
  showTime('lacquerPrepareTime', preparation, true)
  showTime('totalTime', total)
}

/** Nothing of the entry before may stay, or come late. */
export function showNoPrepress({ requests, comparison }: HailDetailPanelAT, warning?: string): void {
  requests.drop('prepress')
  showTotalTime(0, 0)
  // A warning comes only with hours that have no price. Faulty entries and missing hours bring
  // none, so the amounts just go.
  comparison.showAmounts('prepress', null, null, warning)
}

function showAnswer(
  { posPrePress, posPrePressLacquer, comparison }: HailDetailPanelAT,
  answer: ComparisonAnswer,
): void {
  // A paint time held by the position wins over the one in the answer, which is the fallback.
  const painting = numberOf(posPrePressLacquer.time) ?? lacquerHours(answer.laquerTime)
  const preparation = lacquerHours(answer.laquerPrepareTime)
  showTime('lacquerTime', painting, true)
  // A time that is unknown counts as 0: one hour of pre-pressing, two of painting and no
  // preparation time give 3. The hours of pre-pressing are those that submitPrepress wrote before
  // the request.
  showTotalTime(preparation, (posPrePress.time ?? 0) + (painting ?? 0) + (preparation ?? 0))

  const { withoutLaquerPrepTime: without, withLaquerPrepTime: withPreparation } = answer
  // One amount is enough. The one with preparation is looked at only where the one without is null
  // or undefined.
  if (numberOf(without ?? withPreparation) !== null) return comparison.showAmounts('prepress', without, withPreparation)
  // With neither amount, a star stands in both places, and its tooltip gives the reason.
  const marker = markup`<span class="required" title="${message(noPaintWage)}">*</span>`
  comparison.show('prepress', marker, marker, noPaintWage)
}

/**
 * Called by recalculatePressWage once the hours are known to have a price. The amount itself comes
 * later, through showAnswer.
 */
export function recalculatePrepressWage(panel: HailDetailPanelAT): void {
  const { comparison } = panel
  // The check also writes the fields into the two positions, so the request below sends what is
  // entered now.
  if (collectErrors(() => submitPrepress(panel)).length > 0) return showNoPrepress(panel)
  // Stands after the check, so faulty entries clear the tab even where no comparison can be asked
  // for.
  if (!panel.canCompare) return
  // The name is the one that showNoPrepress drops, which is how a request still under way is
  // called off.
  panel.requests.ask('prepress', {
    work: panel.posPrePress,
    lacquer: panel.posPrePressLacquer,
    blocksOk: true,
    // Only preparation and total are blanked while waiting. The paint hours stay until the answer
    // replaces them.
    wait() {
      showTotalTime(null, null)
      comparison.showBusy('prepress')
    },
    show: (answer) => showAnswer(panel, answer),
    fail: () => comparison.showFailure('prepress'),
  })
}
