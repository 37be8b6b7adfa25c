/** What the dialogs of a part tell and ask the portal for repair manuals. */
import { browserData } from '../model/browserData.ts'
import type { Dvn, GraphicEntry, Maybe } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'

const componentName = 'vehicleRepair.zavodiDudez'

function partNumberOf(dvn: Dvn): string | null {
  const part = selectablePartsData.partsByDvn[dvn]
  if (Number(part?.dvnLeft) === Number(dvn)) return part?.partNoLeft ?? null
  return Number(part?.dvnRight) === Number(dvn) ? (part?.partNoRight ?? null) : null
}

/** The portal looks for the parts that were worked on last. Whether it hears of them is no matter of the user's, whose work is saved. */
export function tellPortal(entries: GraphicEntry[]): void {
  if (browserData.mobileMode) return
  for (const entry of entries) {
    if (entry.dvn) entry.partNoLeft = partNumberOf(entry.dvn)
    if (entry.dvn2) entry.partNoRight = partNumberOf(entry.dvn2)
  }
  zavInstance.zavodidudezSelectedData = entries
  zavInstance.ajaxCall(
    { componentName, action: 'rpBuildListOfEntriesToJson', rpListOfEntries: JSON.stringify(entries) },
    { type: 'POST', global: false, fail: console.warn },
  )
}

export function countManuals(entry: Maybe<GraphicEntry>, show: (count: string) => void): void {
  zavInstance
    .ajaxCall<string | number>(
      { componentName, action: 'rpGetAmountOfFoundRepairManuals', query: JSON.stringify(entry) },
      { type: 'POST', dataType: 'text', global: false, fail: console.warn },
    )
    .done((answer) => show(String(answer).replace('.0', '').replaceAll('"', '')))
}
