/** How the user answered a question. A dialog that was closed in any other way, or could not be shown, counts as cancelled. */
export type DialogAnswer = 'USER_OK' | 'USER_CANCEL'

export type OpenZavToolAnswer = DialogAnswer | 'CONTINUE_CREATE_COPY'

/** An item that the user ticks. */
export interface CheckboxedOption {
  selected?: boolean
  [member: string]: unknown
}
