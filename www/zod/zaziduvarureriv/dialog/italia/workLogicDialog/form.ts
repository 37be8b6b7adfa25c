/** One row for each section: its box, and below it what can be chosen and the time that results. */
import './form.css'
import { attribute, markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import {
  isListSection,
  partsOf,
  sectionNames,
  timesOf,
  type Choices,
  type ListSection,
  type Section,
  type WorkLogicData,
} from './rules.ts'

export const indirectId = 'commonTimesIndirectTime'
export const indirectLabel = 'solvenra.lbl.commonTimes.indirect'

/**
 * `id` belongs to the section's box. With "Lbl" added it names the label, and with "Sel" the group
 * of parts, which refers to that label for its accessible name.
 */
interface SectionRow {
  id: string
  label: string
  /** Says why there is nothing to choose. */
  note?: [id: string, text: string]
  /**
   * The ids of the output and of the paragraph around it, then the key of the text before the
   * time. A row without it, such as waste disposal, shows no time.
   */
  time?: [id: string, infoId: string, label: string]
}

const [added, deducted] = ['solvenra.lbl.worklogic.added', 'solvenra.lbl.worklogic.deducted']

/**
 * The record type demands a row for each section. The order on the page comes from `sectionNames`,
 * not from here.
 */
const rows: Record<Section, SectionRow> = {
  adjPaint: {
    id: 'zidAdItWrkAdjacentPaint',
    label: 'solvenra.lbl.adjacentPaint.surcharge',
    note: ['zidAdItWrkAdjacentPaintNoLacquer', 'solvenra.lbl.adjacentPaint.noLacquer'],
    time: ['adjacentPaintTime', 'adjacentPaintTimeInfo', added],
  },
  wasteDisposal: { id: 'zidAdItWrkWasteDisposal', label: 'solvenra.lbl.wasteDisposalCosts.surcharge' },
  sameParts: {
    id: 'zidAdItWrkSameParts',
    label: 'solvenra.lbl.isDeductionIdenticalParts',
    note: ['zidAdItWrkNoSameParts', 'solvenra.lbl.sameParts.none'],
    time: ['samePartsTime', 'samePartsTimeInfo', deducted],
  },
  adjMetal: {
    id: 'zidAdItWrkAdjMetal',
    label: 'solvenra.lbl.isDeductionNeighbouringMetalParts',
    note: ['zidAdItWrkNoAdjMetalParts', 'solvenra.lbl.adjacentMetal.none'],
    time: ['adjMetalTime', 'adjMetalTimeInfo', deducted],
  },
  diffShade: {
    id: 'zidAdItWrkDiffShade',
    label: 'solvenra.lbl.differentShade.surcharge',
    time: ['diffShadeTime', 'diffShadeTimeInfo', added],
  },
  commonTimes: {
    id: 'zidAdItWrkCommonTimes',
    label: 'solvenra.lbl.isDeductionCommonWork',
    note: ['zidAdItWrkNoCommonTimesParts', 'solvenra.lbl.commonTimes.none'],
    time: ['commonTimesDirectTime', 'commonTimesDirectInfo', 'solvenra.lbl.commonTimes.direct'],
  },
}

/**
 * A boolean attribute in HTML counts by its presence, so a set flag gets an empty value and an
 * unset one passes false instead of a string.
 */
const flag = (name: string, isSet: boolean): Markup => attribute(name, isSet && '')

/**
 * Waste disposal and different shade have no list to choose from, so they never count as empty.
 * For the others a missing, null or empty list is the same.
 */
function hasNothingListed(section: Section, data: WorkLogicData): boolean {
  if (isListSection(section)) return partsOf(data, section).length === 0
  return section === 'adjPaint' && !data.adjacentPaintPositions?.length
}

/**
 * The values are those of `adjPaintType` and also end the text keys, so the change listener can
 * store a value as it is.
 */
const paintOptions = ({ adjPaintType }: Choices): Markup =>
  markup`<div id="zidAdItWrkAdjacentPaintOptions" role="radiogroup" aria-labelledby="${rows.adjPaint.id}Lbl">${[
    'complete',
    'partial',
  ].map(
    (type) =>
      markup`<label><input type="radio" name="adjacentPaint" value="${type}"${flag('checked', type === adjPaintType)}>${message(`solvenra.lbl.adjacentPaint.${type}`)}</label>`,
  )}</div>`

/**
 * Each box has the section as its `name`. By that the change listener tells a part from the box
 * that switches the whole section.
 */
const partList = (section: ListSection, { selected }: Choices, data: WorkLogicData): Markup =>
  markup`<div id="${rows[section].id}Sel" role="group" aria-labelledby="${rows[section].id}Lbl">${partsOf(
    data,
    section,
  ).map(
    ({ partNo, description, count }) =>
      markup`<label><input type="checkbox" name="${section}" value="${partNo}"${flag('checked', selected[section].includes(partNo))}>${description}${
        section === 'sameParts' && ` (${formattingHelper.formatInteger(count)}x)`
      }</label>`,
  )}</div>`

function createRow(section: Section, choices: Choices, data: WorkLogicData, unit: string): Markup {
  const { id, label, note, time } = rows[section]
  // An empty list disables the section's box, except for common work: with no common parts its box
  // can still be ticked, since an indirect time can be typed below it.
  const isEmpty = hasNothingListed(section, data)
  // The indirect time needs no parts.
  const hasIndirectTime = section === 'commonTimes'
  const options = markup`${section === 'adjPaint' && paintOptions(choices)}${isListSection(section) && partList(section, choices, data)}${
    time && markup`<p id="${time[1]}"><span>${message(time[2])}</span><output id="${time[0]}"></output>${unit}</p>`
  }`
  // It stands outside `options`, which is left out when the list is empty, so the input for the
  // indirect time is there in both cases.
  const indirectTime =
    hasIndirectTime &&
    markup`<div id="commonTimesIndirectInfo">${inputHelper.createTimeInput(indirectId, indirectLabel, { value: choices.commonTimesIndirect, unit })}</div>`
  return markup`<section data-section="${section}">
    <label id="${id}Lbl"><input type="checkbox" id="${id}"${flag('checked', choices.isOn[section])}${flag('disabled', isEmpty && !hasIndirectTime)}>${message(label)}</label>
    ${isEmpty && note && markup`<p id="${note[0]}">${message(note[1])}</p>`}
    <div class="zidAdItWrkDetails">${!isEmpty && options}${indirectTime}</div>
  </section>`
}

export function drawForm(choices: Choices, data: WorkLogicData): Markup {
  const unit = formattingHelper.getDefaultTimeUnitsLabel()
  return markup`<div id="zidAdItaliaWorkLogicTable">${sectionNames.map((section) => createRow(section, choices, data, unit))}</div>`
}

/**
 * Each row has its details element, even when nothing stands in it, so the result is never null
 * for a form from drawForm().
 */
const detailsOf = (form: Element, section: Section): HTMLElement =>
  form.querySelector(`[data-section="${section}"] > .zidAdItWrkDetails`)!

/** An error in the indirect time counts also while its section is off. */
export function revealIndirectTime(form: Element): void {
  // While the section is off, the next refresh() hides the input again.
  detailsOf(form, 'commonTimes').hidden = false
}

/** Keeps the choices as the boxes are set, and the times as they follow from them. */
export function serveForm(form: HTMLElement, choices: Choices, data: WorkLogicData): void {
  function refresh(): void {
    const times = timesOf(choices, data)
    for (const section of sectionNames) {
      const details = detailsOf(form, section)
      details.hidden = !choices.isOn[section]
      // The output is missing in a row without a time and in a row whose list is empty. Waste
      // disposal has no entry in the times, but it has no output either.
      details.querySelector('output')?.replaceChildren(formattingHelper.formatTime(times[section]))
    }
  }

  // One listener serves the whole form, as change events bubble. It alters `choices` in place and
  // must not replace it, because the dialog saves from the same object.
  form.addEventListener('change', ({ target }) => {
    const { id, name, type, value, checked } = target as HTMLInputElement
    // The typed time is read on OK. Without this return, the text field could reach the last
    // branch below, where its `checked` of false would switch common work off.
    if (id === indirectId) return
    const section = (target as Element).closest<HTMLElement>('[data-section]')!.dataset.section as Section
    if (type === 'radio') choices.adjPaintType = value as Choices['adjPaintType']
    else if (isListSection(section) && name === section) {
      // Taking the part out before it is added prevents duplicates. From A and B, unticking A
      // leaves B, and ticking it again gives B and A.
      const others = choices.selected[section].filter((partNo) => partNo !== value)
      choices.selected[section] = checked ? [...others, value] : others
    } else choices.isOn[section] = checked
    refresh()
    // This comes after refresh(), since details that are still hidden have no place to scroll to.
    // With "nearest", nothing moves when they are in view already.
    detailsOf(form, section).scrollIntoView({ block: 'nearest' })
  })
  inputHelper.addInputHelpers(form)
  // The form is drawn with empty outputs and with all details open, so this first call fills in
  // the times and hides what is off.
  refresh()
}
