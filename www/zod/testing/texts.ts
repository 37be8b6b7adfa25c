import type { Texts } from '../lang/texts.ts'

/** The texts of all areas, for tests that bring their own table. */
export const areas: readonly Texts[] = Object.values(
  import.meta.glob<Texts>('../lang/texts/*.ts', { eager: true, import: 'default' }),
)
