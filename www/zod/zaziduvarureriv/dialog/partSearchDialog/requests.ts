/** The search in all groups, for the dialog and for the panel of the toolbar. */
import { markup } from '../../../global/markup.ts'
import { RequestFailure } from '../../../global/requests.ts'
import { repeatable } from '../../../global/statusPanel.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import type { FoundPart } from '../../controller/mobileController/types.ts'
import { browserData } from '../../model/browserData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'

/**
 * The numbers are sent with the request and are also the option values in the dialog's list of
 * types.
 */
export const searchTypes = { description: 0, dvn: 1, partNumber: 2 }

export const typeNames = {
  [searchTypes.description]: 'vehicleRepair.lbl.processName',
  [searchTypes.dvn]: 'vehicleRepair.lbl.processNumber',
  [searchTypes.partNumber]: 'vehicleRepair.lbl.sparePartNumber',
}

/** Two Chinese characters are a word. */
export const leastLength = (): number => (localizationData.languageZav === 'CN' ? 2 : 3)

/** What is stored of a part comes once for each group that shows it. */
function withoutRepeats(hits: FoundPart[]): FoundPart[] {
  // In a JSON array undefined is written as null, so a missing number and a null one count as
  // equal.
  const keyOf = ({ dvnLeft, dvnRight, desc, group }: FoundPart): string =>
    JSON.stringify([dvnLeft, dvnRight, desc, group])
  // A repeated key keeps the place of its first hit but takes the value of the last.
  return [...new Map(hits.map((hit) => [keyOf(hit), hit])).values()]
}

/**
 * An answer of null or undefined counts as no hits.
 */
async function searchOnPhone(searchType: number, text: string, onlyGraphics?: boolean): Promise<FoundPart[]> {
  const hits = await use('zod.controller.mobileController').searchParts(searchType, text, onlyGraphics)
  return withoutRepeats(hits ?? [])
}

const searchOnServer = repeatable((searchType: number, searchText: string, onlyGraphics?: boolean) =>
  zavInstance.ajaxCall<FoundPart[]>(
    { componentName: REMOTE_HELPER, action: 'searchParts', searchType, searchText, onlyGraphics },
    { dataType: 'json', global: false },
  ),
)

/**
 * The mode is read at each call, and both ways take the same arguments, so callers need not know
 * which one answers.
 */
export const requestParts: typeof searchOnServer = (...search) =>
  browserData.mobileMode ? searchOnPhone(...search) : searchOnServer(...search)

/**
 * On web pages the reason is the status text of the failed request. On the phone a failure may
 * also be a plain string, so it is sorted out first.
 */
export function tellFailure(failure: unknown): void {
  if (!browserData.mobileMode) {
    window.alert(message('zozavarudu.lbl.partSearch.error') + (failure as RequestFailure).statusText)
    return
  }
  // Nobody has noticed yet that the connection is gone when a request gets no answer.
  const isUnanswered = failure instanceof RequestFailure && failure.status === 0
  // Two signs count as offline: a request failure with status 0 and the device's own code.
  // Anything else, such as status 500, is shown with its reason.
  const isOffline = isUnanswered || failure === 'tamberil.noConnection'
  const reason = failure instanceof Error ? failure.message : String(failure)
  use('zod.controller.mobileController').showMessageDialog(
    isOffline
      ? message('zozavarudu.lbl.partSearch.offline')
      : markup`<p>${message('zozavarudu.lbl.partSearch.failed')}</p><p>${formattingHelper.escapeQuotes(reason)}</p>`,
  )
}
