/** Where the pages' own files lie, each ending with "/"; the host of the page sets it. */
export interface StaticRoots {
  css: string
  js: string
  img?: string
  /** Version stamp of the files. */
  touchTime?: string | number
}

declare global {
  var remoteStaticServer: StaticRoots | undefined
}

/** The address of a script, page fragment or picture. */
export const fileAddress = (path: string): string => (globalThis.remoteStaticServer?.js ?? '/zod/') + path
