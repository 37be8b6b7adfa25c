/*
 * Runs a search of the part search dialog, from reading the input to filling the table.
 * executeExtSearch checks the input, stores it in the shared dialog for a line added by hand,
 * shows the waiting part and sends the request. The hits go on to updateExtSearchResult and a
 * failure to tellFailure, but both are dropped if the dialog has been closed or a later search has
 * begun.
 */
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { setEnabled } from './buttons.ts'
import { leastLength, requestParts, searchTypes, tellFailure } from './requests.ts'
import { dialog, find, nothingRemembered, type PartSearchDialog } from './types.ts'

/** The message key of what is wrong with the input, and what stands in the message. */
function findInputProblem(searchType: number, text: string): [key: string, limit?: number] | null {
  if (!text.trim()) return ['zozavarudu.lbl.msgErrorMandatoryFieldMissing']
  if (searchType === searchTypes.dvn) {
    if (!/^\d+$/.test(text)) return ['zozavarudu.lbl.msgErrorNumberValidatorRequiredField']
    // Leading zeros pass the digit test, so "007" is read as 7, while "0" is refused as lower than
    // 1.
    const dvn = Number.parseInt(text, 10)
    if (dvn > 99999) return ['zozavarudu.lbl.msgErrorNumberValidatorExceedsMax', 99999]
    return dvn >= 1 ? null : ['zozavarudu.lbl.msgErrorNumberValidatorLowerThanMin', 1]
  }
  const least = leastLength()
  return text.trim().length < least ? ['vehicleRepair.lbl.addressSearchValidation', least] : null
}

type Part = 'zidAdDlgWaiting' | 'extSearchTable_wrapper'

/** Shows one part of the area below the input, or none. */
export function showResultArea(shown: Part | null): void {
  for (const id of ['zidAdDlgWaiting', 'extSearchTable_wrapper'] satisfies Part[]) find(id)!.hidden = id !== shown
}

/** Without a selected hit the user can add a line of his own, for which he has typed enough already. */
function rememberInput(searchType: number, text: string): void {
  // Clears the last selected hit before the typed text is set, so the two cannot mix. After a
  // search by DVN neither text is kept.
  Object.assign(dialog, nothingRemembered, {
    selDesc: searchType === searchTypes.description ? text.trim() : '',
    selPartNos: searchType === searchTypes.partNumber ? text.trim() : null,
  })
  setEnabled({ show: false, addManual: !configurationData.readOnly, add: false })
}

export const searching = {
  executeExtSearch() {
    const searchType = Number(find<HTMLSelectElement>('zidAdSearchType')!.value)
    const field = find<HTMLInputElement>('zidAdSearchText')!
    const onlyGraphics = find<HTMLInputElement>('zidAdSearchOnlyGraphics')?.checked
    // The digit test refuses spaces, so a DVN is trimmed first. Other text is sent as typed.
    const text = searchType === searchTypes.dvn ? field.value.trim() : field.value
    const problem = findInputProblem(searchType, text)
    if (problem) {
      const [key, limit] = problem
      dialogHelper.showMessage(key, 'zozavarudu.lbl.error.title', [limit])
      return
    }
    rememberInput(searchType, text)
    showResultArea('zidAdDlgWaiting')
    // The keyboard of a phone would cover the result.
    const { $dialog: content } = dialog
    if (browserData.touch) content!.focus()

    // The count starts again with a new dialog, so the number alone could match an old search.
    // Comparing the content element as well rules that out.
    const number = (dialog.searchCount += 1)
    const isWanted = (): boolean => dialog.$dialog === content && dialog.searchCount === number
    requestParts(searchType, text, onlyGraphics).then(
      (hits) => {
        if (!isWanted()) return
        showResultArea('extSearchTable_wrapper')
        dialog.updateExtSearchResult(hits)
      },
      (failure: unknown) => {
        if (!isWanted()) return
        showResultArea(null)
        tellFailure(failure)
      },
    )
  },

  updateExtSearchResult(hits) {
    // Both are replaced together, because a row's index is used as the place of its hit in
    // extSearchData.
    dialog.extSearchData = hits
    dialog.table!.clear().rows.add(hits).draw()
    dialog.resize()
  },
} satisfies Partial<PartSearchDialog>
