/*
 * Sets up the calculation page of a sample case for tests, on top of the pages and requests of a
 * test office. The services are wired together as the page needs them, and share one storage, one
 * state and one message service. In place of the part selection's screen, a mock takes the next
 * entry of `visits` and does what it tells with the real controller and an in-memory device. Tests
 * fill `visits`, call `open` to start the page, and look at `contract` for what has reached the
 * office.
 */
import { vi } from 'vitest'
import { reactive } from 'vue'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { findContract } from '../../../../server/offlineService/contracts.ts'
import type { EquipmentEntry } from '../../../zod/zaziduvarureriv/controller/neighbours.ts'
import { provide } from '../../../zod/modules.ts'
import { mobileController } from '../../../zod/zaziduvarureriv/controller/mobileController.ts'
import { memoryDevice } from '../../../zod/zaziduvarureriv/testing/memoryDevice.ts'
import { ZavMobilePartSelection } from '../../../zod/zaziduvarureriv/mobile/zavMobilePartSelection.ts'
import type { RepairPosition } from '../../../zod/zaziduvarureriv/model/records.ts'
import { createTestPages } from '../../case/testing/testCasePages.ts'
import type { startTestOffice } from '../../case/testing/testCases.ts'
import { createTransferNotifier } from '../../offline/transferStatus.ts'
import { createAppState } from '../../shell/appState.ts'
import type { DeviceStorage } from '../../shell/storageService.ts'
import type { CalculationNeeds } from '../calculationPage.ts'
import { formatCalculationData } from '../formatCalculationData.ts'
import { OutdatedAmounts } from '../outdatedAmounts.ts'
import { useCalculation } from '../useCalculation.ts'
import { createZAVApiService } from '../zavApiService.ts'
import { ZAVZidadInstance } from '../zavZidadInstance.ts'

/** What the user does in the part selection: marks parts, and closes it with saving or without. */
interface Visit {
  /**
   * These are written to the device even when the visit doesn't save. Left out or empty, nothing
   * is written.
   */
  added?: RepairPosition[]
  /**
   * Decides whether what lies on the device is submitted. With false, added parts stay there as
   * modifications not yet sent.
   */
  saves: boolean
  /** Parts on which others have worked meanwhile. */
  overruled?: string[]
  /** What happens to the app at the same time. */
  during?: () => void
}

/**
 * The page of a sample case's calculation, with the real part selection behind it but for its screen: `visits` tells what the user
 * does there.
 */
export async function openTestCalculation(office: Awaited<ReturnType<typeof startTestOffice>>, sampleNumber = 1) {
  const pages = await createTestPages(office)
  const state = createAppState()
  // Handed out empty, and read only when the part selection opens, so a test can add visits before
  // or after `open`.
  const visits: Visit[] = []
  // One object for all who ask for the storage, so that what one service keeps there the others
  // find. It is reactive, so that computed values which read it follow a change.
  const kept: DeviceStorage = reactive({})

  provide('zod.controller.mobileController', mobileController)
  // The controller is a module-wide object that outlives a single test. A fresh device and both
  // flags set back keep marked parts or an offline state of an earlier test from reaching this
  // one.
  Object.assign(mobileController, { device: memoryDevice(), isOffline: false, isShown: false })
  const partSelection = new ZavMobilePartSelection(mobileController)
  // Each opening uses up one visit, in the order they were added. When none is left, the user
  // closes the selection without marking or saving anything.
  const showPartSelection = vi.fn<ZavMobilePartSelection['showPartSelection']>(async (id, success) => {
    const { added = [], saves, overruled = [], during }: Visit = visits.shift() ?? { saves: false }
    // Runs before anything is stored or submitted, so a test can for example cut the connection
    // here and see the submission below fail.
    during?.()
    const lists = { removed: [], modified: [], italiaOverwritesRemoved: [], italiaOverwritesModified: [] }
    // The other lists are there but empty: a visit can only add parts, not change or remove them.
    const positionsData = { ...lists, added, italiaOverwritesAdded: [] }
    // Has to come before the submission, which is told only the id and not the parts. For the id
    // "7" they are kept under "process_7".
    if (added.length > 0) await mobileController.saveDataForOffline(`process_${id}`, 'modifications', { positionsData })
    // A failed submission must not break the visit. It shows in the next line instead, where the
    // device is asked what is still waiting.
    if (saves) await mobileController.submitModifications(id).catch(() => {})
    // Asked only after the attempt to submit, so the second value tells whether modifications are
    // left. The first repeats the user's choice and is true even if the submission failed.
    success?.(saves, await partSelection.hasModifications(id), overruled)
  })
  // Replaces the method on this one instance. The rest of the part selection, such as
  // `hasModifications`, stays real.
  Object.assign(partSelection, { showPartSelection })

  // The answers a test gets unless it sets others on these mocks: the part selection may open, the
  // user doesn't go to a new calculation or copy, and the question about equipment is cancelled.
  // They come after the spread, so they win over those of the test pages.
  const messageService = {
    ...pages.messageService,
    confirmOpenZAVTool: vi.fn<CalculationNeeds['messageService']['confirmOpenZAVTool']>(async () => 'USER_OK'),
    successAndRerouteDialog: vi.fn<CalculationNeeds['messageService']['successAndRerouteDialog']>(async () => 'NO'),
    openCheckboxedOptionsDialog: vi.fn<(title: string, text: string, list: EquipmentEntry[]) => Promise<unknown>>(
      async () => 'USER_CANCEL',
    ),
    caseTransfer: vi.fn<CalculationNeeds['messageService']['caseTransfer']>(
      (_parameters, signal) => new Promise((resolve) => signal!.addEventListener('abort', () => resolve())),
    ),
  }
  const i18nService = { ...pages.i18nService, getLanguage: () => 'en' as const }
  // Takes the message service from above and not the one in `pages`, so that its questions reach
  // the mocks as well.
  const zavApiService = createZAVApiService({ server: pages.requests, messageService, i18nService })
  const storage = { getStorage: () => kept }
  const needs = {
    ...pages,
    server: pages.requests,
    state,
    storage,
    dialogs: { openCount: 0 },
    outdatedAmounts: new OutdatedAmounts(storage),
    messageService,
    i18nService,
    zavApiService,
    zavZidadInstance: new ZAVZidadInstance({
      zavApiService,
      messageService,
      i18nService,
      caseService: pages.caseService,
      state,
      storage,
      // Hands over the part selection made above instead of loading one, so the page and the test
      // work with the same instance. The two callbacks go onto the device that the controller has
      // at this moment; a device put in its place later would lack them.
      async create({ findAccount, noteLateUpload }) {
        Object.assign(mobileController.device, { findAccount, noteLateUpload })
        return partSelection
      },
    }),
    caseAnywhere: {
      ...createTransferNotifier({ state, events: pages.events }),
      toOffline: vi.fn((_caseId?: string) => false),
      getOfflineCaseById: vi.fn<CalculationNeeds['caseAnywhere']['getOfflineCaseById']>(),
    },
  }

  const caseId = sampleCaseId(sampleNumber)
  // Case and calculation come through the same services as in the app, so the page starts with
  // data in their usual form. The sample must have a calculation, and the first one listed is
  // taken.
  const { casedata } = await pages.caseService.get(caseId)
  const caseData = pages.caseService.format(casedata!)
  const { content } = await pages.caseCalculationsService.getCaseCalculations(caseId)
  const calculationData = formatCalculationData(pages.caseCalculationsService, { content: content![0]! })!
  // Locked before anything is returned, so the case is already held for editing when a test calls
  // `open`.
  await pages.caseService.lockCase(caseId)

  // Left to the test, which can change `needs` or add visits first. A second call makes another
  // page on the same services and the same data objects, so changes to these carry over.
  const open = () => {
    // The cast goes through `unknown` because `needs` is not a complete `CalculationNeeds`. The
    // compiler therefore won't tell when the page begins to use something that is not provided
    // here.
    const calculation = useCalculation(needs as unknown as CalculationNeeds, caseData, calculationData)
    return calculation
  }
  // Looked up in the office's store at each call, so a test sees the contract as it is after a
  // submission and not as it was at the start.
  const contract = () => findContract(office.world.store, calculationData.zav_contract_number)
  return { needs, visits, partSelection, open, contract, caseData }
}
