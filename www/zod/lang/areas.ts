import type { Texts } from './texts.ts'

/** The texts of all areas, for tests and for pages that bring their own table. */
export const areas: readonly Texts[] = Object.values(
  import.meta.glob<Texts>('./texts/*.ts', { eager: true, import: 'default' }),
)
