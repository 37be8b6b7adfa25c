/** Texts of a record, of which any can be missing. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''

export const joined = (parts: unknown[], separator = ' '): string => parts.map(textOf).filter(Boolean).join(separator)
