import type { Language } from './handler.ts'

/** Picks one of the two versions in which the server writes its texts. */
export const sayIn =
  (language: Language) =>
  (english: string, german: string): string =>
    language === 'de' ? german : english
