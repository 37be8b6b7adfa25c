import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, GraphicEntry, GroupKey, Maybe, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import type { ContextMenuEntry } from '../../util/contextMenuHelper.ts'

export const partOf = (dvn: Maybe<Dvn>): SelectablePart | undefined =>
  dvn ? selectablePartsData.partsByDvn[dvn] : undefined

/** The letter that a part's lacquer methods must hold for the method of the calculation. */
const lacquerLetters: Record<string, string | undefined> = { euro: 'e', azt: 'e', manufacturer: 'h' }

/** Whether the lacquer method of the calculation rules the parts of the entry out. */
export function isDisabledEntry({ dvn, dvn2 }: GraphicEntry): boolean {
  const letter = lacquerLetters[activityRelatedData.getLacquerMethod()]
  if (!letter) return false
  return [partOf(dvn), partOf(dvn2)].some((part) => part && !part.lacquerMethods?.includes(letter))
}

interface OrderableSide {
  dvn: Dvn
  name: string
}

/** The sides of an entry that can be replaced, so that there is a price to tell. */
function orderableSides({ dvn, dvn2, desc, rcsLeft, rcsRight }: GraphicEntry): OrderableSide[] {
  const text = desc ?? ''
  const cut = text.indexOf('@')
  const sides: OrderableSide[] = []
  if (dvn && rcsLeft?.includes('E')) sides.push({ dvn, name: (cut < 0 ? text : text.slice(0, cut)).trim() })
  if (cut >= 0 && dvn2 && rcsRight?.includes('E')) sides.push({ dvn: dvn2, name: text.slice(cut + 1).trim() })
  return sides
}

/** One choice stands in the menu itself and names what it is for; several, or none, go into a sub menu. */
export function choose(
  key: string,
  choices: readonly { name: string; function: ContextMenuEntry['function'] }[],
): ContextMenuEntry {
  const [only] = choices
  if (only && choices.length === 1) return { label: markup`${message(key)} (${only.name})`, function: only.function }
  return { message: key, submenu: choices.map(({ name, ...entry }) => ({ label: markup`${name}`, ...entry })) }
}

export const viewMenu = (): ContextMenuEntry => ({
  message: 'zozavarudu.lbl.view',
  submenu: [
    { message: 'zozavarudu.lbl.zoomIn', function: (coordinator) => coordinator.graphicsZoomIn() },
    { message: 'zozavarudu.lbl.zoomOut', function: (coordinator) => coordinator.graphicsZoomOut() },
    { message: 'zozavarudu.lbl.suitToScreen', function: (coordinator) => coordinator.graphicsFitToScreen() },
  ],
})

/** What can be done with the parts under the pointer. */
export function contextMenuOf(entries: GraphicEntry[], group: GroupKey): ContextMenuEntry[] {
  const menu: ContextMenuEntry[] = []
  if (configurationData.quickSelection)
    menu.push({
      message: 'zozavarudu.lbl.fastPartSelectionTitle',
      function: (coordinator) => coordinator.graphicsPartClicked(null, entries),
    })
  if (!configurationData.isBrisklane() && !configurationData.isRevudade()) {
    const valid = entries.filter((entry) => !isDisabledEntry(entry))
    const selections = valid.map((entry) => ({
      name: (entry.desc ?? '').replace('@', '/'),
      function: ((coordinator) =>
        coordinator.showExtendedPartSelectionWithEntries(null, group, entries, {
          selectedIndex: entries.indexOf(entry),
        })) satisfies ContextMenuEntry['function'],
    }))
    menu.push(choose('zozavarudu.lbl.extentOfDamageGraphicalSelection', selections))
    const parts = valid.flatMap(orderableSides).map(({ dvn, name }) => ({
      name,
      function: ((coordinator) => coordinator.showPartInformation(dvn)) satisfies ContextMenuEntry['function'],
    }))
    if (parts.length > 0 && !browserData.mobileMode) menu.push(choose('zozavarudu.lbl.determinePriceItem', parts))
  }
  return [...menu, viewMenu()]
}
