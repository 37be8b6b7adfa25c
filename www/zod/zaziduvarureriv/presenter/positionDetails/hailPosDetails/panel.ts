import './hail.css'
import { markup, setMarkup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import { activateTab, createTabs, setTabDisabled, startTabs } from '../../../../global/tabs.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fitDents } from '../../../controller/positionsController/dentsUnderPaint.ts'
import {
  createNewDefaultPosition,
  updatePartNameAndZodInfo,
} from '../../../controller/positionsController/newPositions.ts'
import { isManualLine, type Copies } from '../../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { browserData } from '../../../model/browserData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { Dvn, GraphicEntry, Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import type { TitleMode } from '../commonPosDetails/types.ts'
import type { PanelHost, SelectableDetailPanel } from '../detailPanel.ts'
import { Comparison, variantLabels } from './comparison.ts'
import { keepOnly, livePosition } from './hailMap.ts'
import { collectErrors, createWarning, currentRates, displayClass, showWarning } from './inputs.ts'
import { losesOwnPaint } from './paintWarning.ts'
import { ComparisonQueue } from './requests.ts'
import { titleCheckboxId } from './title.ts'
import { variants, type Variant } from './variantFormula.ts'
import { withShare } from './wageFormula.ts'

export type HailArguments = [
  element: HTMLElement,
  /** A DVN, or "*" and the description of a manual line. */
  identifier: Dvn | string,
  positionsByRc: Copies,
  part: Maybe<SelectablePart>,
  /** They give new positions their name and side. */
  entries: Maybe<GraphicEntry[]>,
  entryIdx: Maybe<number>,
  withTitle?: Maybe<TitleMode>,
  dialogInstance?: Maybe<PanelHost>,
]

interface Frame {
  /** Stands above the tabs. */
  head: MarkupValue
  /** The content of each tab that the country has. That of "replace" is left out where the part can't be replaced. */
  tabs: Partial<Record<Variant, MarkupValue>>
  /** The variant that the part has now. */
  opened: Variant
  comparisonTitle: string
}

const titleIds: Record<Variant, string> = {
  press: 'hailTitle-press',
  prepress: 'hailTitle-prePress',
  replace: 'hailTitle-replace',
}

const controls = `:is(.zidAdDialogInput, .zidAdExtSelection, input.zidAdExtSelCheckbox, .zidAdExtSelBtn):not(.${displayClass}, [readonly], #${titleCheckboxId})`

const labourDiscount = 3

const hasStepsOnLabour = (): boolean =>
  Number(activityRelatedData.DiscountRuleFactor?.discontResultFieldName) === labourDiscount

/** The ids are fixed, so there is one panel at a time. */
let liveQueue: ComparisonQueue | null = null

/**
 * What the panels of all countries share: a tab for each way of repairing, the comparison below them, and the rule that the
 * active tab is what gets stored. A country makes its working positions, calls `draw`, and brings its forms to life.
 */
export abstract class HailPanel implements SelectableDetailPanel {
  readonly type = 'hail'
  readonly element: HTMLElement
  /** 0 for a manual line. */
  readonly processNumber: Dvn
  readonly processName: string | undefined
  readonly positionsByRc: Copies
  readonly part: Maybe<SelectablePart>
  readonly entries: Maybe<GraphicEntry[]>
  readonly entryIdx: Maybe<number>
  readonly withTitle: TitleMode
  readonly dialogInstance: Maybe<PanelHost>
  selected = true
  selectedTab: Variant = 'press'
  /** These three are there from `draw` on. */
  tabs: Variant[] = []
  comparison!: Comparison
  requests!: ComparisonQueue
  #container!: HTMLElement

  constructor(...[element, identifier, positionsByRc, part, entries, entryIdx, withTitle, host]: HailArguments) {
    const isManual = isManualLine(identifier)
    this.element = element
    this.processNumber = isManual ? 0 : Number(identifier)
    this.processName = isManual ? String(identifier).trim().slice(1) : undefined
    this.positionsByRc = positionsByRc
    this.part = part
    this.entries = entries
    this.entryIdx = entryIdx
    this.withTitle = withTitle ?? true
    this.dialogInstance = host
    const [repair, paint] = [livePosition(positionsByRc, 'I'), livePosition(positionsByRc, 'L', 'M')]
    if (repair) fitDents(repair, paint)
  }

  /** Writes the tab into its positions, inside a batch validation, and names them. They are kept if there was no error. */
  protected abstract submitTab(variant: Variant): Maybe<RepairPosition>[]

  /** The id of the field in which the user begins on the active tab. */
  protected abstract dentsInputId(): string | null

  /** The user goes to another tab; `selectedTab` still names the one that is left. */
  protected leaveTab(): void {}

  /** Only the web pages can ask the server what a repair would cost, and only about a part that it knows. */
  get canCompare(): boolean {
    return !browserData.mobileMode && Boolean(this.part)
  }

  get canReplace(): boolean {
    const { part, processNumber } = this
    if (!part || !processNumber) return false
    const isSide = (dvn: Maybe<Dvn>) => Number(dvn) === processNumber
    const codes = isSide(part.dvnLeft) ? part.rcsLeft : isSide(part.dvnRight) ? part.rcsRight : null
    return Boolean(codes?.includes('E'))
  }

  /** A working position. It leaves no trace unless its variant is submitted. */
  createPosition(repairCode: string, variant: Variant, values: Partial<RepairPosition> = {}): RepairPosition {
    const position = createNewDefaultPosition(this.part, this.processNumber, repairCode)
    updatePartNameAndZodInfo(position, 0, this.entries, this.entryIdx, this.part)
    if (!this.processNumber) position.processName = this.processName
    return Object.assign(position, { type: inputTypes.HAIL_DAMAGE, costComparision: variants[variant] }, values)
  }

  createReplaceTab(): Markup {
    const text = this.canCompare
      ? 'zozavarudu.lbl.hailDamageCostCompareRenewSeeCostCompare'
      : 'zozavarudu.lbl.hailDamageRenewInfo'
    return markup`<p>${message(text)}</p>`
  }

  protected draw({ head, tabs, opened, comparisonTitle }: Frame): void {
    const all = ['press', 'prepress', 'replace'] as const
    this.tabs = all.filter((variant) => variant in tabs && (variant !== 'replace' || this.canReplace))
    const bodies = this.tabs.map((variant) => ({ id: `hailTab-${variant}`, label: '', content: tabs[variant] }))
    setMarkup(this.element, markup`${head}${createWarning('hailLosesPaint')}${createTabs('hailTabs', bodies)}`)
    this.#container = this.element.querySelector('#hailTabs')!
    for (const variant of this.tabs) this.setTabTitle(variant, message(variantLabels[variant]))
    inputHelper.addInputHelpers(this.element)

    this.comparison = new Comparison(comparisonTitle, this.tabs)
    if (this.canCompare) this.element.append(this.comparison.element)
    liveQueue?.dispose()
    liveQueue = this.requests = new ComparisonQueue(this.#container)

    startTabs(this.#container, 0, (index) => {
      this.leaveTab()
      this.activateTab(this.tabs[index]!)
      this.setFocusToDents()
    })
    this.activateTab(this.tabs.includes(opened) ? opened : 'press')
    const checkbox = this.element.querySelector<HTMLInputElement>(`#${titleCheckboxId}`)
    checkbox?.addEventListener('click', () => {
      // Whoever unticks the box by mistake finds the entries again.
      this.submitRcData()
      this.dialogInstance?._toggleGroupSelection?.('hail', this.processNumber)
      this.setSelected(checkbox.checked)
    })
  }

  bodyOf(variant: Variant): HTMLElement {
    return this.#container.querySelector(`#hailTab-${variant}`)!
  }

  #headOf(variant: Variant): HTMLElement {
    return this.#container.querySelector(`#hailTab-${variant}Tab`)!
  }

  activateTab(variant: Variant): void {
    this.selectedTab = variant
    activateTab(this.#container, this.tabs.indexOf(variant))
    this.comparison.markChosen(variant)
    this.#warnOfPaint()
    // Some ways of repairing go with paint, which the dialog lists among the work.
    this.dialogInstance?.updateRcSelections?.(this.processNumber)
  }

  setTabTitle(variant: Variant, title: string): void {
    setMarkup(this.#headOf(variant), markup`<span id="${titleIds[variant]}">${title}</span>`)
    if (variant === 'prepress') this.#warnOfPaint()
  }

  #warnOfPaint(): void {
    const isLost = this.selectedTab === 'press' && losesOwnPaint(this)
    const other = this.tabs.includes('prepress') ? this.#headOf('prepress').textContent.trim() : ''
    const text = isLost ? formattingHelper.formatMessage('zozavarudu.lbl.hailDamageLosesPaint', [other]) : null
    showWarning('hailLosesPaint', text)
  }

  /** Together with its column of the comparison. */
  showTab(variant: Variant, isShown: boolean): void {
    this.#headOf(variant).hidden = !isShown
    setTabDisabled(this.#container, this.tabs.indexOf(variant), !isShown)
    this.comparison.showColumn(variant, isShown)
  }

  /** On a touch screen the keyboard would cover half of the form. */
  setFocusToDents(): void {
    const id = this.dentsInputId()
    if (id && !browserData.touch) this.#container.querySelector<HTMLElement>(`#${id}`)?.focus()
  }

  /** Fills the column of the replacement. */
  costCompareReplace(work: RepairPosition, lacquer?: RepairPosition): void {
    if (!this.canCompare || !this.canReplace) return
    const { comparison } = this
    this.requests.ask('replace', {
      work,
      lacquer,
      blocksOk: true,
      wait: () => comparison.showBusy('replace'),
      show: (answer) => comparison.showAmounts('replace', answer.withoutLaquerPrepTime, answer.withLaquerPrepTime),
      fail: () => comparison.showFailure('replace'),
    })
  }

  /**
   * Gives what pressing costs after the steps of the rates. Those go by the whole calculation, so only the server knows which of them
   * it reaches with this repair. An amount that is not wanted any more never comes.
   */
  afterSteps(
    variant: 'press' | 'prepress',
    work: RepairPosition,
    amount: number,
    show: (amount: number) => void,
  ): void {
    this.requests.drop(variant)
    if (!this.canCompare || !hasStepsOnLabour()) return show(amount)
    this.requests.ask(variant, {
      work,
      blocksOk: false,
      wait: () => this.comparison.showBusy(variant),
      show: ({ labourStep }) => show(withShare(amount, labourStep ?? 0, currentRates())),
      fail: () => this.comparison.showFailure(variant),
    })
  }

  /** The warning is a message key. */
  showPress(work: RepairPosition, amount: Maybe<number>, warning?: string): void {
    const show = (own: Maybe<number>) => this.comparison.showAmounts('press', own, null, warning)
    if (typeof amount === 'number') return this.afterSteps('press', work, amount, show)
    this.requests.drop('press')
    show(null)
  }

  setSelected(selected: boolean): void {
    this.selected = selected
    // Selecting hail makes the dialog draw another panel in this one's place.
    if (!this.#container.isConnected) return
    const { element } = this
    const mayChange = selected && !configurationData.readOnly
    const checkbox = element.querySelector<HTMLInputElement>(`#${titleCheckboxId}`)
    if (checkbox) checkbox.checked = selected
    for (const control of element.querySelectorAll<HTMLInputElement>(controls)) {
      control.disabled = !mayChange
      if (!mayChange) control.classList.remove('zidAdInputInvalid')
    }
    inputHelper.updateInputHelpers(element)
    if (mayChange) this.setFocusToDents()
  }

  isSelected(): boolean {
    return this.selected
  }

  leavesPaint(): boolean {
    return this.selectedTab === 'press'
  }

  submitRcData(): string[] {
    if (configurationData.readOnly || !this.selected) return []
    const positions: RepairPosition[] = []
    const errors = collectErrors(() => positions.push(...this.submitTab(this.selectedTab).filter((own) => !!own)))
    if (errors.length === 0) keepOnly(this.positionsByRc, positions)
    return errors
  }

  /** The style sheet keeps the comparison in sight. */
  resize(): void {}
}
