/** The buttons above the result. */
import { markup, type Markup } from '../../global/markup.ts'
import type { PageData } from '../../global/pageRecord.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { withModule } from '../../modules.ts'
import type { calculationResultExtend } from '../calculationResultExtend.ts'
import { askToUseLastAmounts } from '../unsentTicks.ts'
import {
  optimizeDLG,
  print,
  sendEmail,
  showDepreciationDialog,
  showEvalDialog,
  showOrderCommentDialog,
} from './dialogs.ts'
import { recalculate } from './recalculation.ts'
import type { ResultPageData } from './records.ts'
import { hasSelections } from './selections.ts'
import { state } from './state.ts'

type Data = PageData & ResultPageData

/**
 * Looked up at each call. The cast claims the page's extension methods on the global object
 * without checking that they are there.
 */
const page = () => zavInstance as typeof zavInstance & typeof calculationResultExtend

interface Command {
  id: string
  label: string
  /** It changes the contract. */
  needsWriting?: boolean
  /** It passes on what was calculated last. */
  usesResult?: boolean
  /**
   * A command without this test is always offered.
   */
  isOffered?(data: Data): boolean
  run(): unknown
}

/**
 * The order is that of the buttons, and it also decides the folding: commands at the end disappear
 * first when the line is too short.
 */
const commands: Command[] = [
  {
    id: 'btnActualize',
    label: 'vehicleRepair.btn.result.recalculate',
    needsWriting: true,
    run: () => recalculate(null, 'calculation'),
  },
  { id: 'btnPrint', label: 'common.lbl.printPage', usesResult: true, run: print },
  {
    id: 'btnSendEmail',
    label: 'vehicleRepair.lbl.email',
    usesResult: true,
    run: () => sendEmail(null, !state.data.showEmailClient),
  },
  { id: 'btnComments', label: 'common.lbl.commentButton', needsWriting: true, run: showOrderCommentDialog },
  {
    id: 'btnEval',
    label: 'vehicleRepair.btn.result.evaluation',
    // The form can't be completed without an equipment line.
    isOffered: ({ evalContainers }) => evalContainers.length > 0,
    run: showEvalDialog,
  },
  {
    id: 'btnDepreciationCalculation',
    label: 'vehicleRepair.lbl.depreciation.settings',
    needsWriting: true,
    usesResult: true,
    run: showDepreciationDialog,
  },
  {
    id: 'btnOptimize',
    label: 'vehicleRepair.btn.result.optimize',
    needsWriting: true,
    run: optimizeDLG,
  },
  {
    id: 'btnOrder',
    label: 'vehicleRepair.btn.result.order',
    needsWriting: true,
    usesResult: true,
    // A failure inside the dialog is reported here, because `start` doesn't wait for what a
    // command returns.
    run: () =>
      withModule('calcResult.dialog.sparePartOrderDialog', (dialog) =>
        dialog.showSparePartOrderDialog().catch(reportFailure),
      ),
  },
  {
    id: 'btnOrders',
    label: 'vehicleRepair.orderbridge.lbl.title',
    needsWriting: true,
    usesResult: true,
    run: () => page().openOrderBridge(state.data.contractId),
  },
  {
    id: 'btnOrderBridge',
    label: 'vehicleRepair.lbl.partsKorb',
    needsWriting: true,
    usesResult: true,
    // The list of orders has taken its place, but for one edition and for an order that is still on its way.
    isOffered: ({ productVariant, partLinkMode }) => productVariant === 'revudade' || partLinkMode > 0,
    run: () => page().showOrderBridge(0),
  },
  {
    id: 'btnSupportEmail',
    label: 'vehicleRepair.lbl.emailNameSupport',
    run: () => sendEmail(state.data.supportMail, false),
  },
]

/**
 * On a read-only page a writing command stays visible but disabled. The last button starts hidden,
 * until `foldCommands` has measured whether it is needed.
 */
export const commandButtons = (data: Data): Markup =>
  markup`${commands
    .filter(({ isOffered }) => isOffered?.(data) ?? true)
    .map(
      ({ id, label, needsWriting }) =>
        markup`<button type="button" id="${id}" class="webButton"${needsWriting && data.isReadOnly && markup` disabled`}>${message(label)}</button>`,
    )}<button type="button" id="btnMoreCommands" class="webButton" aria-expanded="false" hidden>${message('vehicleRepair.btn.result.more')}</button>`

/** One line of commands leaves the room to the result. Those that don't fit wait behind the last button. */
function foldCommands(): void {
  // Missing when the buttons aren't drawn; then there is nothing to fold.
  const more = document.getElementById('btnMoreCommands')
  if (!more) return
  const buttons = [...more.parentElement!.querySelectorAll<HTMLElement>('.webButton')].filter((own) => own !== more)
  const isInFirstLine = (button: HTMLElement): boolean => button.offsetTop === buttons[0]!.offsetTop
  // Hidden buttons can't be measured, and a wider window may have room for them again, so each run
  // starts with all of them shown.
  for (const button of buttons) button.hidden = false
  // If the last command is still in the first line, everything fits.
  more.hidden = isInFirstLine(buttons.at(-1)!)
  // When expanded, the commands may wrap into several lines.
  if (more.hidden || more.ariaExpanded === 'true') return
  // Hides from the end until the last button itself has moved up into the first line. With five
  // commands and room for three beside it, the fifth and the fourth are hidden. The offset is read
  // again after each step because hiding one moves the rest.
  for (const button of buttons.toReversed()) {
    if (isInFirstLine(more)) return
    button.hidden = true
  }
}

function toggleMoreCommands({ currentTarget }: Event): void {
  const more = currentTarget as HTMLElement
  const shallExpand = more.ariaExpanded !== 'true'
  // Set before folding, as `foldCommands` reads the state from this attribute.
  more.ariaExpanded = String(shallExpand)
  more.textContent = message(`vehicleRepair.btn.result.${shallExpand ? 'less' : 'more'}`)
  foldCommands()
}

/**
 * A refusal ends here: the command doesn't run and the ticks stay as they are.
 */
async function runWithLastAmounts({ run }: Command): Promise<void> {
  if (await askToUseLastAmounts()) run()
}

/**
 * The question comes up only when ticks are still uncalculated and the command passes on the
 * amounts from before them. All other commands run at once, within the click.
 */
function start(command: Command): void {
  if (command.usesResult && hasSelections()) void runWithLastAmounts(command).catch(reportFailure)
  else command.run()
}

/**
 * Needs the buttons in the document; a command that isn't offered has none and is skipped.
 * `detail` counts the clicks in a row: the second of a double tap has 2 and is ignored, while a
 * click by keyboard or script has 0 and passes.
 */
export function addButtonMethods(): void {
  // A double tap must not save two drafts.
  for (const command of commands)
    document.getElementById(command.id)?.addEventListener('click', ({ detail }) => void (detail < 2 && start(command)))
  document.getElementById('btnMoreCommands')?.addEventListener('click', toggleMoreCommands)
  // The number of commands that fit depends on the width, so each resize measures again.
  addEventListener('resize', foldCommands)
  foldCommands()
}
