const kinds: [names: RegExp, generic: string][] = [
  [/Serif|Lora/, 'serif'],
  [/Mono|Inconsolata/, 'monospace'],
  [/Itim|Courgette|Script/, 'cursive'],
]

/** The font, and one of its kind for a device that lacks it. */
export const fontFamilyOf = (name: string): string =>
  `${JSON.stringify(name)}, ${kinds.find(([names]) => names.test(name))?.[1] ?? 'sans-serif'}`
