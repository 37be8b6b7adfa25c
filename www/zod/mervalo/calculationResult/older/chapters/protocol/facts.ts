/** The protocol's main table: who has calculated which vehicle, and with what. */
import { markup, type Markup, type MarkupValue } from '../../../../../global/markup.ts'
import type { CellRecord } from '../../../../../global/templates.ts'
import { message } from '../../../../../global/zavInstance.ts'
import type { FactValue } from '../../../../templates/factTable.ts'
import { pair, toColValue, toHdr } from '../../cells.ts'
import { resultData } from '../../page.ts'
import { renderProtocolRepairPosInCadv } from './positions.ts'
import { renderProtocolLacquer, renderSurchargeDiscountTbl, renderWorkLevelsData } from './rates.ts'
import { gridClasses, tableOf, type Row } from '../plainTable.ts'

const lineBreak = markup`<br>`
/**
 * The break comes before a part, at the indexes 9, 18 and so on.
 */
const partsInALine = 9

/**
 * Label and value fill the same four columns as a row of two pairs: one cell plus one that spans
 * three. The id goes to the value's cell, by which a table nested in it can be found.
 */
const wide = (label: MarkupValue, value: MarkupValue, id?: string): CellRecord[] => [
  toHdr(label),
  { ...toColValue(value), colspan: 3, id },
]

/**
 * These seven rows stand whatever the record holds; a value that is not there leaves its cell
 * empty. The main table begins with them.
 */
function identityRows(): Row[] {
  const { protocol = {}, contract, vehicle, lacquerMethodLabel } = resultData()
  const { manufacturer, manufacturerNo } = protocol
  return [
    [
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolCustomerNumber', protocol.customerNumber),
      ...pair('vehicleRepair.lbl.partsAcquisitionPartnerLogin', protocol.userName),
    ],
    [
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolCafiName', contract?.cafiName),
      ...pair('vehicleRepair.th.eventCreateDate', contract?.cafiZpErst),
    ],
    [
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolVersion', protocol.serviceVersion),
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolDbVersion', protocol.dataVersion),
    ],
    [
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolHstDescription', [
        manufacturer,
        manufacturerNo && `( ${manufacturerNo} )`,
      ]),
      ...pair('vehicleRepair.lbl.calculationResultPageProtocolTyp', [protocol.modelMainType, protocol.modelSubType]),
    ],
    [...pair('common.lbl.zavECode', typed(vehicle?.zavECode)), ...pair('common.lbl.VIN', typed(vehicle?.vin))],
    [
      ...pair('vehicleRepair.lbl.registrationNumber', typed(vehicle?.regNumber)),
      ...pair('vehicleRepair.lbl.priceDate', protocol.priceDate),
    ],
    [
      ...pair('vehicleRepair.lbl.lacquerType', [protocol.caffLackartId, ' ', protocol.caffLackart]),
      ...pair('vehicleRepair.lbl.lacquerMethod', lacquerMethodLabel),
    ],
  ]
}

/** The vehicle's record comes encoded, since its own chapter takes it as markup. Tags in it stay text here. */
function typed(value: FactValue): string {
  // Must happen before parsing, or a tag would be read as an element and its name lost from the
  // text. 'K&#38;B <u>' becomes 'K&#38;B &lt;u>', which parses to 'K&B <u>'. Null and undefined
  // give an empty text.
  const encoded = String(value ?? '').replaceAll('<', '&lt;')
  return new DOMParser().parseFromString(encoded, 'text/html').body.textContent
}

/**
 * The lacquer method chooses the rows: one for CZ, two for CESVIMAP, none for others or when no
 * method is given.
 */
function methodRows(): Row[] {
  const { protocol = {}, lacquering } = resultData()
  const constants = pair('common.lbl.calculationWithoutConstantsAbbr', protocol.lacquerCalcWithouthConstants)
  if (lacquering?.lacquerMethod === 'CZ') return [constants]
  if (lacquering?.lacquerMethod !== 'CESVIMAP') return []
  return [
    [...constants, ...pair('vehicleRepair.lbl.scratchResistCoating', protocol.lacquerScratchProofCesvimap)],
    wide(message('vehicleRepair.lbl.materialGrams'), protocol.cesvimapLacquerAmountsString),
  ]
}

function equipmentRows(): Row[] {
  const { protocol = {} } = resultData()
  // Null or undefined passes through as the row itself and is dropped by `tableOf`. An empty list
  // is truthy, so its label stays with an empty value.
  const listed = (key: string, entries?: string[] | null): Row =>
    entries &&
    wide(
      message(key),
      entries.map((entry) => [entry, lineBreak]),
    )
  // Index 0 is excluded because 0 % 9 is 0 too and would open the cell with a break. With ten
  // parts the one break falls before the tenth, at index 9.
  const parts = protocol.optionalParts?.map((part, index) => [
    index > 0 && index % partsInALine === 0 && lineBreak,
    `${part}\u00A0\u00A0`,
  ])
  // `parts` follows the same rule as `listed`: no list gives no row, an empty one gives the label
  // alone.
  return [
    [
      ...pair('vehicleSelection.lbl.constructionTime', protocol.cafhBz),
      ...pair('common.lbl.lacquerAdditionUnit', protocol.protocolLacquerAddtionalUnit?.join(',')),
    ],
    listed('vehicleRepair.lbl.calculationResultPageProtocolEquipments', protocol.protocolEquipments),
    listed(
      'vehicleRepair.lbl.calculationResultPageProtocolEquipmentsUniversalSubTypC',
      protocol.protocolEquipmentsUniversalSubTypC,
    ),
    parts && wide(message('vehicleRepair.lbl.calculationResultPageProtocolOptionalparts'), parts),
  ]
}

/**
 * The rows whose values are tables of their own. Labels are put together first, with the time
 * units in brackets where the summary names them.
 */
function tableRows(): Row[] {
  const { protocol = {}, summary = {} } = resultData()
  const units = summary.workTimeUnitInfo
  const remuneration = [message('vehicleRepair.lbl.remuneration'), !!units && [lineBreak, `(${units})`]]
  const lacquering = [message('vehicleRepair.lbl.lacquering'), lineBreak, !!units && `(${units})`]
  const counted = message('vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsInCadv_1')
  // The count stands in brackets below the title. Without one the brackets hold just the word that
  // follows it.
  const positions = [
    message('vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsInCadv'),
    lineBreak,
    `(${protocol.protocolCadvCount ?? ''}\u00A0${counted})`,
  ]
  const surcharges = message('vehicleRepair.lbl.surchargeDiscountTitle')
  // Flags decide whether a row stands, and its table is built only then. If the renderer returns
  // undefined for lack of values, the label remains beside an empty cell. For the paint type just
  // the code '00' removes the row, so a record without any code keeps it.
  return [
    protocol.isVvdEventOwnBrand && wide(remuneration, renderWorkLevelsData(), 'protocolWorkLevelTbl'),
    protocol.caffLackartId !== '00' && wide(lacquering, renderProtocolLacquer(), 'protocolLacquerTbl'),
    wide(positions, renderProtocolRepairPosInCadv(), 'protocolRepairPosInCadvTbl'),
    summary.hasSummarySurchargesDiscounts &&
      wide(surcharges, renderSurchargeDiscountTbl(), 'protocolSurchargeDiscountTbl'),
  ]
}

/**
 * The groups are joined in a fixed order, and `tableOf` removes the entries that are not rows. The
 * nested tables come last; their grids are still empty at this point.
 */
export const mainTable = (): Markup =>
  tableOf([...identityRows(), ...methodRows(), ...equipmentRows(), ...tableRows()], {
    id: 'protocolChTable',
    class: `${gridClasses} iceZavTbl`,
  })
