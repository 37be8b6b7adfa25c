/**
 * The modules that are still to come, with what their callers expect of them. Who builds one declares it in its own file, deletes
 * both of its entries here, and with them its `isAvailable` guards. With the last one go this file, `isAvailable` and
 * `loadIfAvailable`.
 */

declare module './modules.ts' {
  interface Modules {
    'zod.dialog.guaranteeGoodwillSystem': { openGoodwillDialog(...args: unknown[]): void }
  }
}

/** The compiler objects as soon as one of these files exists, so that no module hides behind its description above. */
export type MissingFiles = [
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/guaranteeGoodwillSystem.ts'),
]
