/** Where the pages' own files lie, each ending with "/"; the host of the page sets it. */
export interface StaticRoots {
  css: string
  js: string
  img?: string
}

declare global {
  var remoteStaticServer: StaticRoots | undefined
}

/** The address of a script, page fragment or picture. */
export const fileAddress = (path: string): string => (globalThis.remoteStaticServer?.js ?? '/zod/') + path
