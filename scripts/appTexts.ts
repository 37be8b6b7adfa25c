/** Makes one module for each language out of the app's tables, so that a device loads only the texts that it shows. */
import { globSync } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Plugin } from 'vite'
import { tableIn, type Texts, type Translations } from '../www/shared/translations.ts'
import { oldestBrowsers } from './oldestBrowsers.ts'

/**
 * Ends with a slash, which `hotUpdate` relies on when it puts `languages/` directly behind it.
 */
const folder = fileURLToPath(new URL('../www/app/', import.meta.url))

/**
 * Takes the id as it is imported and as it is resolved, with the leading null character: both
 * forms of `virtual:texts/de` give "de". Any other id gives undefined, by which the hooks below
 * leave it to others.
 */
const languageOf = (id: string): string | undefined => /^\0?virtual:texts\/([a-z]{2})$/.exec(id)?.[1]

/** Every "texts.ts" of the app. Read anew after every change, for a running development server. */
async function readAppTexts(): Promise<Texts[]> {
  // Sorted, so that the result does not depend on the order in which the file system lists the
  // files.
  const names = globSync('**/texts.ts', { cwd: folder }).toSorted()
  return Promise.all(
    names.map(async (name) => {
      const file = join(folder, name)
      const { mtimeMs } = await stat(file)
      // Node keeps a module by its full address. The time of the last change in the query makes a
      // new address for an edited file, while an unchanged one comes from memory.
      return ((await import(`${pathToFileURL(file).href}?changed=${mtimeMs}`)) as { default: Texts }).default
    }),
  )
}

async function tableOf(language: string): Promise<Record<string, string>> {
  const areas = await readAppTexts()
  // These two need no file of their own; a further language needs `languages/<language>.json`, and
  // the build fails if that is missing.
  if (language === 'de' || language === 'en') return tableIn(language, areas)
  const own = await readFile(join(folder, `languages/${language}.json`), 'utf8')
  return tableIn(language, areas, JSON.parse(own) as Translations)
}

/** Of the start page, which stands until the app has come. */
const formKeys = [
  'errors.unexpected.Text',
  'common.retry',
  'common.pleaseWait',
  'login.input.placeholder.Email',
  'login.input.placeholder.Password',
  'login.common.Login',
]

/**
 * Gives a list of texts for each language in the order of `formKeys`, without the keys, so the
 * reader must go by position. A missing text becomes null in the JSON and the others keep their
 * places.
 */
async function formTextsIn(languages: readonly string[]): Promise<string> {
  const texts = languages.map(async (language) => {
    const table = await tableOf(language)
    return [language, formKeys.map((key) => table[key])] as const
  })
  return JSON.stringify(Object.fromEntries(await Promise.all(texts)))
}

export const appTexts = (): Plugin => ({
  name: 'app-texts',
  // The test runner may ask again with the id that it was given.
  resolveId: (id) => languageOf(id) && `\0virtual:texts/${languageOf(id)}`,
  async load(id) {
    const language = languageOf(id)
    return language && `export default ${JSON.stringify(await tableOf(language))}`
  },
  async transformIndexHtml(_html, { path, bundle }) {
    // Only a build has a bundle; the development server gets its page unchanged.
    if (path !== '/index.html' || !bundle) return undefined
    // A language's chunk is known by the module it stands for. A chunk `assets/x.js` made for "de"
    // becomes `data-de="/assets/x.js"` on the script tag.
    const files = Object.values(bundle).flatMap((file) => {
      const language = file.type === 'chunk' && languageOf(file.facadeModuleId ?? '')
      return language ? [[language, file.fileName] as const] : []
    })
    const { safari, chrome, firefox } = oldestBrowsers
    const attrs = {
      defer: true,
      src: '/beforeApp.js',
      'data-versions': `Safari ${safari}, Chrome ${chrome}, Firefox ${firefox}`,
      'data-form': await formTextsIn(files.map(([language]) => language)),
      ...Object.fromEntries(files.map(([language, name]) => [`data-${language}`, `/${name}`])),
    }
    return [{ tag: 'script', attrs }]
  },
  hotUpdate({ file, modules }) {
    if (!file.endsWith('/texts.ts') && !file.startsWith(`${folder}languages/`)) return undefined
    // The language modules exist only by id and read the tables from disk themselves, so the
    // module graph does not link them to the changed file. They are added by hand.
    const made = [...this.environment.moduleGraph.idToModuleMap].flatMap(([id, module]) =>
      languageOf(id) ? module : [],
    )
    return [...modules, ...made]
  },
})
