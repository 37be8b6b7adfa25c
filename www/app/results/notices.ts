export {}

declare module '../shell/events.ts' {
  interface Notices {
    /** Brings the name of the one that was saved. */
    printConfigurationsUpdated: string | undefined
    'car-rental-dialog:cancel': unknown
  }
}
