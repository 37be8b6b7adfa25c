/*
 * Keeps one wizard run for each contract under the contract's id, and gives it to the page as JSON
 * together with the VIN and the texts.
 */
import { writtenIn } from '../../language.ts'
import type { WizardData } from '../../../www/zod/mervalo/decisionWizard/records.ts'
import { contractOf, writableContractOf, type Component } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { readRun, wizardRunsIn } from '../../print/wizardRuns.ts'
import { wizardMessages } from '../../samples/wizardTexts.ts'
import { filesIn } from './imagesRemoteHelper/uploads.ts'

export const decisionWizard: Component = {
  getData(call): WizardData {
    const { id, vin } = contractOf(call)
    const run = wizardRunsIn(call.store).get(id)
    return {
      progressAndResult: run ? JSON.stringify(run) : null,
      vinNumber: vin,
      messages: wizardMessages(writtenIn(call.language)),
    }
  },

  async save(call) {
    const [part] = await filesIn(call)
    // An upload without a file and one that `readRun` doesn't accept end in the same refusal.
    const run = part && readRun(await part.text())
    if (!run) throw refusal('unreadable', call.language)
    // `writableContractOf` is evaluated before `set`, so a read-only contract keeps what it had.
    wizardRunsIn(call.store).set(writableContractOf(call).id, run)
  },

  reset: (call) => void wizardRunsIn(call.store).delete(writableContractOf(call).id),
}
