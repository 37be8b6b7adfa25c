/** Writes the service worker, with the list of the files that the build has made. */
import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import { transformWithOxc, type Plugin } from 'vite'

const source = new URL('../www/serviceWorker.ts', import.meta.url)
const fileName = 'serviceWorker.js'
/** Compressed copies, and the fonts and the PDF viewer of the web pages, which need a connection anyway. */
const notKept = /\.(br|gz|woff2)$|^pdf(Viewer|\.worker)/

export async function writeServiceWorker(folder: string): Promise<void> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const names = entries
    .filter((entry) => entry.isFile() && entry.name !== fileName && !notKept.test(entry.name))
    .map((entry) => relative(folder, join(entry.parentPath, entry.name)))
    .toSorted()
  const { code } = await transformWithOxc(await readFile(source, 'utf8'), source.pathname, { sourceType: 'script' })
  const hash = createHash('sha256').update(code)
  for (const name of names) hash.update(name).update(await readFile(join(folder, name)))
  const files = names.map((name) => encodeURI(`/${name.replaceAll(sep, '/')}`))
  const build = { name: hash.digest('hex').slice(0, 16), files }
  await writeFile(join(folder, fileName), `const build = ${JSON.stringify(build)}\n${code}`)
}

export const serviceWorker = (): Plugin => ({
  name: 'service-worker',
  apply: 'build',
  writeBundle: { sequential: true, handler: ({ dir }) => writeServiceWorker(dir!) },
})
