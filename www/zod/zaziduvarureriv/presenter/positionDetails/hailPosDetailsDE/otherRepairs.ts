/** The hail repairs of the calculation's other parts. Those of the dialog count as they stand there, not as they are stored. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { otherRepairsInDialog } from '../hailPosDetails/hailMap.ts'
import type { HailPanel } from '../hailPosDetails/panel.ts'

const identifierOf = ({ processNumber, processName }: Pick<RepairPosition, 'processNumber' | 'processName'>): string =>
  processNumber ? String(processNumber) : `*${processName ?? ''}`.trim().toUpperCase()

interface OtherRepairs {
  all: RepairPosition[]
  /** In the calculation before the panel's part, in its order. They pay for what is paid once. */
  earlier: RepairPosition[]
}

export function otherRepairsOf(panel: HailPanel): OtherRepairs {
  const own = identifierOf(panel)
  const inDialog = Object.keys(panel.dialogInstance?.positions ?? {})
  // The list is sorted by part.
  const stored = (positionsData.positionsByInputType[inputTypes.HAIL_DAMAGE] ?? [])
    .filter(({ repairCode }) => repairCode === 'I')
    .toSorted((a, b) => a.internalId! - b.internalId!)
  const isInDialog = (repair: RepairPosition) => [own, ...inDialog].includes(identifierOf(repair))
  const all = [...stored.filter((repair) => !isInDialog(repair)), ...otherRepairsInDialog(panel)]
  const order = [...stored.map(identifierOf), ...inDialog, own]
  const placeOf = (repair: RepairPosition) => order.indexOf(identifierOf(repair))
  const earlier = all.filter((repair) => placeOf(repair) < order.indexOf(own))
  return { all, earlier: earlier.toSorted((a, b) => placeOf(a) - placeOf(b)) }
}

/** Stands below the box of what another part pays for. */
export const createPayerHint = (boxId: string, payer: RepairPosition | undefined): Markup | undefined =>
  payer &&
  markup`${inputHelper.startInputRow(`${boxId}Payer`)}<span id="${boxId}Payer" class="zidAdInputHint">${message('zozavarudu.lbl.hailDamagePaidWith')} ${formattingHelper.formatPartName(payer.processName, payer.zodInfo)}</span>${inputHelper.endInputRow()}`
