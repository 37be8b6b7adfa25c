/** How the user answered a question. A dialog that was closed in any other way, or could not be shown, counts as cancelled. */
export type DialogAnswer = 'USER_OK' | 'USER_CANCEL'
