export {}

declare module '../shell/events.ts' {
  interface Notices {
    /** Brings the number of damage positions. */
    'fast-track.damage-position-count-update': number
    /** The server may have other damage than it last calculated. */
    'fast-track.damage-change': undefined
  }
}
