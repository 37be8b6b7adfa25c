/** The two lists of work whose time and price are those of one piece. */
import { inputTypes, type InputType } from '../../../enum/inputTypes.ts'
import { addDialogData, type ListedProcess } from '../../../model/addDialogData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import type { TableLayout } from '../rowTable.ts'
import { codeColumn, itemTab, nameColumn, newPosition } from './itemTab.ts'

const mechanicWage = 1

/**
 * The numbers are column indexes, and the buttons take column 0. A click on the code therefore
 * sorts by code and then by name, and the table starts out sorted by name.
 */
const layout: TableLayout<ListedProcess> = {
  orderOfButtons: [0, 2, 1],
  columns: [
    [codeColumn, [1, 2]],
    [nameColumn, [2, 1]],
  ],
  firstOrder: 2,
}

const onePiece = (item: ListedProcess, type: InputType): RepairPosition =>
  newPosition(item, {
    type,
    amount: 1,
    processName: item.desc,
    operatingSupplyName: item.descSupply,
    time: item.time,
    price: item.price,
    workType: mechanicWage,
  })

export const iflTab = itemTab<ListedProcess>({
  ...layout,
  prefix: 'ifl',
  name: 'Ifl',
  type: inputTypes.IFL,
  items: () => addDialogData.iflPositions,
  dvnOf: ({ dvn }) => dvn,
  createPosition: (item, done) =>
    done({ ...onePiece(item, inputTypes.IFL), processNumber: item.dvn, processNameTextNumber: item.stnr }),
})

/**
 * Without `dvnOf` a stored position is found again by its description and code. The item's own
 * number isn't passed on to the position either, so description and code have to tell the items
 * apart.
 */
export const refurbishTab = itemTab<ListedProcess>({
  ...layout,
  prefix: 'refurbish',
  name: 'Ref',
  type: inputTypes.TREATMENT,
  items: () => addDialogData.refurbishPositions,
  createPosition: (item, done) => done(onePiece(item, inputTypes.TREATMENT)),
})
