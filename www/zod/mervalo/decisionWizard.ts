import { reportFailure } from '../global/reportFailure.ts'
import { noProgress } from './decisionWizard/progressFormula.ts'
import type { ProgressAndResult } from './decisionWizard/records.ts'
import { loadProgress, loadTemplate } from './decisionWizard/requests.ts'
import { WizardRun } from './decisionWizard/wizardRun.ts'

async function open(): Promise<void> {
  const [pages, data] = await Promise.all([loadTemplate(), loadProgress()])
  // A second click may have come while the first was loading.
  if (document.getElementById('decisionWizard-dialog')) return
  const { progressAndResult, vinNumber, messages } = data ?? {}
  const stored = typeof progressAndResult === 'string' && progressAndResult
  const state = { ...noProgress(), ...(JSON.parse(stored || '{}') as Partial<ProgressAndResult>) }
  Object.assign(zavInstance.messages, messages)
  new WizardRun(pages, state, vinNumber).start()
}

/** A questionnaire of the server that leads to a decision about the calculation. */
export const decisionWizard = {
  /** Opens it where the user has left it. */
  showWizard: (): Promise<void> => open().catch(reportFailure),
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.decisionWizard': typeof decisionWizard
  }
}
