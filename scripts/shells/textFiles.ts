import { existsSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'

/** Fails where the projects' makers have changed what we look for: half a project would be built without a word. */
export function insertBefore(text: string, place: string | RegExp, added: string): string {
  const at = typeof place === 'string' ? text.lastIndexOf(place) : text.search(place)
  if (at < 0) throw new Error(`The project has changed its form: ${String(place)} is missing`)
  return text.slice(0, at) + added + text.slice(at)
}

export async function rewrite(path: string, change: (text: string) => string): Promise<void> {
  await writeFile(path, change(await readFile(path, 'utf8')))
}

/** Leaves a file as it is that somebody may have changed. */
export async function writeNew(path: string, text: string): Promise<void> {
  if (!existsSync(path)) await writeFile(path, text)
}

export const escaped = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
