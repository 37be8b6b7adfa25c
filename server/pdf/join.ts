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
const canBeJoined = (bytes: Uint8Array): Promise<boolean> =>
  joinPdfs([bytes]).then(
    () => true,
    () => false,
  )

/** The values of the fields of its form by their names, and whether it is signed. */
async function formOf(bytes: Uint8Array): Promise<{ values: Map<string, string>; isSigned: boolean }> {
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const loading = getDocument({ data: new Uint8Array(bytes) })
  try {
    const pdf = await loading.promise
    const fields = [...((await pdf.getFieldObjects()) ?? [])]
    const signatures = (await pdf.getSignatures()) ?? []
    return {
      values: new Map(fields.map(([name, widgets]) => [name, JSON.stringify(widgets.map(valueOf))])),
      isSigned: signatures.length > 0,
    }
  } finally {
    await loading.destroy()
  }
}
const valueOf = (widget: { value?: unknown }): unknown => widget.value ?? null

/**
 * Tells one file after the other whether it stays what it is when it is joined with those before it. A signature would break. Programs
 * show fields of one name as one, so the second copy of a form would have the entries of the first.
 */
export function joinChecker(): (bytes: Uint8Array) => Promise<boolean> {
  const taken = new Map<string, string>()
  return async (bytes) => {
    if (!(await canBeJoined(bytes))) return false
    const { values, isSigned } = await formOf(bytes)
    if (isSigned || [...values].some(([name, value]) => (taken.get(name) ?? value) !== value)) return false
    for (const [name, value] of values) taken.set(name, value)
    return true
  }
}
