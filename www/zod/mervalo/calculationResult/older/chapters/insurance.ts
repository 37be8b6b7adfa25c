/*
 * Fills the insurance panel with a table of the insurance data and, where the flags ask for them,
 * the addresses of the opponent and of a manually entered insurer.
 */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter, inCell, pair, toHdr } from '../cells.ts'
import { resultData } from '../page.ts'
import type { InsuranceRecord } from '../records.ts'
import { showAddress } from './parties.ts'

/**
 * The first three rows hold two pairs of label and value, the last three only one.
 */
const rowsOf = (insurance: InsuranceRecord) => [
  [
    ...pair('vehicleRepair.lbl.insurance', insurance.insuranceName),
    ...pair('vehicleRepair.lbl.accident.date', insurance.cavdDatumScha),
  ],
  [
    ...pair('vehicleRepair.lbl.insuranceNumber', insurance.cavdVersschNr),
    ...pair('vehicleRepair.lbl.dateInspection', insurance.cavdDatumBesi),
  ],
  [
    ...pair('vehicleRepair.lbl.lossNumber', insurance.cavdSchadenNr),
    ...pair('vehicleRepair.lbl.damageType', insurance.damageType),
  ],
  pair('vehicleRepair.lbl.insuranceType', insurance.insuranceType),
  pair('vehicleRepair.lbl.franchise', insurance.franchise),
  pair('vehicleRepair.lbl.transferDeclaration', insurance.transferDeclaration),
]

export function renderInsuranceChapter(): void {
  // Without insurance data the table is still drawn from an empty record.
  const insurance = resultData().insurance ?? {}
  const { hasAddressDataOpponent, opponent, printManualInsuranceData, address } = insurance
  const insurerTitle = printManualInsuranceData && cellTable([[toHdr(message('vehicleRepair.lbl.manualInsurance'))]])
  // Built whether or not it is needed, hence the `?.`; it gets into the panel only with
  // `hasAddressDataOpponent`.
  const opponentBlock = markup`<h3 class="resultItemTitelLevel0">${opponent?.cavdKzVersUm}</h3><div id="pnlOpponentAddress"></div>`
  fillChapter(
    'pnlInsurance',
    markup`${inCell('insurChTable', cellTable(rowsOf(insurance)))}
      <div id="pnlInsuranceAddressTitle">${insurerTitle}</div>
      <div id="pnlInsuranceAddress"></div>
      ${hasAddressDataOpponent && opponentBlock}`,
  )
  // The addresses come after `fillChapter` because their containers are created by its markup. The
  // opponent's container exists only under the same flag that is tested here.
  if (hasAddressDataOpponent) showAddress(opponent, 'opponent', 'pnlOpponentAddress')
  if (printManualInsuranceData) showAddress(address, 'insuranceAddress', 'pnlInsuranceAddress')
}
