/** What the part selection does when the user taps something in a result. */
import type { ResultRow, SelectionKind } from '../../../calcResult/model/records.ts'
import { appendBoxes } from '../../../calcResult/util/calcResultHelper/toggles.ts'
import { use, withModule } from '../../../modules.ts'
import { changePosition } from '../../controller/positionsController/store.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Tab } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { discountWith } from '../../model/partDiscountFormula.ts'
import { partOrigins } from '../../model/partOriginsFormula.ts'
import type { GroupKey } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { boxesOf } from './boxes.ts'
import { pending, setTick } from './pending.ts'
import { storedOf } from './rowPositions.ts'

const coordinator = () => use('zod.controller.mainEventController')

/** Without a number and a price the position returns to its own part. That keeps its discount at another price, too, unless it is used. */
function takePart(row: ResultRow, partNumber: string | null, price: number | null, isOwnNumber: boolean): void {
  // An answer of the server may have renumbered the positions while the dialog was open.
  const position = storedOf(row, 'E')
  if (!position) return
  const partNumberOrigin = partNumber === null ? partOrigins.catalogue : partOrigins.chosen
  const discount = discountWith(position, isOwnNumber ? null : partNumber, price)
  changePosition(position, { partNumber, price, partNumberOrigin, ...discount })
  const calculation = use('zod.controller.calculationController')
  // One call for the change and the calculation.
  calculation.startSaveBatch()
  coordinator().positionsModified()
  calculation.endSaveBatch()
  void calculation.recalculate(true)
}

/** A part is known only once its drawing was loaded; until then its positions tell where it was chosen. */
function groupOf(dvn: number): GroupKey | null {
  const positions = Object.values(positionsData.positionsByProcessNumber[dvn] ?? {})
  const groups = [selectablePartsData.partsByDvn[dvn]?.constGrp, ...positions.map((own) => own?.constructionGroupKey)]
  return groups.find((group) => group && vehicleDependentData.getNameForGroup(group) !== undefined) ?? null
}

const isReplaced = (row: ResultRow): boolean => row.repairCodeInternal === 'E' && storedOf(row) !== null

export const hooks = {
  dvnLinkCheckFunction: (dvn: number): boolean => groupOf(dvn) !== null,

  dvnLinkFunction: (dvn: number): void => coordinator().constructionGroupSelected(groupOf(dvn), dvn),

  messageTargetFunction: (target: string): void => coordinator().switchToTab(target as Tab),

  posSelRenderer(cell: HTMLElement, kind: SelectionKind, row: ResultRow): void {
    if (configurationData.readOnly) return
    const boxes = boxesOf(kind, row).map(({ id, list }) => ({
      id,
      takesOver: list.endsWith('ToAdd'),
      isTicked: pending[list].includes(row),
      setTicked: (isTicked: boolean) => setTick(list, row, isTicked),
    }))
    appendBoxes(cell, boxes, () => coordinator().updateButtons())
  },
}

/** Only the application server knows other parts, and which result is billed. */
export const webHooks = {
  /** The chosen result is the one that is billed. */
  typeChosenFunction(amounts: object): void {
    Object.assign(calculationResultData, amounts)
    coordinator().updateResult()
  },

  partNoLinkCheckFunction(row: ResultRow): boolean {
    const { vehicleType } = vehicleDependentData
    return !configurationData.readOnly && vehicleType >= 1 && vehicleType <= 4 && isReplaced(row)
  },

  partNoLinkFunction(row: ResultRow): void {
    if (!isReplaced(row)) return
    withModule('calcResult.dialog.alternativePartDialog', (dialog) =>
      dialog.openDialog(
        dialogHelper,
        Number(row.processNoInternal),
        row.partNoInternal,
        row.pricePerUnit,
        (...chosen) => takePart(row, ...chosen),
      ),
    )
  },
}
