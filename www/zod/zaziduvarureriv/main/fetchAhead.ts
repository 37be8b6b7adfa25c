import { bundleOf } from '../../bundles.ts'
import { fetchFiles } from '../../modules.ts'

/** The connection may be gone by the time that somebody opens the search or the result. */
export function fetchAhead(): void {
  // A browser doesn't ask again for a script that it once failed to get.
  if (!navigator.onLine) return
  fetchFiles((path) => bundleOf(path)?.offline === true).catch((error: unknown) =>
    console.warn('Not everything will work without a connection', error),
  )
}
