import type { WidgetSettings } from '../session/userWidgetService.ts'

/** One of the texts that are searched for together. */
export interface SearchTag {
  text: string
  /** The only column in which the text is looked for. */
  column?: string
  key?: string
  /** Line of the suggestion list, and how many cases the suggestion finds. */
  display?: string
  count?: number
}

export const searchText = (tags: readonly SearchTag[] = []): string =>
  tags.map(({ text, column }) => (column ? `${column}:${text}` : text)).join(',')

export const filterText = (filters: WidgetSettings['filters'] = {}): string =>
  Object.values(filters)
    .map((value) => value ?? '')
    .join(',')
