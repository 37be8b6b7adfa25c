/** Puts finished PDFs together, sheet by sheet as they are. */

/** Only for files that `canBeJoined`: of the others the library would leave out the sheets without a word. */
export async function joinPdfs([first, ...others]: Uint8Array[]): Promise<Uint8Array> {
  // Loaded with the first join, so that the server starts without it.
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  // The library takes over the bytes that it is given, so it gets copies.
  const loading = getDocument({ data: new Uint8Array(first!) })
  try {
    const pdf = await loading.promise
    const files = [{ document: null }, ...others.map((bytes) => ({ document: new Uint8Array(bytes) }))]
    const joined = (await pdf.extractPages(files)) as Uint8Array | null
    if (!joined) throw new Error('The files could not be joined')
    return joined
  } finally {
    await loading.destroy()
  }
}

/** Not with a password, or when it is no PDF. */
export const canBeJoined = (bytes: Uint8Array): Promise<boolean> =>
  joinPdfs([bytes]).then(
    () => true,
    () => false,
  )
