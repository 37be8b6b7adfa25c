/** Texts of one area: message key to the English and the German text. Placeholders are {0}, {1}. */
export type Texts = Record<string, readonly [english: string, german: string]>
