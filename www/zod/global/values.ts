/** Zero, false and the empty text count as set. */
export const isSet = <T>(value: T): value is NonNullable<T> => value !== null && value !== undefined

export const isAbsent = (value: unknown): value is null | undefined => value === null || value === undefined
