/** The tab of the CZ lacquer method. */
import { giveBack, isBlocked, setAside, setEnabled } from './base/events/fieldState.ts'
import { checkbox, select, type Descriptor, type FactorTab, type LacquerModel } from './costratesBase.ts'
import { plainLacquerTab } from './lacquer/plainTab.ts'

function ownRows(tab: FactorTab, model: LacquerModel): Descriptor[] {
  // A factor without this property gets no options for it.
  if ('colourCount' in tab.factor) tab.offer('colourCount', model.czColorCounters)
  return [
    checkbox('isMultiColoured'),
    select('colourCount', { classL: 'increaseIndentGlas', classE: 'toRight20' }),
    checkbox('isCertifiedMaterials'),
    checkbox('isAntiScratchingCoating'),
  ]
}

/** A stored count stays until the user unticks the box. */
function setupGuiLogic(tab: FactorTab): void {
  // Lets the box switch the number of colours on and off. If either field is absent or the count
  // is locked, no listener is added and the lock stands.
  const [box, count] = [tab.field('isMultiColoured'), tab.field<HTMLSelectElement>('colourCount')]
  if (!box || !count || isBlocked(count)) return
  // At the start only the enabled state follows the box; the value isn't set aside. A loaded 3
  // under an unticked box is therefore saved as 3, becomes null once the user ticks and unticks,
  // and returns with the next tick.
  setEnabled(count, box.checked)
  box.addEventListener('change', () => {
    setEnabled(count, box.checked)
    if (box.checked) giveBack(count)
    else setAside(count)
  })
}

export const czLacquerFactor = plainLacquerTab('CzLacquerFactor', ownRows, setupGuiLogic)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.czLacquerFactor': typeof czLacquerFactor
  }
}
