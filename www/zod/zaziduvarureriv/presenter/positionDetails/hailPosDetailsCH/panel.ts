/*
 * Draws and runs the hail panel of one part, with a tab for pressing and a tab for a replacement.
 * The constructor finds or creates the positions, draws the tabs and only then wires the fields. A
 * change of method swaps the fields below the list, and any other edit recalculates first the
 * time, if the field bears on it, and then the amount. Typed values stay in the fields until
 * submitTab writes them. Only the chosen method goes to the position at once.
 */
import { markup, setMarkup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { bringPaintBack, takePaintAlong } from '../../../controller/positionsController/hailPaint.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { bindDefaultMethodButton, createDefaultMethodButton } from '../hailPosDetails/defaultMethod.ts'
import { livePosition } from '../hailPosDetails/hailMap.ts'
import { createHint, createWarning, displayClass, onEdit } from '../hailPosDetails/inputs.ts'
import { supplementOf } from '../hailPosDetails/lightMetalFormula.ts'
import { HailPanel, type HailArguments } from '../hailPosDetails/panel.ts'
import { createTitle } from '../hailPosDetails/title.ts'
import {
  compareUnpaintedReplacement,
  createUnpaintedReplaceTab,
  fitPaintBeside,
  paintedBeside,
} from '../hailPosDetails/unpaintedReplacement.ts'
import { isPrePress, type Variant } from '../hailPosDetails/variantFormula.ts'
import { numberOf } from '../hailPosDetails/wageFormula.ts'
import { createPressDetailsSwitzerland, formOf, labels, warningId, type Form } from './forms.ts'
import { getPressMethodForNewPosition, getSetUpTime, methodInForce } from './methods.ts'
import { changesTime, recalculatePressTime, recalculatePressWage, submitPressSwitzerland } from './press.ts'
import { checkHailMethodCountry } from './pressFormula.ts'

/**
 * Read from the field at each call, so the button for the default method, which gets this function
 * and not a number, works with the current choice.
 */
const shownMethod = (): number => inputHelper.getIntSel('method')

export class HailDetailPanelCH extends HailPanel {
  readonly posPress: RepairPosition
  /** Only one that the part has already. */
  readonly posPressLacquer: Maybe<RepairPosition>
  readonly posReplace: RepairPosition
  /** Null while no method is chosen. */
  #form: Form | null = null
  /** The fields of the methods that were shown before, with what was entered for them. */
  readonly #earlierFields = new Map<number, ChildNode[]>()

  constructor(...given: HailArguments) {
    super(...given)
    const map = this.positionsByRc
    const [repair, replacement] = [livePosition(map, 'I'), livePosition(map, 'E')]
    // A pre-press has no tab here, so it counts as no pressing and a new position is made.
    const pressed = repair && !isPrePress(repair) ? repair : null
    const defaults = {
      partPosition: 'W',
      isSetupTime: true,
      dentsSize: 20,
      finishing: false,
      ...supplementOf(this.part),
    }
    // The defaults and the set-up time go only into a new position; a stored one keeps its own.
    this.posPress = pressed ?? this.createPosition('I', 'press', { ...defaults, setupTime: getSetUpTime(this) })
    // Any method but 11, 12 or 13 is replaced, on a stored position too.
    if (!checkHailMethodCountry(this.posPress.method)) this.posPress.method = getPressMethodForNewPosition(this)
    // Null without an earlier pressing, even if the part has an L position, so submitTab hands on
    // no paint that was stored beside something else.
    this.posPressLacquer = pressed && livePosition(map, 'L')
    this.posReplace = replacement ?? this.createPosition('E', 'replace')

    const isLocked = methodInForce(this) !== undefined
    const methods = inputHelper.createSwissHailMethodSelection('method', labels.method, {
      value: this.posPress.method,
      mandatory: true,
      disabled: isLocked,
    })
    const hint = isLocked && createHint('methodLocked', 'zozavarudu.lbl.hailDamageMethodLocked')
    // The last div is empty until #showDetails fills it.
    const press = markup`<div class="zidAdHailMethod">${methods}${createDefaultMethodButton()}</div>${hint}<div id="pressMethodDetails"></div>`
    this.draw({
      head: createTitle(this, this.posPress),
      tabs: { press, replace: createUnpaintedReplaceTab(this) },
      opened: replacement ? 'replace' : 'press',
      comparisonTitle: message('zozavarudu.lbl.hailDamageCostCompare'),
    })
    // Looks up the method list in the drawn panel, so it has to come after draw.
    this.#addPressHandlers(isLocked)
    this.#showDetails()
    compareUnpaintedReplacement(this, this.posReplace)
  }

  override activateTab(variant: Variant): void {
    const part = paintedBeside(this)
    if (part && variant === 'replace') bringPaintBack(part)
    fitPaintBeside(this, variant)
    // selectedTab is compared before super.activateTab runs, so it still has its value from before
    // the switch.
    if (part && variant === 'press') takePaintAlong(part, this.selectedTab === 'replace')
    super.activateTab(variant)
  }

  get #details(): HTMLElement {
    return this.element.querySelector('#pressMethodDetails')!
  }

  #addPressHandlers(isLocked: boolean): void {
    const list = this.element.querySelector('#method')!
    list.classList.toggle(displayClass, isLocked)
    list.addEventListener('change', () => {
      this.posPress.method = shownMethod()
      this.#showDetails()
    })
    bindDefaultMethodButton(this.element, shownMethod)
    // Listens on the container, which stays while its children are swapped, so one handler serves
    // the fields of each method.
    onEdit(this.#details, (id) => {
      const form = this.#form
      if (!form) return
      // The time comes first, because recalculatePressWage reads it from the field that is filled
      // here. A supplement such as finishing skips this step and changes only the amount.
      if (changesTime(form, id)) recalculatePressTime(form)
      recalculatePressWage(form, this)
    })
  }

  /** From the values of the position: what was typed for another method is not taken along, but is there when the user returns. */
  #showDetails(): void {
    const method = shownMethod()
    // Keeps the nodes themselves, so typed values and ticks stay in them.
    if (this.#form) this.#earlierFields.set(this.#form.method, [...this.#details.childNodes])
    const form = checkHailMethodCountry(method) ? formOf(method) : null
    // A field that has the cursor tells of its change while it is taken away.
    this.#form = null
    if (!form) {
      setMarkup(this.#details, createWarning(warningId, message('zozavarudu.lbl.hailDamageNoMethod')))
      return this.showPress(this.posPress, null)
    }
    const earlier = this.#earlierFields.get(method)
    // Going from method 11 to 12 and back to 11 finds the first fields as they were left. Only a
    // method not shown before is drawn from the position.
    if (earlier) this.#details.replaceChildren(...earlier)
    else this.#createDetails(form)
    // Set once the new fields are in place, so an edit heard during the swap finds null and is
    // passed over.
    this.#form = form
    recalculatePressWage(form, this)
    this.setFocusToDents()
  }

  #createDetails(form: Form): void {
    setMarkup(this.#details, createPressDetailsSwitzerland(form, this.posPress))
    inputHelper.addInputHelpers(this.#details)
    inputHelper.addExtendedTimeInputEvents('worktime', false)
    // Only a missing time is filled from the table here; one that the position has already is
    // kept.
    if (!form.hasSize && numberOf(this.posPress.worktime) === null) recalculatePressTime(form)
  }

  protected dentsInputId(): string | null {
    return this.selectedTab === 'press' ? (this.#form?.counts[0]!.id ?? null) : null
  }

  protected submitTab(variant: Variant): Maybe<RepairPosition>[] {
    // The press fields aren't read here, so an error in them can't hold up a replacement.
    if (variant === 'replace') return [this.posReplace]
    // Runs without a form too, since the method is mandatory even when no fields are shown for it.
    inputHelper.submitIntSel(this.posPress, 'method', 'method', labels.method, { mandatory: true })
    if (this.#form) submitPressSwitzerland(this.#form, this.posPress)
    return [this.posPress, this.posPressLacquer]
  }
}
