import { postAction } from '../../../../global/postAction.ts'
import type { SparePartRow } from '../chapters/spareParts/records.ts'
import { resultPage } from '../page.ts'
import { resultGridOf } from '../resultGrid.ts'
import type { ChangedPrice } from './records.ts'

export const componentName = 'vehicleRepair.calculationResultPage'

/** The row of a grid of parts from which the search was opened. */
export interface PartPlace {
  rc: string
  dvn: number | string
  rowIndex: string
  tableId: string
}

export const withoutBlanks = (text = ''): string => text.replaceAll(/\s/g, '')

/**
 * `price` is "NaN" when there is none. Gives false when there is nothing to change; rejects when the server refuses, of which the
 * user has been told.
 */
export async function changeSparePartPrice(
  part: { etn?: string; merk?: string },
  { rc, dvn, rowIndex, tableId }: PartPlace,
  price: string,
): Promise<boolean> {
  const etn = withoutBlanks(part.etn)
  const etnOld = withoutBlanks(resultGridOf<SparePartRow>(tableId)?.rows[Number(rowIndex)]?.capmEt)
  const notSame = etn && etnOld && !etn.includes(etnOld) && !etnOld.includes(etn)
  if (!notSame && price === 'NaN') return false
  const fields = { etn, merk: part.merk ?? '', rc, dvn, etnOld, price, notSame }
  const changed = await postAction<ChangedPrice>({ componentName, action: 'changeSparePartPrice', ...fields })
  resultPage().fillChangedValues(rowIndex, etn, changed.price, tableId)
  return true
}
