/*
 * Keeps the state of a case overview in one `view` object and returns it with the actions and
 * computed values that work on it. `load` reads the case first and its blocks after that, and each
 * answer is written into `view`. Files, participants and calculations report a failure through a
 * handler that the caller hands down: `loadBlocks` passes one that marks the block and tells the
 * user, `refresh` one that throws. Summary, assessors and claim types merely log a failure. The
 * calculation and photo helpers are given the same `view`, so there is no second copy to keep in
 * step.
 */
import { cloudUploadOutline } from 'ionicons/icons'
import { computed, reactive, shallowReactive } from 'vue'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { stateCodeOf, type CaseState } from '../../entities/caseState.ts'
import type { MediaServices } from '../../media/services.ts'
import type { OfflineCase } from '../../offline/store/types.ts'
import { stateShown } from '../../offline/transfer/overviewWidgetOffline.ts'
import type { Services } from '../../services.ts'
import { isSuccess, type Option, type ResultCodeEnvelope } from '../../shell/types.ts'
import { calculationActions, type CalculationNeeds } from './calculationActions.ts'
import { caseBlocks, type CaseBlockName, type CaseView } from './caseView.ts'
import { importHailPositions, type HailImportNeeds } from './hailImport.ts'
import { photoStrip, type PhotoNeeds } from './photoStrip.ts'
import { chartedRepair, repairAmountFor, valuationChart } from './valuationChart.ts'

/**
 * The picks below are not the whole list of what is called here: `getSummary` and
 * `sortCalculations`, for instance, come in with the needs of the helpers, so narrowing a helper's
 * type can break this function.
 */
type CaseViewNeeds = CalculationNeeds &
  PhotoNeeds &
  HailImportNeeds &
  Pick<Services, 'casePermissionDenied'> & {
    caseCalculationsService: Pick<Services['caseCalculationsService'], 'getCaseCalculations'>
    caseMediaService: Pick<MediaServices['caseMediaService'], 'getFiles'>
    caseParticipantsService: Pick<Services['caseParticipantsService'], 'getParticipants'>
    caseService: Pick<
      Services['caseService'],
      | 'format'
      | 'get'
      | 'getCanIEditTheCase'
      | 'getCanIEditTheCaseState'
      | 'getVehicleNotes'
      | 'openCaseNotesModal'
      | 'patchCaseStateControl'
    >
    caseStatesService: Pick<Services['caseStatesService'], 'getCaseStates' | 'getCaseStateActionSheetButtons'>
    events: Pick<Services['events'], 'onAppWide'>
    i18nService: Pick<Services['i18nService'], 'translate'>
    luvanActionSheet: Pick<Services['luvanActionSheet'], 'setup'>
    settingsService: Pick<Services['settingsService'], 'CONST' | 'view'>
    userPermissions: Pick<Services['userPermissions'], 'hasModule' | 'hasPermission' | 'hasService'>
  }

/** Everything that the overview of a case shows and does. */
export function useCaseView(needs: CaseViewNeeds, caseId: string) {
  const { caseService, messageService, userPermissions } = needs
  // Only assigning a member of `view` triggers an update, as the object is shallow. The set and
  // the two media records are therefore reactive themselves, so that changes made inside them are
  // noticed. `undefined` means not loaded yet, whereas an answer without participants gives an
  // empty list.
  const view = shallowReactive<CaseView>({
    case: undefined,
    hasFailed: false,
    missing: reactive(new Set<CaseBlockName>()),
    caseSummary: {},
    caseParticipants: undefined,
    caseCalculations: undefined,
    caseStates: undefined,
    hasVehicleNotes: false,
    assessors: [],
    claimTypes: [],
    mediaFiles: reactive({}),
    mediaFilesPreloaders: reactive({}),
  })
  const calculations = calculationActions(needs, caseId, view)
  const photos = photoStrip(needs, caseId, view)

  /** Of several messages at once the user reads only one, so the blocks say it themselves, too. */
  function tellMissing(block: CaseBlockName, error?: unknown): Promise<void> {
    view.missing.add(block)
    return messageService.error(`${caseBlocks[block]}.Title`, `${caseBlocks[block]}.Text`, error)
  }
  /** For what nobody has asked for: the block keeps what it shows. */
  async function fail(block: CaseBlockName, error?: unknown): Promise<void> {
    throw new Error(`No answer for the block "${block}"`, { cause: error })
  }

  // An answer counts only with `responseStatus` 200. Any other status, a rejected request and an
  // error thrown by `take` all end in `miss`, and the mark in `view.missing` goes away only after
  // `take` has succeeded.
  async function loadBlock<Answer extends Partial<ResultCodeEnvelope>>(
    block: CaseBlockName,
    request: Promise<Answer>,
    take: (answer: Answer) => void,
    miss: typeof tellMissing,
  ): Promise<void> {
    try {
      const answer = await request
      // The `await` keeps a rejection of `miss` inside the `try`. With `fail`, the `catch` thus
      // calls it a second time, and the error that gets out has the first one as its cause.
      if (answer.responseStatus !== 200) return await miss(block)
      take(answer)
      view.missing.delete(block)
    } catch (error) {
      await miss(block, error)
    }
  }

  /** Loads what the page can do without. */
  const loadExtra = <Answer>(request: Promise<Answer>, take: (answer: Answer) => void): Promise<void> =>
    request.then(take).catch((error: unknown) => console.warn('A part of the overview is missing', error))

  // The failure handler is the second argument of `then`, so it hears of a failed request but not
  // of an error in `photos.show`, which rejects the returned promise instead.
  const loadFiles = (miss: typeof tellMissing): Promise<void> =>
    needs.caseMediaService.getFiles(caseId).then(
      (files) => {
        photos.show(files)
        view.missing.delete('media')
      },
      (error: unknown) => miss('media', error),
    )

  function readBlocks(miss: typeof tellMissing): Promise<unknown> {
    const { caseCalculationsService, caseParticipantsService, settingsService } = needs
    const { ASSESSORS, CLAIM_TYPES } = settingsService.CONST
    // All requests run side by side. When `miss` throws, the first rejection ends the wait, but
    // the other requests go on and still write their answers into `view`.
    return Promise.all([
      loadFiles(miss),
      loadBlock(
        'participants',
        caseParticipantsService.getParticipants(caseId),
        ({ participants }) => (view.caseParticipants = participants ?? []),
        miss,
      ),
      loadBlock(
        'calculations',
        caseCalculationsService.getCaseCalculations(caseId),
        ({ content }) => (view.caseCalculations = caseService.sortCalculations(content ?? [])),
        miss,
      ),
      loadExtra(caseService.getSummary(caseId), ({ content }) => (view.caseSummary = reactive(content ?? {}))),
      loadExtra(settingsService.view(ASSESSORS), (answer) => (view.assessors = answer.settingsDataList)),
      loadExtra(settingsService.view(CLAIM_TYPES), (answer) => (view.claimTypes = answer.settingsDataList)),
    ])
  }

  function loadBlocks(): Promise<unknown> {
    // Old marks go before the requests start. `refresh` skips this step, so there a mark stays
    // until its own block has been answered.
    view.missing.clear()
    return readBlocks(tellMissing)
  }

  const loadNotesMark = (): Promise<void> =>
    loadExtra(caseService.getVehicleNotes(caseId), (answer) => {
      // An unsuccessful answer also sets the mark to false; only a rejected request leaves it as
      // it was.
      view.hasVehicleNotes = isSuccess(answer) && (answer.data?.length ?? 0) > 0
    })

  /** Gives false when the answer holds no case. */
  async function readCase(): Promise<boolean> {
    // A rejection is passed on: `load` turns it into `hasFailed`, while `refresh` hands it to its
    // caller.
    const { casedata } = await caseService.get(caseId, { additional_sections: 'pages' })
    if (!casedata) return false
    view.case = caseService.format(casedata)
    calculations.copyCalcValuesFromZAV()
    return true
  }

  async function load({ showNotes = false } = {}): Promise<void> {
    view.hasFailed = false
    void loadNotesMark()
    // For an offline case the states are not requested. Unless they were loaded before,
    // `selectedCaseState` then falls back to the state in the record, and the action sheet gets no
    // state buttons.
    if (!needs.caseAnywhere.toOffline(caseId))
      void loadExtra(needs.caseStatesService.getCaseStates(), (states) => (view.caseStates = states))
    try {
      if (!(await readCase())) {
        view.hasFailed = true
        return await messageService.error('errors.UnknownResponseFormatTitle', 'errors.UnknownResponseFormatText222')
      }
    } catch (error) {
      view.hasFailed = true
      return needs.casePermissionDenied(error)
    }
    // Waits until the case is there because the modal is given its number. It is not awaited
    // itself, so the blocks load while the modal is open.
    if (showNotes) void openCaseNotesModal()
    await loadBlocks()
  }

  /** What was changed elsewhere comes in place. Without an answer all stays as it is. */
  async function refresh(): Promise<void> {
    if (await readCase()) await readBlocks(fail)
  }

  async function openCaseNotesModal(): Promise<void> {
    const result = await caseService.openCaseNotesModal(caseId, view.case?.admin_data.case_no ?? '')
    // A result tells directly whether notes exist. Without one the server is asked, since the
    // notes may differ from what the mark says.
    if (result) view.hasVehicleNotes = result.has_vehicle_notes
    else await loadNotesMark()
  }

  const currentState = (): CaseState | undefined =>
    view.caseStates?.states.find((entry) => stateCodeOf(entry) === (view.case?.case_state || 'OPEN'))

  // Stands in for the name of the state while the list of states is not loaded or has no match;
  // without a case it is an empty string.
  const stateOfRecord = (): string => String((view.case && stateShown(view.case as OfflineCase)) ?? '')

  // Leaves `view.case` alone. The new state gets there through the event handler below or with the
  // next reading of the case.
  function setState(state: CaseState): void {
    caseService.patchCaseStateControl(caseId, state).catch(needs.caseErrorHandler)
  }
  needs.events.onAppWide('case-state-changed', (state) => {
    if (view.case) view.case.case_state = stateCodeOf(state)
  })

  // Worked out once, when the composable is set up; permissions that change later do not alter it.
  const canImportHailPositions =
    userPermissions.hasPermission('import_hail_positions') &&
    userPermissions.hasService('DATA_IMPORT_SERVICE.HAST') &&
    !userPermissions.hasModule('module_on_demand')

  /** What can be done with the case as a whole; `pickHailFile` lets the user choose the file to import. */
  function openVariaCaseActionSheet(pickHailFile: () => void): void {
    const { translate } = needs.i18nService
    const isDisabled = !caseService.getCanIEditTheCaseState()
    const states = view.caseStates?.states ?? []
    // Relies on getting one button per state in the order of `states`, as the index links the two.
    // The comparison is by identity, which works because `currentState` searches the same array.
    const buttons = needs.caseStatesService
      .getCaseStateActionSheetButtons(states, setState)
      .map((button, index): SheetButton => ({ ...button, isDisabled, isCurrent: states[index] === currentState() }))
    if (canImportHailPositions && !needs.caseAnywhere.toOffline(caseId)) {
      // The last state button carries the line that sets the import apart. Without states there is
      // no such button, and the import stands alone.
      const last = buttons.at(-1)
      if (last) last.className = 'qv-separator'
      buttons.push({
        icon: cloudUploadOutline,
        text: translate('case.edit.lbl.importHAST'),
        isDisabled: !caseService.getCanIEditTheCase(),
        callback: pickHailFile,
      })
    }
    needs.luvanActionSheet.setup(buttons, translate('common.Cancel'))
  }

  // The check of `code` keeps a case without an id from matching an entry that has no code either,
  // as `undefined === undefined` would be true.
  const nameIn = (list: readonly Option[], code: unknown): string | undefined =>
    list.find((entry) => code && entry.code === code)?.value

  const shownRepair = computed(() => repairAmountFor(view.case?.result?.vehicle))

  return {
    view,
    ...calculations,
    ...photos,
    load,
    loadBlocks,
    refresh,
    openCaseNotesModal,
    openVariaCaseActionSheet,

    async onHASTUpload(files: ArrayLike<File> | null): Promise<void> {
      // The list is null or empty when nothing was chosen, and then nothing happens. Of several
      // files only the first is imported.
      const file = files?.[0]
      if (file) await importHailPositions(needs, caseId, file)
    },

    selectedCalculation: computed(() =>
      view.caseCalculations?.find(({ id }) => id === view.case?.calculations.selected),
    ),
    selectedCaseState: computed(() => currentState()?.getProperty<string>('state_value') ?? stateOfRecord()),
    assessor: computed(() => {
      const { assessor, assessor_id } = view.case?.admin_data ?? {}
      // Until the list is loaded, or when the id is not in it, the name written in the record
      // itself is shown.
      return nameIn(view.assessors, assessor_id) ?? assessor
    }),
    claimType: computed(() => {
      const { claim_type, claim_type_id } = view.case?.admin_data ?? {}
      return nameIn(view.claimTypes, claim_type_id) ?? (claim_type as string | undefined)
    }),
    lastInspection: computed(() => view.case?.vehicle_data.vehicle_inspection?.at(-1)),
    shownRepair,
    chartData: computed(() => {
      // Without a result every amount is undefined, and the chart gives columns whose `isKnown` is
      // false.
      const { calculation, valuation, vehicle } = view.case?.result ?? {}
      return valuationChart({
        ...chartedRepair(calculation, shownRepair.value),
        replacement: valuation?.replacement_value_gross,
        salvage: vehicle?.price_salvage_gross,
      })
    }),
  }
}
