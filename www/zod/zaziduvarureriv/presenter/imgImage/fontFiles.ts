/** Addresses only: a file is fetched when its font is used. Imported, so that the build lists the licences. */
const addresses = import.meta.glob<string>(
  [
    '../../../../../node_modules/@fontsource/*/files/*-latin{,-ext}-400-normal.woff2',
    // This family has no regular weight.
    '../../../../../node_modules/@fontsource/open-sans-condensed/files/*-latin{,-ext}-300-normal.woff2',
  ],
  { query: '?url', import: 'default', eager: true, exhaustive: true },
)

/** One for the basic Latin letters, and one for the further ones. */
export function filesOf(family: string): string[] {
  const folder = `/${family.toLowerCase().replaceAll(' ', '-')}/files/`
  return Object.entries(addresses).flatMap(([path, address]) => (path.includes(folder) ? [address] : []))
}
