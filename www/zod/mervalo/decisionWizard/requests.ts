/*
 * Holds the wizard's calls to the server: the template is a static JSON file, while the user's
 * record is read, reset and saved through actions of one component. Saving goes through the
 * address for file uploads, with the record as a JSON blob.
 */
import { postAction } from '../../global/postAction.ts'
import { encodeForm, send, withQuery } from '../../global/requests.ts'
import type { ProgressAndResult, WizardData, WizardPage } from './records.ts'

const componentName = 'vehicleRepair.decisionWizard'
/** The record holds all pictures and attachments. */
const saveTimeout = 300_000

export const loadTemplate = (): Promise<WizardPage[]> =>
  send<WizardPage[]>({ url: `${zavInstance.serverBasePath}mervalo/json/decisionWizardData.json`, dataType: 'json' })

export const loadProgress = (): Promise<WizardData | null> => postAction({ componentName, action: 'getData' })

export const resetProgress = (): Promise<unknown> => postAction({ componentName, action: 'reset' })

export function saveProgress(state: ProgressAndResult): Promise<unknown> {
  const files = new FormData()
  files.append('progressAndResult', new Blob([JSON.stringify(state)], { type: 'application/json' }))
  const query = encodeForm({ cid: zavInstance.cid, mode: 'submit', componentName, action: 'save' })
  const url = withQuery(`${zavInstance.serverBasePath}dispatcher--/fileUpload`, query)
  // The first argument is empty because the component and the action are already in the address.
  // The time limit of five minutes starts to run here.
  return postAction({}, { url, files, signal: AbortSignal.timeout(saveTimeout) })
}
