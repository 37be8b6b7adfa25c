import type { NoticeWith } from '../../shell/events.ts'
import type { Option } from '../../shell/types.ts'

/** What the user says about a report that comes later than ordered. */
export interface DelayReport {
  delayReason: Option
  /** Days. */
  delay: number | string
  delayComment: string | null
}

/** What the notice brings. */
export interface DelayAnswer {
  data: DelayReport
  returnData?: unknown
}

export interface ReportDelayParameters {
  /** Shows the button that sends the report. */
  okButton?: boolean
  /** What the user has said before. */
  report?: DelayReport
  /** Comes back with the notice. */
  returnData?: unknown
  /** Names of the notices that tell everybody the answer. */
  events?: { ok?: NoticeWith<DelayAnswer>; cancel?: NoticeWith<undefined> }
}

/** The body that the order's provider gets. */
export const delayBody = ({ delayReason, delay, delayComment }: DelayReport) => ({
  reason_code: delayReason.code,
  reason_value: delayReason.value,
  delay_time: delay,
  comment: delayComment,
})
