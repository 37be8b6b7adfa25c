import type { Services } from '../services.ts'

/** What is chosen or written in a dialog goes to the page that has opened it, which may still send it to the server. */
export async function dialogsClosed({ dialogs, state }: Pick<Services, 'dialogs' | 'state'>): Promise<void> {
  while (dialogs.openCount > 0 || state.loading) await new Promise((resolve) => setTimeout(resolve, 500))
}
