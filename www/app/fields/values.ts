export const isBlank = (value: unknown): boolean => value === undefined || value === null || value === ''

/** A member of a list's entry, whose name the page has chosen, as text. */
export const memberText = (entry: object, name: string): string =>
  String((entry as Record<string, unknown>)[name] ?? '')
