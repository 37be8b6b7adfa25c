/** The dialogs that both variants of the page have alike. Each is fetched when it is first wanted. */
import { reportFailure } from '../../../global/reportFailure.ts'
import type { CalculationWithValuation } from '../dialogs/evaluation.ts'
import type { PricedPart } from '../dialogs/partPrices.ts'

/** Runs an operation of a file that is being fetched; the user is told when either fails. */
export const withDialog = <File>(file: Promise<File>, run: (file: File) => unknown): void =>
  void file.then(run).catch(reportFailure)

export const dialogs = {
  onDeterminePartPrice(parts: PricedPart[] | Record<string, PricedPart>): void {
    if (!parts || typeof parts !== 'object') return
    withDialog(import('../dialogs/partPrices.ts'), ({ showPartPrices }) => showPartPrices(Object.values(parts)))
  },

  openEditEvalRelevantData: (): void =>
    withDialog(import('../dialogs/evaluation.ts'), ({ openEvaluation }) => openEvaluation()),
  showEvalResult: (result: CalculationWithValuation): void =>
    withDialog(import('../dialogs/evaluation.ts'), ({ showValuation }) => showValuation(result)),
}
