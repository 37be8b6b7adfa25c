/** Serves and builds what the PDF viewer fetches for some files only: decoders of scans, and tables of Asian characters. */
import { readdir, readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

const library = new URL('../node_modules/pdfjs-dist/', import.meta.url)
const folder = 'pdfViewer/'
/**
 * Decides for the server and the build alike. The name of a table can have neither a slash nor a
 * further dot.
 */
const wanted = /^(wasm\/(jbig2|openjpeg|qcms_bg)\.wasm|cmaps\/[\w-]+\.bcmap)$/

const namesIn = async (part: string): Promise<string[]> =>
  (await readdir(new URL(part, library))).map((name) => part + name).filter((name) => wanted.test(name))

export const pdfFiles = (): Plugin => ({
  name: 'pdf-files',
  configureServer(server) {
    server.middlewares.use((request, response, next) => {
      // Cuts 11 characters, the slash and `pdfViewer/`: `/pdfViewer/cmaps/H.bcmap` leaves
      // `cmaps/H.bcmap`. It cuts them from any address, so the next line must still test the
      // beginning.
      const name = request.url?.split('?')[0]?.slice(1 + folder.length) ?? ''
      if (!request.url?.startsWith(`/${folder}`) || !wanted.test(name)) return next()
      // A failed read goes to `next` as its error.
      readFile(new URL(name, library)).then((content) => response.end(content), next)
    })
  },
  async generateBundle() {
    for (const name of [...(await namesIn('wasm/')), ...(await namesIn('cmaps/'))])
      this.emitFile({ type: 'asset', fileName: folder + name, source: await readFile(new URL(name, library)) })
  },
})
