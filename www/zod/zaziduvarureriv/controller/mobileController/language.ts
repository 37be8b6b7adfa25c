/*
 * Joins the language and country of the controller's locale into codes such as "de_DE" and splits
 * such codes back into it. That locale is the only state, and codes set here are stored in lower
 * case.
 */
import type { Maybe } from '../../model/records.ts'
import { controller } from './controller.ts'

/** As language tables are named: "de_DE". */
export function getLanguageCode(): string {
  const { language, country } = controller.locale
  return `${language}_${(country || language).toUpperCase()}`
}

/**
 * Anything but exactly two filled parts is ignored: "de" or "de_DE_x" leaves the locale as it was.
 */
export function setLanguageCode(languageCode: Maybe<string>): void {
  const [language, country, ...more] = languageCode?.split('_') ?? []
  if (!language || !country || more.length > 0) return
  Object.assign(controller.locale, { language: language.toLowerCase(), country: country.toLowerCase() })
}

export const getGraphicsId = (vehicleKey: string): string => `${vehicleKey}_${getLanguageCode()}`
