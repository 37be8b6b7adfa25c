/** Lays a Brotli and a gzip copy beside every built file that is text, so that the server compresses nothing twice. */
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

const encodings = { br: promisify(brotliCompress), gz: promisify(gzip) }
/** Bytes. A smaller file fits into one packet as it is. */
const worthwhile = 1024

export async function compressFolder(folder: string): Promise<void> {
  const names = await readdir(folder, { recursive: true })
  const texts = names.filter((name) => /\.(m?js|css|html|svg|json|txt)$/.test(name))
  await Promise.all(texts.map((name) => compressFile(join(folder, name))))
}

async function compressFile(path: string): Promise<void> {
  const content = await readFile(path)
  if (content.length < worthwhile) return
  for (const [ending, compress] of Object.entries(encodings))
    await writeFile(`${path}.${ending}`, await compress(content))
}

export const compressFiles = (): Plugin => ({
  name: 'compress-files',
  // Android's tools take "a.js" and "a.js.gz" for the same file, and a shell needs no copies.
  apply: (_config, { command, mode }) => command === 'build' && mode !== 'shell',
  writeBundle: { sequential: true, order: 'post', handler: ({ dir }) => compressFolder(dir!) },
})
