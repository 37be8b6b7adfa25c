/** Marks the links of a PDF that lead to another manual. No host can have this name. */
export const urlToken = 'https://manuals.invalid'

export const addressOfManual = (identifier: string): string => `${urlToken}/${identifier}`
