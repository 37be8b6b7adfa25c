/*
 * Builds the head of a panel as markup and, in a separate step, connects its events.
 * createTitleBlock joins checkbox, name, fast-track mark and price button, then adds the warnings,
 * which are shown even without a title. lacquerWarning decides both the text of a warning and,
 * through hasWarnings, whether the checkbox is locked. startTitle looks its elements up in the
 * panel, so it must run after the markup has been put there.
 */
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { browserData } from '../../../model/browserData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { Maybe, SelectablePart } from '../../../model/records.ts'
import type { Members, PositionDetailPanel } from './types.ts'

const formatting = () => use('zod.util.formattingHelper')

/** The letter by which a part says that it has the data of a method, and what to tell the user when it doesn't. */
const lacquerData: Partial<Record<string, { letter: string; warning: string }>> = {
  euro: { letter: 'e', warning: 'zozavarudu.lbl.lackZAVEuroNotAvailable' },
  azt: { letter: 'e', warning: 'zozavarudu.lbl.lackZAVEuroNotAvailable' },
  manufacturer: { letter: 'h', warning: 'zozavarudu.lbl.lackHSTNotAvailable' },
}

/** Why the part can't be lacquered in this calculation. */
export function lacquerWarning(part: Maybe<SelectablePart>): string | null {
  // With the method "azt" and a part that lists only "h", the letter "e" is missing and the Euro
  // warning results. An unlisted method, or a part without lacquerMethods, gives no warning.
  const method = lacquerData[activityRelatedData.getLacquerMethod()]
  const isMissing = method && part?.lacquerMethods && !part.lacquerMethods.includes(method.letter)
  return isMissing ? method.warning : null
}

/** The names under which the drawings show the part at the place where it was chosen. */
function partNames({ part, position }: PositionDetailPanel): Maybe<string>[] {
  const occurrences = part?.occ ?? []
  const place = `${position.constructionGroupKey}|${position.polygon}`
  // With fewer than two occurrences there is nothing to tell apart, and the part's own description
  // serves. The same holds when no occurrence matches the place.
  const chosen = occurrences.length < 2 ? [] : occurrences.filter(({ group, poly }) => `${group}|${poly}` === place)
  // Two occurrences at the same place may share a description; the set shows it once.
  return chosen.length > 0 ? [...new Set(chosen.map(({ desc }) => desc))] : [part?.desc]
}

/**
 * The first match wins: a manual position's name as it was entered, then a process name that isn't
 * manual, formatted, then the names from the drawings. A manual name on a position of another type
 * is passed over in favour of the part's; without a part there is no name.
 */
function nameOf(panel: PositionDetailPanel): Markup | string | null {
  const { position, part } = panel
  const { processName, zodInfo } = position
  if (processName && position.type === inputTypes.MANUAL) return processName
  if (processName && !position.isManualName) return formatting().formatPartName(processName, zodInfo)
  if (!part) return null
  const names = partNames(panel).map((name) => formatting().formatPartName(name, zodInfo))
  return markup`${names.map((name, index) => [index > 0 && ', ', name])}`
}

export const title: Members<
  | 'hasWarnings'
  | 'createTitleBlock'
  | 'addSelectionCheckboxToTitle'
  | 'addActualTitleToTitle'
  | 'addFastTrackTxt'
  | 'addPriceInfoButtonToTitle'
  | 'addWarningsToTitle'
  | 'addPartWarningsToWarning'
  | 'addLacquerWarningsToWarnings'
> = {
  hasWarnings() {
    return lacquerWarning(this.part) !== null
  },

  createTitleBlock(block) {
    const content =
      this.withTitle !== false &&
      markup`<div class="zidAdExtSelTitleRow">${this.addSelectionCheckboxToTitle()}${this.addActualTitleToTitle()}${this.addFastTrackTxt()}${
        block === 'titleWithPriceInfo' && this.addPriceInfoButtonToTitle()
      }</div>`
    return markup`${content}${this.addWarningsToTitle()}`
  },

  addSelectionCheckboxToTitle() {
    // Ticking needs a calculation that can be changed and a dialog that takes the change.
    // addActualTitleToTitle relies on the empty markup to choose between a label and a plain div.
    if (configurationData.readOnly || !this.dialogInstance?.updateRcSelection) return noMarkup
    const [id, isChecked] = [`${this.inputPrefix}selected`, isSelected(this.position)]
    return use('zod.util.inputHelper').createCheckbox(id, null, {
      checked: isChecked,
      disabled: this.hasWarnings(),
      inline: true,
    })
  },

  addActualTitleToTitle() {
    // A missing name also drops the dash, so that only the work is left.
    const name = this.withTitle === 'rcOnly' ? null : nameOf(this)
    const work = message(`zozavarudu.lbl.repairCodes.info.${this.position.repairCode}`)
    const title = markup`${name && [name, ' - ']}${work}`
    // A finger hits the title more easily than the checkbox before it.
    return this.addSelectionCheckboxToTitle().isEmpty
      ? markup`<div class="zidAdExtSelMainTitle">${title}</div>`
      : markup`<label for="${this.inputPrefix}selected" class="zidAdExtSelMainTitle">${title}</label>`
  },

  addFastTrackTxt() {
    return this.position.fastTrack ? markup`<span class="zidAdFT">FT</span>` : noMarkup
  },

  addPriceInfoButtonToTitle() {
    const isPriced = [inputTypes.GRAPHICAL, inputTypes.HAIL_DAMAGE].some((type) => type === this.position.type)
    if (!isPriced || browserData.mobileMode) return noMarkup
    const tooltip = 'zozavarudu.lbl.partDetailInfo'
    return formatting().getSvgImage('buttons', 'btnInfo', { title: tooltip, cssClass: 'btnFlat32 btnZidAdPartInfo' })
  },

  addWarningsToTitle() {
    const warnings = [...this.addPartWarningsToWarning(), ...this.addLacquerWarningsToWarnings()]
    if (warnings.length === 0) return noMarkup
    return markup`<div class="zidAdWarning" role="status">${warnings.map((key) => markup`<div>${message(key)}</div>`)}</div>`
  },

  addPartWarningsToWarning() {
    // A construction group of 0 or "0" counts as unknown. A missing one becomes NaN, which never
    // equals 0, and so raises no warning; a plain Number(null) would have given 0.
    const isUnknown = !this.part || Number(this.part.constGrp ?? Number.NaN) === 0
    return this.position.processNumber && isUnknown ? ['zozavarudu.lbl.partNotInGraphics'] : []
  },

  addLacquerWarningsToWarnings() {
    const { part, position } = this
    if (!part?.lacquerMethods) return []
    // Without a dvnLeft the comparison is with NaN and fails, so the codes of the right side are
    // used.
    const isLeft = Number(position.processNumber) === Number(part.dvnLeft)
    const codes = isLeft ? part.rcsLeft : part.rcsRight
    // Concerns a replacement, code E, where the codes of that side include U.
    const isPaintedByHand = position.repairCode === 'E' && codes?.includes('U')
    const warning = lacquerWarning(part)
    return [
      ...(warning ? [warning] : []),
      ...(isPaintedByHand ? ['zozavarudu.lbl.extentOfDamage.dataGrid.header.NoLacquerAutomatic'] : []),
    ]
  },
}

export function startTitle(panel: PositionDetailPanel): void {
  const { element, position, dialogInstance, inputPrefix } = panel
  element.querySelector('.btnZidAdPartInfo')?.addEventListener('click', () => panel.showProcessInfo())

  const checkbox = element.querySelector<HTMLInputElement>(`#${CSS.escape(inputPrefix)}selected`)
  if (!checkbox) return
  checkbox.ariaLabel = message('zozavarudu.lbl.deSelectPos')
  // A panel with warnings has its checkbox disabled, so it gets neither the tooltip nor the
  // listener.
  if (panel.hasWarnings()) return
  checkbox.dataset.title = message('zozavarudu.lbl.deSelectPos')
  checkbox.addEventListener('click', () => {
    const { checked } = checkbox
    // The dialog comes first, because setSelected expects the position to be in its new state
    // already.
    dialogInstance?.updateRcSelection?.(position.processNumber ?? 0, position.repairCode ?? '', checked)
    panel.setSelected(checked)
  })
}
