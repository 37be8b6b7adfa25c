/*
 * Runs the German hail panel, from the stored positions through the forms to the positions that
 * are submitted. The constructor settles the method first, since the working positions depend on
 * it, then draws the frame, binds the handlers and lets showForms fill the two dents tabs. Later
 * edits there go through #follow, which recalculates the edited tab and then the other one. On
 * submit the working positions of the chosen variant are written to and returned. The choice, the
 * positions and the measures are the state that the helper modules share through the panel.
 */
import { markup, noMarkup, setMarkup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { otherRepairsInDialog } from '../hailPosDetails/hailMap.ts'
import { copyInputs, onEdit } from '../hailPosDetails/inputs.ts'
import { HailPanel, type HailArguments } from '../hailPosDetails/panel.ts'
import { createTitle } from '../hailPosDetails/title.ts'
import { variants, type Variant } from '../hailPosDetails/variantFormula.ts'
import { surfaceOf } from './civdFormula.ts'
import { lacquerFields, submitLacquer } from './lacquerBlock.ts'
import {
  addMeasuresHandlers,
  createMeasuresInput,
  isMeasureField,
  lacksMeasures,
  submitMeasures,
  unitsPerMetre,
  updateMeasuresInPositions,
} from './measures.ts'
import { addMethodHandlers, checkExistingPositions, createMethodSelection } from './methodChoice.ts'
import { methodKeys, methodOf, paidOnceOf, posMethodsOf, type MethodChoice } from './methodFormula.ts'
import { forms } from './methods.ts'
import { otherRepairsOf } from './otherRepairs.ts'
import { initPositions, type Measures, type WorkingPositions } from './positions.ts'
import type { DentsTab, MethodForm } from './types.ts'

type DentsVariant = DentsTab['variant']

const dentsVariants = ['press', 'prepress'] as const

export class HailDetailPanelDE extends HailPanel {
  readonly choice: MethodChoice
  /** Of other parts. */
  readonly earlierRepairs: readonly RepairPosition[]
  readonly positions: WorkingPositions
  /** Of the part. */
  measures: Measures
  /** A field that is taken away with the cursor in it reports one more change, while the forms are half drawn. */
  #isDrawing = false
  /** The method that is selected has no tab for pressing, on which the user was. */
  #hasLeftPress = false

  constructor(...given: HailArguments) {
    super(...given)
    const { all, earlier } = otherRepairsOf(this)
    this.earlierRepairs = earlier
    // Must come before initPositions, which takes the selected method from it for the methods and
    // paint levels of new positions.
    this.choice = checkExistingPositions(this, all)
    const { positions, opened, measures } = initPositions(this, this.choice.selectedMethod)
    this.positions = positions
    this.measures = measures
    updateMeasuresInPositions(this, measures)

    // The replacement tab doesn't depend on the method, so its markup is made once here. The two
    // dents tabs start as null and are filled by showForms.
    const replace = markup`${createMeasuresInput(this, 'replace')}${this.createReplaceTab()}`
    this.draw({
      head: [createTitle(this, positions.posPress), createMethodSelection(this)],
      tabs: { press: null, prepress: null, replace },
      opened,
      comparisonTitle: message('zozavarudu.lbl.hailDamageCostCompare'),
    })
    addMethodHandlers(this)
    addMeasuresHandlers(this, 'replace')
    // Bound once to the tab bodies, before a form is drawn into them. Measure fields are left out
    // here, as addMeasuresHandlers looks after them.
    for (const variant of dentsVariants)
      onEdit(this.bodyOf(variant), (id) => isMeasureField(id) || this.#follow(variant))
    this.showForms()
    this.compareReplacement()
    this.setFocusToDents()
  }

  /**
   * Put together anew on each call, from positions that stay the same objects. The prefix begins
   * the ids of the inputs and is spelled "prePress", unlike the variant "prepress", so the two
   * can't be swapped.
   */
  dentsTab(variant: DentsVariant): DentsTab {
    const { posPress, posPressLacquer, posPrePress, posPrePressLacquer } = this.positions
    return variant === 'press'
      ? { panel: this, variant, prePress: false, prefix: 'press', work: posPress, lacquer: posPressLacquer }
      : { panel: this, variant, prePress: true, prefix: 'prePress', work: posPrePress, lacquer: posPrePressLacquer }
  }

  /** Null where the method has no such tab. */
  formOf(variant: DentsVariant): MethodForm | null {
    // Asked for each tab separately, because the two can count by different methods.
    const method = posMethodsOf(this.choice.selectedMethod)[variant]
    return method && forms[method]
  }

  /** Fills both tabs by the selected method. The entries are those of the open tab, unless another is given. */
  showForms(source?: DentsVariant): void {
    this.requests.drop('prepress')
    this.#isDrawing = true
    for (const variant of dentsVariants) this.#drawForm(variant)
    this.#isDrawing = false
    // Has to run before the source is picked below, since it may switch the selected tab. With the
    // replacement tab open, the press tab is the source.
    this.#followMethod()
    inputHelper.addExtendedTimeInputEvents(lacquerFields.timeId, true)
    addMeasuresHandlers(this, 'prePress')
    this.#recalculateBoth(source ?? (this.selectedTab === 'prepress' ? 'prepress' : 'press'))
  }

  /** Nobody who only looks at a method without pressing gets the part painted by the next one. */
  #followMethod(): void {
    // A user on the press tab who selects a method without one lands on the pre-press tab, and the
    // flag is set. The next method with a press tab brings them back. If they have gone to the
    // replacement tab meanwhile, they stay there and the flag is just cleared.
    const hasPress = this.formOf('press') !== null
    if (this.selectedTab === 'press' && !hasPress) {
      this.activateTab('prepress')
      this.#hasLeftPress = true
    } else if (hasPress) {
      if (this.#hasLeftPress && this.selectedTab === 'prepress') this.activateTab('press')
      this.#hasLeftPress = false
    }
  }

  #drawForm(variant: DentsVariant): void {
    const [form, tab, body] = [this.formOf(variant), this.dentsTab(variant), this.bodyOf(variant)]
    this.showTab(variant, form !== null)
    setMarkup(body, form?.createDetails(tab) ?? noMarkup)
    // By now the tab is hidden and its body emptied, so no inputs of the earlier method are left
    // behind.
    if (!form) return
    inputHelper.addInputHelpers(body)
    inputHelper.updateInputHelpers(body)
    inputHelper.addExtendedTimeInputEvents(`${tab.prefix}Time`, false)
    const titles = form.titles()
    if (titles[variant]) this.comparison.setTitle(variant, titles[variant])
    if (tab.prePress) this.setTabTitle(variant, titles.prepressTab)
  }

  recalculate(variant: DentsVariant): void {
    this.formOf(variant)?.recalculate(this.dentsTab(variant))
  }

  /** The other tab gets the same entries, unless it counts by another method. */
  #recalculateBoth(source: DentsVariant): void {
    const other = source === 'press' ? 'prepress' : 'press'
    // The source is calculated before its inputs are copied, and the other tab after that, so it
    // counts with the copied entries. Without a form for the source nothing is copied, and the
    // other tab keeps its own entries.
    const form = this.formOf(source)
    this.recalculate(source)
    if (form && form === this.formOf(other)) {
      copyInputs(form.mirrored, this.dentsTab(source).prefix, this.dentsTab(other).prefix)
    }
    this.recalculate(other)
  }

  #follow(variant: DentsVariant): void {
    if (this.#isDrawing) return
    // The measures are submitted first, so that the recalculation comes after them.
    if (variant === 'prepress') submitMeasures(this, 'prePress', { replace: true })
    this.#recalculateBoth(variant)
  }

  compareReplacement(): void {
    if (!this.canReplace) return
    // Without measures there is a warning instead of a comparison, and a pending request is
    // dropped so that it doesn't compete with the warning.
    if (!lacksMeasures(this))
      return this.costCompareReplace(this.positions.posReplace, this.positions.posReplaceLacquer)
    this.requests.drop('replace')
    this.comparison.showWarning('replace', 'vehicleRepair.lbl.measuresRequired')
  }

  protected override leaveTab(): void {
    // The press tab has no measure fields to hand on.
    if (this.selectedTab === 'press') return
    submitMeasures(this, this.selectedTab === 'replace' ? 'replace' : 'prePress', { prePress: true, replace: true })
  }

  protected dentsInputId(): string | null {
    if (this.selectedTab === 'replace') return null
    // CIVD uses the one id civdDentsCount for whichever dents tab is open. Otherwise the id
    // follows the tab: pressDentsCount or prePressDentsCount.
    return `${this.choice.selectedMethod === methodKeys.CIVD ? 'civd' : this.dentsTab(this.selectedTab).prefix}DentsCount`
  }

  protected submitTab(variant: Variant): RepairPosition[] {
    if (variant === 'replace') {
      submitMeasures(this, 'replace')
      return [this.positions.posReplace, this.positions.posReplaceLacquer]
    }
    const [form, tab] = [this.formOf(variant)!, this.dentsTab(variant)]
    const { work, lacquer } = tab
    const method = posMethodsOf(this.choice.selectedMethod)[variant]
    // Work and paint get the same method and variant before the form writes its entries, so the
    // pair stays together.
    for (const position of [work, lacquer]) Object.assign(position, { method, costComparision: variants[variant] })
    if (tab.prePress) submitMeasures(this, 'prePress')
    form.submit(tab)
    if (method === methodKeys.CIVD) {
      lacquer.lacquerLevel = 0
      // The next panel takes these for the measures of the part, so they are in its unit.
      const metre = unitsPerMetre(this)
      // Only if neither measure was entered; a zero counts as not entered. The surface becomes a
      // strip one metre wide: with 100 units to the metre, a surface of 0.5 is stored as 50 by
      // 100.
      if (!this.measures.length && !this.measures.width)
        Object.assign(lacquer, { length: surfaceOf(work) * metre, width: metre })
    } else if (tab.prePress) submitLacquer(tab)
    // With errors, or without an error list, the other parts keep their flags.
    if (inputHelper.errors?.length === 0) this.#shareFlags(work)
    return [work, lacquer]
  }

  /** Those outside the dialog get them when it is stored. */
  #shareFlags(work: RepairPosition): void {
    const alike = otherRepairsInDialog(this).filter((other) => methodOf(other) === methodOf(work))
    // Changes the other positions of the dialog in place. A flag that is off is copied as well.
    for (const other of alike) for (const flag of paidOnceOf(work)) other[flag] = work[flag]
  }
}
