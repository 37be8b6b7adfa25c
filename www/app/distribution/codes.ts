/** The server's codes of documents and of their distribution. They are compared exactly, case included. */

/** How far the work on a participant's documents has got. */
export const DOCUMENT_GENERATION_STEP = { INITIAL: 1, CONFIGURATION: 2, GENERATION: 3 } as const

export const PARTICIPANT_STATE = { SELECT: 'select', PREPARE: 'prepare', PROCESS: 'process' } as const

export const DOCUMENT_STATUS = {
  INITIAL: 'INITIAL',
  PREPARED: 'PREPARED',
  MERGING: 'MERGING',
  SCHEDULED: 'SCHEDULED',
  READY: 'READY',
  ERROR: 'ERROR',
} as const

export const DOCUMENT_CATEGORY = {
  ASSESSMENT: 'ASSESSMENT',
  CORRESPONDENCE: 'CORRESPONDENCE',
  PHOTO: 'PHOTO',
  OTHER: 'OTHER',
  INVOICE: 'INVOICE',
  STATE_ASSESSMENT: 'STATE_ASSESSMENT',
} as const

/** The condition report asks for its templates with `DOCUMENT_CATEGORY.STATE_ASSESSMENT`. */
export const TEMPLATE_CATEGORY = {
  ASSESSMENT: 'ASSESSMENT',
  CORRESPONDENCE: 'CORRESPONDENCE',
  PHOTO: 'PHOTO',
  OTHER: 'OTHER',
  INVOICE: 'INVOICE',
  DUNNING: 'DUNNING',
} as const

export const FILE_CATEGORY = { PHOTO: 'PHOTO', OTHER: 'OTHER' } as const

export const JOB_STATE = {
  INITIAL: 'INITIAL',
  PREPARING: 'PREPARING',
  PROCESSING: 'PROCESSING',
  READY: 'READY',
  ERROR: 'ERROR',
} as const

export const DISTRIBUTION_CHANNEL_PRINT_CODE = 'Print'
export const DISTRIBUTION_CHANNEL_DOROZODU_CODE = 'DorozOdu'
export const DISTRIBUTION_CHANNEL_EMAIL_CODE = 'EMail'
export const DISTRIBUTION_CHANNEL_CONNECTPORTAL_CODE = 'Connect'
export const DISTRIBUTION_CHANNEL_INSIGN_CODE = 'inSign'
export const DISTRIBUTION_CHANNEL_PER_SALDO_24 = 'PerSaldo24'

export const DISTRIBUTION_CHANNELS = {
  PRINT: DISTRIBUTION_CHANNEL_PRINT_CODE,
  CLAIM_NET: DISTRIBUTION_CHANNEL_DOROZODU_CODE,
  EMAIL: DISTRIBUTION_CHANNEL_EMAIL_CODE,
  CONNECT_PORTAL: DISTRIBUTION_CHANNEL_CONNECTPORTAL_CODE,
  INSIGN: DISTRIBUTION_CHANNEL_INSIGN_CODE,
  PER_SALDO_24: DISTRIBUTION_CHANNEL_PER_SALDO_24,
} as const

/** What the app offers for a new job, in this order. */
export const AVAILABLE_CHANNELS_APP = ['inSign', 'EMail', 'DorozOdu'] as const satisfies readonly Channel[]

/** What listings are filtered by. These are not the channel codes. */
export const DISTRIBUTION_CHANNEL_FILTER = {
  PRINT: 'PRINT',
  CLAIM_NET: 'CLAIM_NET',
  EMAIL: 'EMAIL',
  CONNECT_PORTAL: 'CONNECT_PORTAL',
  INSIGN: 'INSIGN',
  PER_SALDO_24: 'PER_SALDO_24',
} as const

export const INSIGN_STATE = { EXPIRED: 'EXPIRED', FINISHED: 'FINISHED', NONE: 'NONE', SIGNING: 'SIGNING' } as const

export const DOROZODUS = [{ code: 'threeC', value: '3C' }] as const

export type DocumentStatus = keyof typeof DOCUMENT_STATUS
export type JobState = keyof typeof JOB_STATE
export type InsignState = keyof typeof INSIGN_STATE
export type Channel = (typeof DISTRIBUTION_CHANNELS)[keyof typeof DISTRIBUTION_CHANNELS]
export type ChannelFilter = keyof typeof DISTRIBUTION_CHANNEL_FILTER
