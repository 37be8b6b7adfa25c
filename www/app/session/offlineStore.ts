/** The cases that a user keeps on the device, as far as signing in and out is concerned. */
export interface OfflineStore {
  /** Opens the store of this user. */
  initialize(userId: string): Promise<unknown>
  /** Fetches what pages need without a connection whichever case is open. */
  upsertGeneralData(): Promise<unknown>
  /** Closes the store, so that the next user gets his own. */
  reset(): void
}
