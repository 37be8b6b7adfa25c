/*
 * Builds one reactive page object and the functions that work on it: calculating, the contract on
 * the device, the menu and opening the part selection. Each of these helpers gets the same page,
 * so what one writes there the others read, and the later helpers also get the earlier ones they
 * call. The caller gets the page with these functions merged into one object. `init` then
 * registers the listeners and starts the loading.
 */
import { reactive } from 'vue'
import type { Calculation } from '../case/calculationsService.ts'
import type { CaseRecord } from '../case/caseRecord.ts'
import { createTurns } from '../shell/turns.ts'
import { actionButtons } from './actionButtons.ts'
import { calculating } from './calculating.ts'
import { calculationMenu } from './calculationMenu.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'
import { captureToolEdit } from './captureTool.ts'
import { calculationContract } from './contractOnDevice.ts'
import { documentStates } from './documentStates.ts'
import { partSelectionOpening } from './openPartSelection.ts'

/** Everything that the page of a calculation shows and does. */
export function useCalculation(needs: CalculationNeeds, caseData: CaseRecord, calculation: Calculation) {
  const { caseAnywhere, caseCalculationsService, caseErrorHandler, caseService, events, outdatedAmounts } = needs
  const [caseId, calculationId] = [caseData.id, calculation.id]
  const isZAZVehicle = caseService.isZAZSelected(caseData)
  const isZAZCalculation = caseCalculationsService.isZAZCalculation(calculation)

  // `documentStates` gets a function instead of the page, because `page` has no value yet while
  // this literal is evaluated, and reading it at that moment would throw.
  const page: CalculationPage = reactive({
    caseId,
    calculationId,
    caseData,
    calculation,
    calculationResult: calculation.calculated ? calculation : undefined,
    // Asked at each read, for the calculation that the page holds then, so replacing
    // `page.calculation` needs no second step here.
    get isResultOutdated() {
      return outdatedAmounts.has(page.calculation)
    },
    ...documentStates(needs, () => page),
    breadCrumbControls: actionButtons(caseData, isZAZVehicle, isZAZCalculation),
    zidadAvailable: true,
    isLeft: false,
  })
  const calculations = calculating(needs, page)
  const contract = calculationContract(needs, page)
  const menu = calculationMenu(needs, page, calculations)
  const partSelection = partSelectionOpening(needs, page, contract, calculations, menu)

  async function onFastTrackDamagePositionCountUpdate(count: number): Promise<void> {
    const edit = captureToolEdit(page.calculation.capture_tool, count)
    if (!edit) return
    try {
      await caseCalculationsService.patchCalculation(caseId, calculationId, [edit], false)
      // Set only once the patch has succeeded. After a failure the page keeps the old capture
      // tool, and the next count is compared with that one.
      page.calculation.capture_tool = edit.value as string | undefined
    } catch (error) {
      caseErrorHandler(error)
    }
  }

  return {
    page,
    ...calculations,
    ...menu,
    ...partSelection,
    leave: contract.leave,
    // Stands after the spread of `calculations` and so replaces its `doCalculation` for callers of
    // the page. The menu and the part selection were given `calculations` itself and reach the one
    // without these checks.
    async doCalculation(): Promise<void> {
      // Amounts without the damage that waits on the device would be wrong at once.
      if (page.unsentContract) return partSelection.sendWork()
      if (await contract.prepareCalculation()) await calculations.doCalculation()
    },
    containsZAZVehicleOrCalculation: isZAZVehicle || isZAZCalculation,
    onFastTrackDamagePositionCountUpdate,

    async init(): Promise<void> {
      // Each count is judged by the capture tool that the one before has left.
      const inTurn = createTurns()
      events.on('fast-track.damage-position-count-update', (count) =>
        inTurn(calculationId, () => onFastTrackDamagePositionCountUpdate(count)),
      )
      events.on('fast-track.equipment-unasked', contract.noteUnasked)
      events.on('fast-track.damage-change', () => outdatedAmounts.add(page.calculationResult ?? page.calculation))
      // The requests start here and run side by side. For a case that `toOffline` reports, the
      // list starts empty; without a result either, only the search for unsent work is awaited.
      const loading = caseAnywhere.toOffline(caseId) ? [] : [calculations.initCaseCalculations()]
      if (page.calculationResult) loading.push(page.calculationReport.refreshFn(), page.calculationProtocol.refreshFn())
      // The part selection takes a moment to load, and may be opened next.
      loading.push(
        contract.findUnsentWork().catch((error: unknown) => {
          console.warn('The part selection did not start; it is tried again when it is opened', error)
        }),
      )
      // The first rejection rejects `init`, while the other requests run on. The search for unsent
      // work can't cause that, as its error is caught above.
      await Promise.all(loading)
    },
  }
}
