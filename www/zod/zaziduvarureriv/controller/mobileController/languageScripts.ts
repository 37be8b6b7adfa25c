import { loadMessageTable } from '../../../global/resources.ts'
import { fileAddress } from '../../../global/staticRoots.ts'
import { message } from '../../../global/zavInstance.ts'
import { languageMenu } from '../../../lang/tables.ts'
import { getLanguageCode } from './language.ts'

/** The table of the user's language; a country without one of its own takes that of another country. */
export function tableName(): string {
  const tables = Object.keys(languageMenu)
  const code = getLanguageCode()
  return tables.find((name) => name === code) ?? tables.find((name) => name.slice(0, 2) === code.slice(0, 2)) ?? 'en_GB'
}

const scripts = (): string[] => [`lang/${tableName()}.js`, 'lang/languageMenu.js']

/** Lets the scripts come while the contract does. */
export function preloadLanguage(page: Document): void {
  for (const path of scripts()) {
    const link = Object.assign(page.createElement('link'), { rel: 'preload', as: 'script', href: fileAddress(path) })
    link.onload = link.onerror = () => link.remove()
    page.head.append(link)
  }
}

/**
 * Puts texts and the list of languages into the page object of a window. A second try, since a preload that broke off also fails the
 * first script that asks for its file, however good the line is by then.
 */
export async function loadLanguage(page: Document): Promise<void> {
  await loadMessageTable(tableName(), page).catch(() => loadMessageTable(tableName(), page))
  globalThis.frameElement?.setAttribute('title', message('mervalo.lbl.menu.partSelection'))
}
