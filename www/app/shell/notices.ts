export {}

declare module './events.ts' {
  interface Notices {
    /** The server's events come again; those of the time before are lost. */
    'socket:connect': undefined
  }
}
