/*
 * Serves a fixed list of case states, worded for one language. caseStateOf searches the list that
 * caseStatesIn builds, so both give the same texts and order.
 */
import { sayIn } from '../language.ts'
import type { Language } from '../handler.ts'

interface StateSample {
  state_code: string
  en: string
  de: string
  action_code?: string
}

/** The steps in which the sample companies work on a case. One closes it for changes, one opens it again. */
const samples: StateSample[] = [
  { state_code: 'OPEN', en: 'Open', de: 'Offen' },
  { state_code: 'INSPECTED', en: 'Inspected', de: 'Besichtigt' },
  { state_code: 'WAITING', en: 'Waiting for documents', de: 'Unterlagen fehlen' },
  { state_code: 'CALCULATED', en: 'Calculated', de: 'Kalkuliert' },
  { state_code: 'SENT', en: 'Report sent', de: 'Gutachten versandt' },
  { state_code: 'CLOSED', en: 'Closed', de: 'Abgeschlossen', action_code: 'LOCK_CASE' },
  { state_code: 'REOPENED', en: 'Reopened', de: 'Wieder offen', action_code: 'UNLOCK_CASE' },
]

/**
 * Both wordings are taken out of the record and one returns as state_value. The order follows the
 * position: OPEN gets 1 and CLOSED 6.
 */
export const caseStatesIn = (language: Language) =>
  samples.map(({ en, de, ...state }, index) => ({
    ...state,
    state_value: sayIn(language)(en, de),
    sort_order: index + 1,
  }))

/**
 * An unknown code gives undefined, which callers have to handle.
 */
export const caseStateOf = (code: string, language: Language = 'en') =>
  caseStatesIn(language).find(({ state_code }) => state_code === code)

export const caseStateActions = [
  { code: 'LOCK_CASE', value: 'Locks the case' },
  { code: 'UNLOCK_CASE', value: 'Unlocks the case' },
]
