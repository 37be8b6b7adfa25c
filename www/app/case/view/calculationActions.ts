/*
 * Carries out what the user does with the calculations of a case: choosing, creating, copying,
 * deleting and opening them. Requests go to the server first, and their answers are then written
 * into the shared `view`, so the page follows without being fetched again. Creating the first
 * calculation, or deleting one while another is selected, ends in `setSelectedCalculation`, which
 * also brings the amounts and doubts up to date. Opening without a given calculation creates one
 * first.
 */
import type { Doubt } from '../../calculation/doubts.ts'
import { readPath } from '../../entities/paths.ts'
import { calculatedAmounts, twinFields } from '../../results/resultsFormula.ts'
import type { Services } from '../../services.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { askForDeletion, askForNewCalculation } from '../askForCalculation.ts'
import type { Calculation, CalculationAnswer } from '../calculationsService.ts'
import { takeKind, type KindNeeds } from '../otherKind.ts'
import { stillHere } from '../stillHere.ts'
import type { CaseView } from './caseView.ts'

/**
 * Not all of these members are used by the code below; `needs` is also handed on whole to the
 * helpers that ask for a new calculation, a deletion or the kind.
 */
export type CalculationNeeds = KindNeeds &
  Pick<Services, 'caseErrorHandler' | 'errorKeys'> & {
    caseService: Pick<
      Services['caseService'],
      'getCanIEditTheCase' | 'getSelectedCaseCalculationId' | 'patch' | 'sortCalculations'
    >
    caseCalculationsService: Pick<
      Services['caseCalculationsService'],
      'getCaseCalculations' | 'createCaseCalculation' | 'copyCalculation' | 'deleteCalculation' | 'fullNameOf'
    >
    i18nService: Pick<Services['i18nService'], 'translate'>
    messageService: Pick<Services['messageService'], 'confirm' | 'confirmDelete' | 'error'>
    navigation: Pick<Services['navigation'], 'caseId' | 'current' | 'go'>
    outdatedAmounts: Pick<Services['outdatedAmounts'], 'addToCopies' | 'delete' | 'deleteRates'>
    state: Pick<Services['state'], 'loading'>
    storage: Pick<Services['storage'], 'getStorage'>
    zavZidadInstance: Pick<Services['zavZidadInstance'], 'findUnsentContracts' | 'getStored'>
  }

export interface CalculationActions {
  /** Shows the amounts of the calculation itself, when the case takes its values from there. */
  copyCalcValuesFromZAV(): void
  /**
   * A failed request is told to the user and not thrown, so the promise resolves in that case,
   * too.
   */
  setSelectedCalculation(calculationId: string): Promise<void>
  createCalculation(): Promise<Calculation | undefined>
  copyCalculation(calculationId: string): Promise<void>
  deleteCalculation(calculationId: string): Promise<void>
  /** Opens the calculation; a new one when none is given. */
  editCaseCalculation(calculation?: Calculation): Promise<void>
}

export function calculationActions(needs: CalculationNeeds, caseId: string, view: CaseView): CalculationActions {
  const { caseCalculationsService, caseService, messageService, navigation, outdatedAmounts } = needs

  // Shared by creating and copying. The list is replaced by a newly sorted one only if something
  // was added; a list that is still undefined counts as empty.
  async function add(request: () => Promise<CalculationAnswer>) {
    const known = view.caseCalculations
    const made = await askForNewCalculation(needs, 'Copy', { caseId, known }, request)
    if (made.added.length > 0) view.caseCalculations = caseService.sortCalculations([...(known ?? []), ...made.added])
    return made
  }

  /** Nothing is left that the shown amounts could come from. */
  function clearResult(): void {
    const shown = view.case?.result?.calculation
    // With 'ZAV' as source the plain fields were filled from the calculation, so they go together
    // with their `_zav` twins. With any other source the plain amounts are the case's own and
    // stay.
    const ends = view.case?.calculation_values_source === 'ZAV' ? ['', '_zav'] : ['_zav']
    for (const field of shown ? twinFields : []) for (const end of ends) delete shown![field + end]
    if (view.case) view.case.calculations.selected = null
  }

  // The methods call each other through this constant rather than `this`, so they keep working
  // when taken out of the object.
  const actions: CalculationActions = {
    copyCalcValuesFromZAV() {
      const shown = view.case?.result?.calculation
      if (!shown || view.case?.calculation_values_source !== 'ZAV') return
      Object.assign(shown, calculatedAmounts(shown))
    },

    async setSelectedCalculation(calculationId) {
      const area = 'case.overview.participants.error.Select'
      const refuse = (error?: unknown) => messageService.error(`${area}.Title`, `${area}.Text`, error)
      try {
        const operation = { op: 'replace', path: 'calculations/selected', value: calculationId } as const
        const { responseStatus, casedata } = await caseService.patch(caseId, [operation])
        // An answer other than 200 doesn't throw, so it is refused here. The view is changed only
        // below this line, and a refused choice leaves the old selection in place.
        if (responseStatus !== 200 || !view.case) return refuse()
        view.case.calculations.selected = calculationId
        const { calculation } = (casedata?.result ?? {}) as NonNullable<typeof view.case.result>
        // Only the calculation part is replaced; other results of the case are kept. If the answer
        // brings none, the shown amounts stay.
        if (calculation) view.case.result = { ...view.case.result, calculation }
        // An empty list from the server clears the doubts, whereas a missing one keeps those
        // already known.
        view.case.doubts = readPath<Doubt[]>(casedata, 'doubts') ?? view.case.doubts
        // Has to come after the new calculation is in the view, as it works on the amounts found
        // there.
        actions.copyCalcValuesFromZAV()
        await takeKind(needs, view.case, casedata)
      } catch (error) {
        // Codes listed in `errorKeys` go to the general case handler; everything else gets the
        // message about the failed selection.
        const code = error instanceof FailedRequest ? error.data?.resultCode : undefined
        if (code && needs.errorKeys.includes(code)) needs.caseErrorHandler(error)
        else await refuse(error)
      }
    },

    async createCalculation() {
      // Has to be read before `add`, which puts the new calculation into the list: with none
      // before, the length would already be 1 afterwards. Later calculations leave the selection
      // as it is.
      const isFirst = !view.caseCalculations?.length
      const { created } = await add(() => caseCalculationsService.createCaseCalculation(caseId))
      if (created && isFirst) await actions.setSelectedCalculation(created.id)
      return created
    },

    async copyCalculation(calculationId) {
      const original = view.caseCalculations?.find(({ id }) => id === calculationId)
      const { added } = await add(() => caseCalculationsService.copyCalculation(caseId, calculationId))
      // A copy has the same amounts as its original, so what is noted about outdated ones is
      // passed on to everything added.
      if (original) outdatedAmounts.addToCopies(original, added)
    },

    async deleteCalculation(calculationId) {
      const calculation = view.caseCalculations?.find(({ id }) => id === calculationId)
      if (!calculation) return
      const name = caseCalculationsService.fullNameOf(calculation)
      const answer = await messageService.confirmDelete({
        title: 'case.overview.prompt.deleteCalculation.Title',
        text: needs.i18nService.translate('case.overview.prompt.deleteCalculation.Text', { name }),
        events: { ok: 'confirm-delete-calculation:ok', cancel: 'confirm-delete-calculation:cancel' },
        returnData: { caseId, calculationId },
        continueButton: true,
        continueButtonTranslationKey: 'common.Delete',
      })
      if (answer !== 'USER_OK') return
      const left = await askForDeletion(needs, caseId, calculation)
      if (!left) return
      // The list is read again after the question and the request, so that calculations added
      // meanwhile are not lost.
      const others = (view.caseCalculations ?? []).filter(({ id }) => id !== calculationId)
      view.caseCalculations = others
      // The server's answer names the calculation selected after the deletion. If B of A, B and C
      // is deleted and C is named, C is selected here and its amounts are shown. The result is
      // cleared only when no calculation remains.
      const next = others.find(({ id }) => id === left.calculations_selected)
      if (next) await actions.setSelectedCalculation(next.id)
      else if (others.length === 0) clearResult()
    },

    async editCaseCalculation(calculation) {
      // Taken before the waiting starts: creating may last, and a user who has gone elsewhere
      // meanwhile is not pulled into the editor. The new calculation stays in the case all the
      // same.
      const isHere = stillHere(navigation)
      const opened = calculation ?? (await actions.createCalculation())
      if (opened && isHere()) await navigation.go('inner.case-edit-calculation', { caseId, calculationId: opened.id })
    },
  }
  return actions
}
