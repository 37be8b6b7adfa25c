import type { PageNumbers } from './numbers.ts'

/** The one page object of a web page: texts, conversation with the server, page-wide services. */
export interface ZavInstance extends PageNumbers {
  /** Message key to text in the user's language; placeholders are {0}, {1}. */
  messages: Record<string, string | undefined>
  /** Conversation id, sent with every dispatcher call. */
  cid: string
  /** Base path of the application server, ending with "/". */
  serverBasePath: string
}

declare global {
  var zavInstance: ZavInstance
}

/** The text of a message key; null when the table has none. */
export const findMessage = (key: string): string | null => globalThis.zavInstance?.messages[key] ?? null

/** The text of a message key; empty when the table has none. */
export const message = (key: string): string => findMessage(key) ?? ''
