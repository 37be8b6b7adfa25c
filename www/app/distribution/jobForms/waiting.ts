import type { Services } from '../../services.ts'
import { waitFor } from '../../shell/waitFor.ts'

/** Runs what the user has started under the loading overlay, and tells him if it fails. */
export const runForUser = (
  { state, reportFailure }: Pick<Services, 'state' | 'reportFailure'>,
  work: () => Promise<unknown>,
): Promise<unknown> => waitFor(state, work).catch(reportFailure)
