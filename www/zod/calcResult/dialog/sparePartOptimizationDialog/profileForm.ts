/*
 * Builds the form in which a profile and, if there are any, a price date are chosen. The caller
 * places the returned element and calls read when it needs the values, which come straight from
 * the fields, so no copy has to be kept in step.
 */
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import './dialog.css'
import type { Profiles } from './records.ts'

const choice = (id: string, labelKey: string, options: [value: string, text: string][]): Markup =>
  markup`<label for="${id}">${message(labelKey)}</label><select id="${id}">${options.map(
    ([value, text]) => markup`<option value="${value}">${text}</option>`,
  )}</select>`

/** It begins with the last profile: only by that the user finds his own choice of parts again. */
export function profileForm(
  profiles: Profiles,
  hasRegDate: boolean,
  lastProfile?: string | null,
  priceDates: readonly string[] = [],
) {
  const warning = markup`<p class="spoWarning">${message('vehicleRepair.lbl.spo.optimisationWithoutFirstRegDate')}</p>`
  // A date is both value and text of its option.
  const dates = priceDates.map((date): [string, string] => [date, date])
  const content = createElement(markup`<div id="profileSelection" class="webFields">
    ${choice('selectedProfile', 'vehicleRepair.lbl.spoProfileName', Object.entries(profiles))}
    ${!hasRegDate && warning}
    ${dates.length > 0 && choice('priceDate', 'vehicleRepair.lbl.priceDate', dates)}
  </div>`)
  // An id that is no longer among the profiles is passed over: a select given an unknown value has
  // nothing selected, and read would return an empty id.
  if (lastProfile && Object.hasOwn(profiles, lastProfile))
    content.querySelector<HTMLSelectElement>('#selectedProfile')!.value = lastProfile
  // Without price dates that field doesn't exist, and its value is the empty text.
  const valueOf = (id: string): string => content.querySelector<HTMLSelectElement>(`#${id}`)?.value ?? ''
  return { content, read: () => ({ profileId: valueOf('selectedProfile'), priceDate: valueOf('priceDate') }) }
}
