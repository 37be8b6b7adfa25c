/** Where a tap on a message, a process number or a part number of the result leads. */
import type { ResultRow } from '../../calcResult/model/records.ts'
import { dialogHelper } from '../../calcResult/util/dialogHelper.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { encodeForm, withQuery, type RequestData } from '../../global/requests.ts'
import { withModule } from '../../modules.ts'
import { saveBeforeLeaving } from './leaving.ts'
import { recalculate } from './recalculation.ts'
import { addOverwrite, state, tellHost } from './state.ts'

/**
 * Leaving takes three steps: save ticks and typed amounts, ask the server for the address, then go
 * there with the query added. If saving fails, the address is not asked for.
 */
function goToPartSelection(query: RequestData): void {
  // That host changes the page itself, on the message.
  if (state.data.productVariant === 'zelkora' || zavInstance.isZelkora) return
  const { pageComponentName, callerViewId, cid } = zavInstance
  function follow(address: string): void {
    // An address with its own cid keeps it: "/parts?cid=7" gets just the query, while
    // "/parts?tab=1" gets the page's cid too. An empty address leads nowhere.
    const hasConversation = /[?&]cid=/.test(address)
    if (address) zavInstance.relocate(withQuery(address, encodeForm({ ...(!hasConversation && { cid }), ...query })))
  }
  const askForAddress = (): void =>
    void zavInstance.ajaxCall<string>(
      {
        componentName: pageComponentName || 'global.PageflowNavigation',
        action: pageComponentName ? 'navigate' : 'navigatePageflow',
        caller: callerViewId,
        target: 'graphicSelectionPage',
      },
      { dataType: 'text', done: follow },
    )
  saveBeforeLeaving(askForAddress).catch(reportFailure)
}

/**
 * The host is told first, since under some hosts goToPartSelection returns at once and the message
 * is all that happens.
 */
export function messageTargetFunction(target: string): void {
  tellHost('ZodTargetTabEvent', target)
  goToPartSelection({ tab: target })
}

/**
 * Looked up at each call, because a reply may replace the list.
 */
export const dvnLinkCheckFunction = (dvn: number): boolean => state.data.clickableDvns.includes(dvn)

export function dvnLinkFunction(dvn: number): void {
  tellHost('DvnClickEvent', dvn)
  goToPartSelection({ dvn })
}

/**
 * Row 4711 with code "E" is a link if the user entered "4711E" and the vehicle type is 1 to 4;
 * type 0 or 5 has none.
 */
export function partNoLinkCheckFunction({ processNoInternal: dvn, repairCodeInternal: code }: ResultRow): boolean {
  const { vehicleType, inputPositions } = state.data
  return code === 'E' && vehicleType >= 1 && vehicleType <= 4 && inputPositions.includes(`${dvn}E`)
}

export function partNoLinkFunction({ processNoInternal, partNoInternal, pricePerUnit }: ResultRow): void {
  // addOverwrite compares numbers strictly, so a string here would leave an older overwrite of the
  // same position in the list.
  const dvn = Number(processNoInternal)
  withModule('calcResult.dialog.alternativePartDialog', (dialog) =>
    dialog.openDialog(dialogHelper, dvn, partNoInternal, pricePerUnit, (partNo, price) => {
      // The overwrite has to be in the state before the recalculation, which reads the list from
      // there when its request is sent.
      addOverwrite({ dvn, partNo, price })
      void recalculate(null, 'calculation')
    }),
  )
}
