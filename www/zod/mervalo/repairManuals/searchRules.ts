import type { ManualFilter, ManualNode, ManualSearch } from './records.ts'

/** The server writes blanks as underscores, but for its two markers. */
const readable = (text: string): string => text.replaceAll(/_+/g, ' ').replaceAll(/(NOT|FILE) INCLUDED/g, '$1_INCLUDED')

/** The top nodes. Identifiers stay as they are, since they go back to the server. */
export function readTree(fileTree: string | null | undefined): ManualNode[] {
  const root = JSON.parse(fileTree || 'null', (name, value: unknown) =>
    name === 'text' && typeof value === 'string' ? readable(value) : value,
  ) as ManualNode | null
  return root?.children ?? []
}

/** The input, and the first of the server's terms that holds it: that one names what means the same. */
export function termFor(input: string, terms: readonly string[] | null | undefined): string {
  const synonyms = terms?.find((term) => term.toUpperCase().includes(input.toUpperCase()))
  return synonyms ? `${synonyms}#${input.trim()}` : input
}

export function matchesTerm(text: string, term: string): boolean {
  const words = term.toLowerCase().trim().split('#')
  return words.some((word) => text.toLowerCase().includes(word))
}

export function firstFilter({ constructionGroupId, dvns }: ManualSearch, selectedGroup: number | null): ManualFilter {
  if (selectedGroup === null) return 'allVin'
  if (dvns) return 'dvns'
  return typeof constructionGroupId === 'number' ? 'constructionGroup' : 'allVin'
}
