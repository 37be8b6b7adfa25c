/** What the layouts are put together from. */
import type { BlockLayout } from '../records.ts'

export const title = '={l_blockTitle}='
export const subTitle = '=={l_subBlockTitle}=='

/** A block with a title of its own, which keeps its distance from the next. */
export const chapter = (children: string[], layout: BlockLayout = {}): BlockLayout => ({
  style: 'calcResultBlock',
  children: [title, ...children],
  ...layout,
})

/** A table under its subtitle, where it has one. */
export const section = (layout: BlockLayout): BlockLayout => ({ children: [subTitle, '||'], ...layout })

/** Sub-blocks that all have the same layout. */
export const alike = (names: string[], layout: string): string[] => names.map((name) => `[${name}:${layout}]`)
