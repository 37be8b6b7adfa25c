/** Keys row by row, separated by blanks; a name in curly brackets is a key that does something instead of typing. */
export interface Keysets {
  normal: string[]
  shift?: string[]
  /** Reached by AltGr. */
  alt?: string[]
}

export interface KeyboardLayout extends Keysets {
  /** The language whose pages get it. */
  lang: string
}
