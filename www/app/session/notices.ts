/**
 * Adds `apiDomainChanged`, a notice without data, to the shell's `Notices`.
 */
export {}

declare module '../shell/events.ts' {
  interface Notices {
    apiDomainChanged: undefined
  }
}
