/** What can be done with the remembered hit. */
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, GroupKey } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { contextMenuHelper } from '../../util/contextMenuHelper.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { setEnabled } from './buttons.ts'
import { nameOfGroup } from './columns.ts'
import { dialog, type PartSearchDialog } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

function addManually(): void {
  const { selDesc, selPartNos } = dialog
  coordinator().showAddManualDialog(selDesc!.replace('@', ' / '), selPartNos)
}

/** A part that no drawing shows is not on the phone. */
export const isMissingOnDevice = (dvn: Dvn): boolean => browserData.mobileMode && !selectablePartsData.partsByDvn[dvn]

/** Shows the group, and opens the part as it is seen there. */
function openPart(shownGroup: GroupKey, group = shownGroup, highlighted = dialog.selDvn): void {
  const { selDvn, selDesc } = dialog
  const open = (): void => {
    if (selDvn) coordinator().showExtendedPartSelectionByDvn(null, group, selDvn)
    else if (typeof selDesc === 'string') addManually()
  }
  if (!shownGroup && selDvn && isMissingOnDevice(selDvn)) {
    dialogHelper.showMessage('zozavarudu.lbl.partSearch.notInDrawings', null)
    return
  }
  dialog.closeDialog()
  if (!shownGroup) open()
  // The phone has the data of a part once its group is loaded; web pages ask the server for them.
  else if (browserData.mobileMode) coordinator().constructionGroupSelected(shownGroup, highlighted, null, open)
  else {
    coordinator().constructionGroupSelected(shownGroup, highlighted)
    open()
  }
}

/** Lets the user choose one of several groups that show the part. */
function chooseGroup(x: number, y: number, choose: (group: GroupKey) => void): void {
  const entries = dialog.selGroups!.map((key) => ({ message: `*${nameOfGroup(key)}`, function: () => choose(key) }))
  contextMenuHelper.createMenu(dialog.$dialog!.closest('dialog')!, x, y, entries)
}

const hasSeveralGroups = (): boolean => (dialog.selGroups?.length ?? 0) > 1
const onlyGroup = (): GroupKey | null => dialog.selGroups?.[0] ?? dialog.selGroup ?? null

export const hits = {
  selectExtEntry(_event, _table, _type, [index]) {
    const hit = dialog.extSearchData[index!]
    // A double click selects its row again when the dialog may be closed.
    if (!hit) return
    const { dvnLeft, dvnRight, group, groups, desc, partNos } = hit
    const selDvn = dvnLeft || dvnRight
    Object.assign(dialog, { selDvn, selGroup: group, selGroups: groups, selDesc: desc, selPartNos: partNos })
    setEnabled({ show: group !== 0, addManual: !configurationData.readOnly, add: Boolean(selDvn) })
  },

  deselectExtEntry() {
    if (dialog.$dialog) setEnabled({ show: false, addManual: false, add: false })
  },

  doubleclick({ clientX, clientY }) {
    // Only a line of one's own could come of it.
    if (!dialog.selDvn && configurationData.readOnly) return
    const group = onlyGroup()
    if (hasSeveralGroups()) chooseGroup(clientX, clientY, openPart)
    else if (group !== null) openPart(group, dialog.selGroup ?? group)
  },

  showPartGroup() {
    const show = (group: GroupKey): void => {
      dialog.closeDialog()
      coordinator().constructionGroupSelected(group, dialog.selDvn)
    }
    const group = onlyGroup()
    if (hasSeveralGroups()) {
      const { left, bottom } = dialog.$dialog!.closest('dialog')!.getBoundingClientRect()
      chooseGroup(left + 15, bottom - 5, (chosen) => {
        coordinator().showGroupGraphic()
        show(chosen)
      })
    } else if (group !== null) show(group)
  },

  openExtendedSelection() {
    const { selGroup, selDvn } = dialog
    if ((selGroup ?? null) !== null && selDvn) openPart(selGroup!, selGroup!, null)
  },

  openManualInput() {
    if (typeof dialog.selDesc !== 'string') return
    dialog.closeDialog()
    addManually()
  },
} satisfies Partial<PartSearchDialog>
