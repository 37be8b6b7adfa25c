/** Ships the notices of what is copied into the sources; those of the bundled packages are listed by the build itself. */
import { readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

const iconNotice = new URL('../node_modules/@tabler/icons/LICENSE', import.meta.url)

const pdfLibrary = new URL('../node_modules/pdfjs-dist/', import.meta.url)
/** Of the files that `pdfFiles.ts` copies. */
const pdfNotices = [
  ...['JBIG2', 'PDFJS_JBIG2', 'OPENJPEG', 'PDFJS_OPENJPEG', 'QCMS', 'PDFJS_QCMS'].map((name) => `wasm/LICENSE_${name}`),
  'cmaps/LICENSE',
]

export const licences = (): Plugin => ({
  name: 'licences',
  config: () => ({ build: { license: { fileName: 'licences/packages.md' } } }),
  async generateBundle() {
    const source = `The icons of the part selection and the web pages are from Tabler Icons.\n\n${await readFile(iconNotice, 'utf8')}`
    this.emitFile({ type: 'asset', fileName: 'licences/icons.txt', source })
    const notices = await Promise.all(
      pdfNotices.map(async (name) => `${name}\n\n${await readFile(new URL(name, pdfLibrary), 'utf8')}`),
    )
    this.emitFile({ type: 'asset', fileName: 'licences/pdfViewer.txt', source: notices.join('\n\n') })
  },
})
