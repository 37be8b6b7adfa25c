const kinds: [names: RegExp, generic: string][] = [
  [/Serif|Lora/, 'serif'],
  [/Mono|Inconsolata/, 'monospace'],
  [/Itim|Courgette|Script/, 'cursive'],
]

/** The font, and one of its kind for a device that lacks it. */
export const fontFamilyOf = (name: string): string =>
  `${JSON.stringify(name)}, ${kinds.find(([names]) => names.test(name))?.[1] ?? 'sans-serif'}`

const faces = new Map<string, FontFace[]>()

/** Makes the fonts known to the page, which fetches none of them before it shows it. */
export async function offerFonts(names: readonly string[]): Promise<void> {
  const { filesOf } = await import('./fontFiles.ts')
  for (const name of names) {
    const known = faces.get(name)
    // A face that has failed never tries again.
    if (known?.every(({ status }) => status !== 'error')) continue
    for (const face of known ?? []) document.fonts.delete(face)
    const fresh = filesOf(name).map((address) => new FontFace(name, `url(${JSON.stringify(address)})`))
    for (const face of fresh) document.fonts.add(face)
    faces.set(name, fresh)
  }
}

export const isFontLoaded = (name: string): boolean =>
  faces.get(name)?.every(({ status }) => status === 'loaded') ?? false

/** With all its letters. Never rejects: a text in another font is better than none. */
export async function loadFont(name: string): Promise<void> {
  try {
    await offerFonts([name])
    await Promise.all(faces.get(name)!.map((face) => face.load()))
  } catch (error) {
    console.warn(error)
  }
}
