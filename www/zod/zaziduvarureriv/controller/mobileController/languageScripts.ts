import { fileAddress } from '../../../global/staticRoots.ts'
import { languageMenu } from '../../../lang/tables.ts'
import { getLanguageCode } from './language.ts'

/** The table of the user's language; a country without one of its own takes that of another country. */
function tableName(): string {
  const tables = Object.keys(languageMenu)
  const code = getLanguageCode()
  return tables.find((name) => name === code) ?? tables.find((name) => name.slice(0, 2) === code.slice(0, 2)) ?? 'en_GB'
}

function loadScript(page: Document, path: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = page.createElement('script')
    script.src = fileAddress(path)
    script.onload = () => {
      script.remove()
      resolve()
    }
    script.onerror = () => reject(new Error(`${path} can't be loaded`))
    page.head.append(script)
  })
}

/** Puts texts and the list of languages into the page object of a window. */
export async function loadLanguage(page: Document): Promise<void> {
  const table = tableName()
  await Promise.all([loadScript(page, `lang/${table}.js`), loadScript(page, 'lang/languageMenu.js')])
  document.documentElement.lang = table.slice(0, 2)
}
