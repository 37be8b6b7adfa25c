/** Serves and builds the files below "zod/" that are made from tables: the scripts of the languages and the pictures. */
import { readdir, readFile, stat } from 'node:fs/promises'
import { basename } from 'node:path'
import type { ServerResponse } from 'node:http'
import type { Plugin } from 'vite'
import { imageFiles } from '../www/zod/icons/imageFiles.ts'
import type { Texts, Translations } from '../www/shared/translations.ts'
import { languageScripts, type LanguageFiles } from '../www/zod/lang/tables.ts'

const folder = new URL('../www/zod/lang/texts/', import.meta.url)

/** Read anew after every change, so that a running development server shows new texts. */
async function readTexts(): Promise<Texts[]> {
  // Sorted, so that the texts reach `languageScripts` in the same order whatever order the folder
  // is listed in.
  const names = (await readdir(folder)).filter((name) => name.endsWith('.ts')).toSorted()
  return Promise.all(
    names.map(async (name) => {
      const file = new URL(name, folder)
      const { mtimeMs } = await stat(file)
      // Node keeps an imported module under its full address. The time of the last change in the
      // query makes an edited file a new module, while an untouched one comes from the cache.
      const module = (await import(`${file.href}?changed=${mtimeMs}`)) as { default: Texts }
      return module.default
    }),
  )
}

const languageFolder = new URL('../www/zod/lang/languages/', import.meta.url)

async function readLanguages(): Promise<LanguageFiles> {
  const files = (await readdir(languageFolder)).map(async (name) => {
    const content = await readFile(new URL(name, languageFolder), 'utf8')
    // The file's name without its ending becomes the key: `de.json` is found under `de`.
    return [basename(name, '.json'), JSON.parse(content) as Translations] as const
  })
  return Object.fromEntries(await Promise.all(files))
}

async function makeFiles(): Promise<Map<string, string>> {
  const below = (path: string, files: Record<string, string>) =>
    Object.entries(files).map(([name, content]) => [path + name, content] as const)
  return new Map([
    ...below('zod/lang/', languageScripts(await readTexts(), await readLanguages())),
    ...below('zod/zaziduvarureriv/img/', imageFiles()),
  ])
}

async function answer(path: string, response: ServerResponse, next: (error?: unknown) => void): Promise<void> {
  try {
    const content = (await makeFiles()).get(path)
    // A path can fit the pattern of the server and still name nothing that is made; the next
    // handler then gets the request.
    if (content === undefined) return next()
    response.setHeader('Content-Type', path.endsWith('.svg') ? 'image/svg+xml' : 'text/javascript')
    response.end(content)
  } catch (error) {
    // The caller doesn't wait for this promise, so a broken table has to be reported here.
    next(error)
  }
}

export const pageFiles = (): Plugin => ({
  name: 'page-files',
  configureServer(server) {
    server.middlewares.use((request, response, next) => {
      // `/zod/lang/de.js?v=1` becomes `zod/lang/de.js`, the form of the keys in `makeFiles`.
      const path = request.url?.split('?')[0]?.slice(1) ?? ''
      // Tested first, since `answer` makes all the files anew for each request that it gets.
      if (/^zod\/(lang|zaziduvarureriv\/img)\/.*\.(js|svg)$/.test(path)) void answer(path, response, next)
      else next()
    })
  },
  async generateBundle() {
    for (const [fileName, source] of await makeFiles()) this.emitFile({ type: 'asset', fileName, source })
  },
})
