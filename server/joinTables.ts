/** One table out of several. A key that comes twice is a mistake that would silently drop the earlier entry, so it throws. */
export function joinTables<Table extends object>(...tables: Table[]): Table {
  const joined = new Map<string, unknown>()
  for (const [key, entry] of tables.flatMap((table) => Object.entries(table))) {
    if (joined.has(key)) throw new Error(`Two tables have an entry "${key}"`)
    joined.set(key, entry)
  }
  return Object.fromEntries(joined) as Table
}

/** The entry for a key that comes from outside, where it may well be "constructor". */
export const entryOf = <Entry>(table: Readonly<Record<string, Entry>>, key: string): Entry | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined
