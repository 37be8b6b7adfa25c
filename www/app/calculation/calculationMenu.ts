import { checkmarkOutline } from 'ionicons/icons'
import type { SheetButton } from '../components/luvanActionSheet.ts'
import { askForDeletion, askForNewCalculation, type AskNeeds } from '../case/askForCalculation.ts'
import type { Calculation, CalculationAnswer } from '../case/calculationsService.ts'
import { takeKind } from '../case/otherKind.ts'
import { stillHere } from '../case/stillHere.ts'
import { refusalIn } from '../shell/serverRequests.ts'
import { isOk } from '../shell/types.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { Calculating } from './calculating.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'

const area = 'case.overview.calculations'

export interface CalculationMenu {
  /** Opens the menu: the calculations of the case, and what can be done with them. */
  showCalculationActionSheet(): void
  /** Makes the calculation the one that counts for the case, and opens it. */
  selectCalculation(calculation: Calculation): Promise<void>
  /** Opens the page of a calculation; that of the case when there is none. */
  toSelectedCalculationPage(calculationId: string | null | undefined): Promise<void>
  createCalculation(): Promise<void>
  /** Copies the calculation that the page shows, and gives the copy. */
  copyCalculation(): Promise<Calculation | undefined>
  /** A copy that was to keep the sketch lacks the damage that was marked in the part selection since. */
  offerCopy(calculation: Calculation, kept?: 'sketch'): Promise<void>
  renameCalculation(): Promise<void>
  deleteCalculation(): Promise<void>
}

/** For a case without any calculation. The first one counts for the case by itself. */
export async function createFirstCalculation(
  needs: AskNeeds & Pick<CalculationNeeds, 'caseCalculationsService' | 'navigation'>,
  caseId: string,
): Promise<void> {
  const isHere = stillHere(needs.navigation)
  const { created } = await askForNewCalculation(needs, 'Create', { caseId, known: [] }, () =>
    needs.caseCalculationsService.createCaseCalculation(caseId),
  )
  if (created && isHere())
    await needs.navigation.go('inner.case-edit-calculation', { caseId, calculationId: created.id })
}

export function calculationMenu(
  needs: CalculationNeeds,
  page: CalculationPage,
  { initCaseCalculations }: Calculating,
): CalculationMenu {
  const { caseCalculationsService, caseErrorHandler, caseService, luvanActionSheet, messageService, state } = needs
  const { outdatedAmounts } = needs
  const { translate } = needs.i18nService
  const { caseId, calculationId } = page
  const canEdit = (): boolean => caseService.getCanIEditTheCase()
  /** Only the server makes and deletes calculations, and only the selected one has its drawings on the device. */
  const isStored = (): boolean => needs.caseAnywhere.toOffline(caseId)

  const { navigation } = needs
  const isHere = stillHere(navigation)
  const leadOn = async (id: string | null | undefined): Promise<void> => {
    if (isHere()) await actions.toSelectedCalculationPage(id)
  }

  const setCalculations = (list: Calculation[]): void => {
    page.caseCalculations = caseService.sortCalculations(list)
  }

  async function select(id: string) {
    const operation = { op: 'replace', path: 'calculations/selected', value: id } as const
    const answer = await waitFor(state, () => caseService.patch(caseId, [operation]))
    if (answer.responseStatus !== 200) throw refusalIn(answer)
    return answer.casedata
  }

  async function add(what: 'Create' | 'Copy', request: () => Promise<CalculationAnswer>) {
    const known = page.caseCalculations
    const made = await askForNewCalculation(needs, what, { caseId, known }, request)
    if (made.added.length > 0) setCalculations([...(known ?? []), ...made.added])
    return made
  }

  async function showSuccessAndRerouteDialog(message: string, calculation: Calculation): Promise<void> {
    const texts = { title: `${area}.msg.${message}.title`, text: `${area}.msg.${message}.text` }
    if ((await messageService.successAndRerouteDialog(texts)) === 'YES') await actions.selectCalculation(calculation)
  }

  const actions: CalculationMenu = {
    showCalculationActionSheet() {
      const calculations = page.caseCalculations ?? []
      const choices = calculations.map((calculation, index): SheetButton => {
        const isLast = index === calculations.length - 1
        return {
          text: caseCalculationsService.fullNameOf(calculation),
          icon: calculation.id === calculationId ? checkmarkOutline : undefined,
          className: isLast ? 'qv-separator' : undefined,
          callback: () => actions.selectCalculation(calculation),
        }
      })
      const work = {
        CreateCalculation: actions.createCalculation,
        CopyCalculation: async () => {
          const copy = await actions.copyCalculation()
          if (copy) await actions.offerCopy(copy)
        },
        RenameCalculation: actions.renameCalculation,
        DeleteCalculation: actions.deleteCalculation,
      }
      const buttons = Object.entries(work).map(([name, callback]): SheetButton => {
        const isForServer = isStored() && name !== 'RenameCalculation'
        // The server would copy the calculation without the damage that waits on the device.
        const isIncomplete = name === 'CopyCalculation' && page.unsentContract !== undefined
        const isDisabled = !canEdit() || isForServer || isIncomplete
        return { text: translate(`${area}.${name}`), isDisabled, callback }
      })
      luvanActionSheet.setup([...choices, ...buttons], translate('common.Cancel'))
    },

    async selectCalculation({ id }) {
      // Whoever can only read the case looks at its calculations all the same.
      if (!canEdit() || isStored()) return actions.toSelectedCalculationPage(id)
      try {
        const changes = await select(id)
        page.caseData.calculations.selected = id
        await leadOn(id)
        await takeKind(needs, page.caseData, changes)
      } catch (error) {
        caseErrorHandler(error)
      }
    },

    toSelectedCalculationPage(id) {
      if (!id) return navigation.go('inner.case-view', { caseId })
      return navigation.go('inner.case-edit-calculation', { caseId, calculationId: id })
    },

    async createCalculation() {
      const isFirst = page.caseCalculations?.length === 0
      const { created } = await add('Create', () => caseCalculationsService.createCaseCalculation(caseId))
      if (!created) return
      if (isFirst) await actions.selectCalculation(created)
      else await showSuccessAndRerouteDialog('calculation_created', created)
    },

    async copyCalculation() {
      const isListKnown = page.caseCalculations !== undefined
      const { created, added } = await add('Copy', () => caseCalculationsService.copyCalculation(caseId, calculationId))
      // Otherwise all others count as added, too.
      outdatedAmounts.addToCopies(page.calculation, isListKnown ? added : added.filter((own) => own === created))
      return created
    },

    offerCopy: (copy, kept) => showSuccessAndRerouteDialog(`${kept ?? 'calculation'}_copied`, copy),

    async renameCalculation() {
      const name = await caseCalculationsService.openRenameCalculationModal(page.calculation)
      if (name === 'USER_CANCEL') return
      const operation = { op: 'replace', path: 'displayname', value: name } as const
      try {
        const answer = await caseCalculationsService.patchCalculation(caseId, calculationId, [operation], false)
        if (!isOk(answer)) throw refusalIn(answer)
        page.calculation.displayname = name
        await initCaseCalculations()
      } catch (error) {
        caseErrorHandler(error)
      }
    },

    async deleteCalculation() {
      const texts = `${area.replace('.calculations', '')}.prompt.deleteCalculation`
      const buttons = { ok: { text: 'common.Delete', danger: true } }
      const text = translate(`${texts}.Text`, { name: caseCalculationsService.fullNameOf(page.calculation) })
      if ((await messageService.confirm(`${texts}.Title`, text, { buttons })) !== 'USER_OK') return
      const left = await askForDeletion(needs, caseId, page.calculation)
      if (!left) return
      setCalculations((page.caseCalculations ?? []).filter(({ id }) => id !== calculationId))
      // The browser's way back leads to no calculation that is gone.
      const next = left.calculations_selected
      if (!isHere()) return
      if (!next) return navigation.goBack('inner.case-view', { caseId })
      await navigation.goBack('inner.case-edit-calculation', { caseId, calculationId: next })
      // The answer to a deletion doesn't say as what the next one counts.
      await select(next).then((changes) => takeKind(needs, page.caseData, changes), console.warn)
    },
  }
  return actions
}
