/*
 * Draws the activities of the chosen plan as headings, plain lines and checkboxes, and reduces
 * formatted descriptions to plain text. Texts that may carry formatting pass through DOMPurify,
 * which keeps a few tags and no attributes.
 */
import DOMPurify from 'dompurify'
import { createElement, markup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { PlanActivity } from '../../model/maintenancePlan.ts'
import { isWork, materialsOf, type PlanChoice } from './choice.ts'

/** The texts of a plan come from its manufacturer, and may stress a word. */
const cleaned = (html: string): Markup =>
  trustedMarkup(DOMPurify.sanitize(html, { ALLOWED_TAGS: ['b', 'i', 'u', 'br', 'sub', 'sup'], ALLOWED_ATTR: [] }))

export const plainTextOf = (html: string): string => createElement(markup`<span>${cleaned(html)}</span>`).textContent

/** Optional work without a process and without materials would make no position. */
const canBeChosen = (activity: PlanActivity): boolean =>
  activity.type !== 'X' && (Boolean(activity.dvn && activity.rc) || materialsOf(activity).length > 0)

export function drawActivities(choice: PlanChoice): Markup {
  // Without a plan both parts are missing and the result is empty.
  const { footnotes, activities = [] } = choice.plan ?? {}
  const row = (activity: PlanActivity, index: number): Markup => {
    const { type, desc, footnote } = activity
    const text = markup`<span>${cleaned(desc)}${footnote && markup`<br><small>${footnote}</small>`}</span>`
    if (!isWork(activity)) return type === 'G' ? markup`<h3>${text}</h3>` : markup`<p>${text}</p>`
    // Work of type X always counts as checked and cannot be chosen, so its box is ticked and
    // locked.
    const isLocked = configurationData.readOnly || !canBeChosen(activity)
    // The value is the place in the whole list, headings included. The change listener finds the
    // activity by it, so leaving out rows before numbering would tick the wrong work.
    return markup`<label><input type="checkbox" value="${index}"${choice.isChecked(activity) && markup` checked`}${
      isLocked && markup` disabled`
    }>${text}</label>`
  }
  return markup`${footnotes && markup`<p>${cleaned(footnotes)}</p>`}${activities.map(row)}`
}
