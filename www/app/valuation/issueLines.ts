/*
 * Turns validation issues into translated lines for a message, one per issue and in the order
 * given. Callers separate the tyre issues and sort the rest beforehand, with the two helpers here.
 */
import type { MessageLine } from '../shell/appState.ts'
import type { ValuationIssue } from './types.ts'

type Translate = (key: string, parameters?: Record<string, unknown>) => string

const space = '\u00a0'
const gap = space.repeat(3)

export const isTyreIssue = ({ location }: ValuationIssue): boolean => location === 'AXLE'

/**
 * Equal locations compare as 0 and so keep the order in which they came.
 */
export const byLocation = (a: ValuationIssue, b: ValuationIssue): number =>
  Number(a.location > b.location) - Number(a.location < b.location)

function reasonOf({ message, data: { min, max } = {} }: ValuationIssue): string {
  // The reason is narrowed only when exactly one limit is set: a `min` of 5 alone gives
  // OUT_OF_RANGE_MIN, while both limits or none leave OUT_OF_RANGE.
  if (message !== 'OUT_OF_RANGE' || Boolean(min) === Boolean(max)) return message || 'INVALID'
  return min ? 'OUT_OF_RANGE_MIN' : 'OUT_OF_RANGE_MAX'
}

/** Area, field and what is wrong with it. */
export const issueLines = (issues: ValuationIssue[], translate: Translate): MessageLine[] =>
  issues.map((issue, index) => {
    const { location, id, field = '' } = issue
    const data = issue.data ?? {}
    // Fields of participants have their texts under the id, so id 3 puts "PARTICIPANT_3." before
    // the field.
    const party = location === 'PARTICIPANT' ? `PARTICIPANT_${id}.` : ''
    const area = translate(`case.edit.valuation.mandatory.location.${location}`)
    const name = translate(`case.edit.valuation.mandatory.field.${party}${field}`)
    const reason = translate(`case.edit.valuation.mandatory.message.${reasonOf({ ...issue, data })}`, data)
    return { id: `issue_${index}`, text: `${area}${gap}-${gap}${name}${space}:${gap}${reason}` }
  })
