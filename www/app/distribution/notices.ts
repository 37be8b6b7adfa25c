/*
 * Makes the server's frames about distribution jobs known to the types of the event bus, and names
 * them as a group.
 */
import type { NoticeName } from '../shell/events.ts'
import type { PushFrame } from '../shell/pushSocket.ts'
import type { JobDocumentRecord, JobRecord } from './records.ts'

/** What the server tells of the jobs of all cases. */
export type JobNotice = Extract<NoticeName, `socket:participant.${string}`>

/**
 * Each entry ties a name to its frame, from which `onEvent` in `useJobPage` gets the type that its
 * handlers receive.
 */
declare module '../shell/events.ts' {
  interface Notices {
    'socket:participant.document.processed': PushFrame<JobDocumentRecord>
    'socket:participant.documents.merged': PushFrame<JobDocumentRecord>
    'socket:participant.distribution.processed': PushFrame<Partial<JobRecord>>
    'socket:participant.distribution.signing.finished': PushFrame<Partial<JobRecord>>
    'socket:participant.distribution.signing.expired': PushFrame<Partial<JobRecord>>
  }
}
