import type { AppState } from './appState.ts'

/** Makes the user wait for the work, and says for what. */
export async function waitFor<Result>(
  state: Pick<AppState, 'loading'> & Partial<Pick<AppState, 'loadingText'>>,
  work: () => Promise<Result>,
  text?: string,
): Promise<Result> {
  Object.assign(state, { loading: true, loadingText: text })
  try {
    return await work()
  } finally {
    Object.assign(state, { loading: false, loadingText: undefined })
  }
}
