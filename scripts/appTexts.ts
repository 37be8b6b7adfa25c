/** Makes one module for each language out of the app's tables, so that a device loads only the texts that it shows. */
import { globSync } from 'node:fs'
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Plugin } from 'vite'
import type { Texts } from '../www/app/shell/texts.ts'

const folder = fileURLToPath(new URL('../www/app/', import.meta.url))

/** The place of each module's language in a table. */
const columns = new Map([
  ['virtual:texts/en', 0],
  ['virtual:texts/de', 1],
])

/** The entries of every "texts.ts" of the app. Read anew after every change, for a running development server. */
async function readAppTexts(): Promise<[key: string, texts: Texts[string]][]> {
  const names = globSync('**/texts.ts', { cwd: folder }).toSorted()
  const tables = names.map(async (name) => {
    const file = join(folder, name)
    const { mtimeMs } = await stat(file)
    const module = (await import(`${pathToFileURL(file).href}?changed=${mtimeMs}`)) as { default: Texts }
    return Object.entries(module.default)
  })
  return (await Promise.all(tables)).flat()
}

export const appTexts = (): Plugin => ({
  name: 'app-texts',
  resolveId: (id) => (columns.has(id) ? `\0${id}` : undefined),
  async load(id) {
    const column = columns.get(id.slice(1))
    if (column === undefined) return undefined
    const table = Object.fromEntries((await readAppTexts()).map(([key, texts]) => [key, texts[column]]))
    return `export default ${JSON.stringify(table)}`
  },
  transformIndexHtml(_html, { path, bundle }) {
    if (path !== '/index.html' || !bundle) return undefined
    const addresses = Object.values(bundle).flatMap((file) => {
      const id = file.type === 'chunk' ? (file.facadeModuleId?.slice(1) ?? '') : ''
      return columns.has(id) ? [[`data-${id.slice(-2)}`, `/${file.fileName}`] as const] : []
    })
    return [{ tag: 'script', attrs: { async: true, src: '/textsAhead.js', ...Object.fromEntries(addresses) } }]
  },
  hotUpdate({ file, modules }) {
    if (!file.endsWith('/texts.ts')) return undefined
    const made = [...columns.keys()].flatMap((id) => this.environment.moduleGraph.getModuleById(`\0${id}`) ?? [])
    return [...modules, ...made]
  },
})
