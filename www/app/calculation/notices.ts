export {}

declare module '../shell/events.ts' {
  interface Notices {
    /** Brings the number of damage positions. */
    'fast-track.damage-position-count-update': number
    /** The server may have other damage than it last calculated. */
    'fast-track.damage-change': undefined
    /** Brings a repair whose price depends on equipment, for which the sketch has asked nobody. */
    'fast-track.equipment-unasked': string
  }
}
