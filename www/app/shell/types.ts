/** What the claims server's records and answers look like to everybody in the app. */

/** One edit of a record. The levels of `path` are joined by "/". */
export interface PatchOperation {
  op: 'replace' | 'remove' | 'copy'
  path?: string
  value?: unknown
  from?: string
}

/** Answer of the resources around a case; the payload stands in the member that the resource names. */
export interface ResultCodeEnvelope {
  resultCode: string
  responseStatus?: number
  message?: string | null
  additional_code?: string
}

/** Answer of the resources around single records. */
export interface StatusEnvelope<Data = unknown> {
  status: 'SUCCESS' | 'FAIL' | 'ERROR' | 'INTERNAL_ERROR'
  data?: Data
  message?: string
  additional_code?: string
  additional_data?: unknown
  responseStatus?: number
}

export const isOk = (answer: { resultCode?: string } | null | undefined): boolean => answer?.resultCode === 'OK'
export const isSuccess = (answer: { status?: string } | null | undefined): boolean => answer?.status === 'SUCCESS'

/** Entry of an option list. */
export interface Option {
  code: string
  value: string
}
export type OptionLists = Record<string, Option[]>

/** The signed-in user, as the sign-in answer delivers it. */
export interface User {
  id: string
  firstName?: string
  lastName?: string
  /** The e-mail of the sign-in that stored this record. */
  email?: string
  /** The server's permission to work without a connection. */
  offline?: boolean
  /** The same, never absent; every decision between online and offline reads this one. */
  allowOffline?: boolean
  permissions?: string[]
  modules?: string[]
  pages?: string[]
  services?: Record<string, string[]>
  features?: Record<string, string[]>
  options?: Record<string, unknown>
  isMultiClientUser?: boolean
}

/** The company account in which the user works. */
export interface Client {
  id?: string
  companyname?: string
  application?: string
  locale?: { country?: string; language?: string }
  locales?: { language: string }[]
  currency?: string
  productVariants?: string[]
}

/** A company that a user of several may enter. */
export interface ClientEntry {
  id: string
  companyname: string
  application: string
  logo?: string
}

export interface TimeFormat {
  value: number
  /** For the date library. */
  libraryPattern: string
  /** For date pickers. */
  templatePattern: string
}
