/*
 * Draws the summary at the end of the wizard from the stored record: each answered page with its
 * labels and values, then the outcomes if one was reached. Titles come from the current template
 * and fall back to those stored with the record. Values carry no type, so drawValue tells files,
 * pictures, message keys and typed text apart by their form.
 */
import { markup, type Markup, type MarkupValue } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { downloadLink, isPicture } from './files.ts'
import { textOf } from './pageMarkup.ts'
import { answeredPages, findPage, reachedOutcome } from './progressFormula.ts'
import type { ProgressAndResult, Value, ValueEntry, WizardPage } from './records.ts'

/**
 * Takes one key or a list of keys; flat() makes both the same.
 */
const lines = (keys: string | string[]): Markup[] => [keys].flat().map((key) => markup`<div>${textOf(key)}</div>`)

const title = (key: string | undefined): Markup => markup`<span class="dwPageTitle">${textOf(key)}${colon()} </span>`

const file = (dataUrl: string, name?: string): MarkupValue =>
  isPicture(dataUrl) ? markup`<img class="dwResultImage" src="${dataUrl}" alt="${name}">` : downloadLink(dataUrl, name)

function drawValue(value: Value): MarkupValue {
  // Covers the empty text as well as the empty list of files.
  if (!value || value.length === 0) return message('decisionWizard.lbl.noValueProvided')
  if (Array.isArray(value))
    return value.map(({ name, size, dataUrl }) => markup`<div>${name} - ${size}<br>${file(dataUrl, name)}</div>`)
  // Data addresses of other kinds, such as data:text, fall through and are shown as plain text.
  if (/^data:(image|application)/.test(value)) return file(value)
  // Only keys with this prefix are translated, so a typed text isn't looked up as a message.
  return value.startsWith('decisionWizard.lbl') ? textOf(value) : value
}

const drawValues = (values: ValueEntry[]): Markup =>
  markup`<ul class="dwResultPageList">${values.map(
    ({ text, value }) =>
      markup`<li class="dwResultPageListField"><div class="dwFieldName">${lines(text)}</div><div class="dwFieldValue">${drawValue(value)}</div></li>`,
  )}</ul>`

function drawOutcomes(state: ProgressAndResult): Markup {
  // The outcome whose id is that of the last page before the result page gets the border; the
  // others are marked as discarded.
  const reached = reachedOutcome(state)
  return markup`<h2>${message('decisionWizard.lbl.calculationResult')}</h2>
    <ul class="dwResultPageList">${state.result.map(
      (outcome) =>
        markup`<li class="dwResultPageListItem ${outcome.id === reached ? 'dwBorder' : 'dwResultTypeDiscarded'}">${title(outcome.title)}${lines(outcome.text)}</li>`,
    )}</ul>`
}

/** Every answer, and all outcomes with the one that was reached. */
export const drawResultPage = (state: ProgressAndResult, pages: readonly WizardPage[]): Markup => markup`
  <h2>${message('decisionWizard.lbl.decisionWizardResultPage')}</h2>
  <ul class="dwResultPageList">${answeredPages(state).map(
    (entry) =>
      markup`<li class="dwResultPageListItem">${title((findPage(pages, entry.page) ?? entry).title)}${drawValues(entry.values)}</li>`,
  )}</ul>
  ${state.result.length > 0 && drawOutcomes(state)}`
