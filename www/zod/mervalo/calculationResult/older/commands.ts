/*
 * Lists the buttons of the result page as data: id, label, when each is offered or disabled, and
 * what it runs. The conditions are functions of the page's data, so they can be asked again when
 * the data change. Each run fetches resultPage() at the click and calls one of its members.
 */
import { awaitsConfirmation, resultData, resultPage, type ResultPageData } from './page.ts'

interface Command {
  /** Of its button. */
  id: string
  /** A message key. */
  label: string
  /** Always, unless this says otherwise. */
  isOffered?(data: ResultPageData): boolean
  isDisabled?(data: ResultPageData): boolean
  /** A dialog is imported here, when it is asked for. A failure is reported. */
  run(): unknown
}

const hasNoResult = (data: ResultPageData): boolean => !data.summary || awaitsConfirmation(data)
/**
 * Adds the read-only state, so printing and e-mail, which use hasNoResult, stay possible for a
 * read-only result.
 */
const isLocked = (data: ResultPageData): boolean => data.isReadonly || hasNoResult(data)

/** The buttons beside the page's title, from left to right. */
export const commands: Command[] = [
  {
    id: 'btnPrint',
    label: 'common.btn.print',
    // The second test needs its ?. only for the type checker: hasNoResult has already ruled out a
    // missing summary.
    isDisabled: (data) => hasNoResult(data) || !data.summary?.hasPrintResult,
    run: () => resultPage().onPrint(),
  },
  {
    id: 'btnSendEmail',
    label: 'vehicleRepair.lbl.email',
    isDisabled: hasNoResult,
    // Only an explicit false asks for a draft; an undefined showEmailClient opens the form.
    run: () => resultPage().sendEmailFiles(null, resultData().showEmailClient === false),
  },
  {
    id: 'btnEval',
    label: 'vehicleRepair.btn.result.evaluation',
    isDisabled: isLocked,
    run: () => resultPage().openEditEvalRelevantData(),
  },
  {
    id: 'btnDepreciationCalculation',
    label: 'vehicleRepair.lbl.depreciation.settings',
    isDisabled: isLocked,
    run: () => resultPage().showDepreciationDialog(),
  },
  {
    id: 'btnOptimize',
    label: 'vehicleRepair.btn.result.optimize',
    isDisabled: isLocked,
    run: () => resultPage().optimizeDLG(),
  },
  {
    id: 'btnOrder',
    label: 'vehicleRepair.btn.result.order',
    isDisabled: isLocked,
    run: () => resultPage().showSendDossierDlg(),
  },
  {
    id: 'btnOrderBridge',
    label: 'vehicleRepair.lbl.partsKorb',
    isDisabled: isLocked,
    run: () => resultPage().showOrderBridge(0),
  },
  {
    id: 'btnHashedPdf',
    label: 'vehicleRepair.btn.result.hashedPdf',
    isDisabled: isLocked,
    // The notice is handed over as a callback, so generateHashedPdf decides when it appears.
    run: () => resultPage().generateHashedPdf(() => zavInstance.showInfo('vehicleRepair.message.hashedPdf')),
  },
  {
    id: 'btnSupportEmail',
    label: 'vehicleRepair.lbl.emailNameSupport',
    isOffered: ({ supportMail }) => Boolean(supportMail),
    isDisabled: hasNoResult,
    // Leaves out the draft argument, so the support gets the form even where showEmailClient is
    // false.
    run: () => resultPage().sendEmailFiles(resultData().supportMail),
  },
]
