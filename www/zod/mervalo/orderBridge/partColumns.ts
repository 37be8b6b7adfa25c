/** The columns that the lists of ordered parts have in common. */
import { action, defineActions } from '../../global/actions.ts'
import { markup, type Markup } from '../../global/markup.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import './tables.css'

interface Part {
  isInCadv?: boolean
}

/** Draws a process number, as a link into the part selection where the page has one. */
export type DvnCell = (
  dvn: number | undefined,
  part: Part,
  isReadonly: boolean,
) => Markup | string | number | null | undefined

/** That of the newer result page. */
export const linkedDvn: DvnCell = (dvn, { isInCadv }, isReadonly) =>
  dvn && isInCadv && !isReadonly
    ? markup`<a href="#" title="${message('mervalo.lbl.jumptoConstructionGroup')}"${action('orderBridge.jump', dvn)}>${dvn}</a>`
    : dvn

defineActions({
  'orderBridge.jump'([dvn], { event }) {
    event.preventDefault()
    use('vehicleRepair.calcResultMain').dvnLinkFunction(Number(dvn))
  },
})

export const partColumns = <Row extends Part>(
  dvnMember: string,
  dvnCell: DvnCell,
  isReadonly = false,
): GridColumn<Row>[] => [
  {
    data: dvnMember,
    title: message('vehicleRepair.lbl.processNumber'),
    className: 'dt-center',
    width: '96px',
    render: (dvn: number | undefined, _purpose, part) => dvnCell(dvn, part, isReadonly) ?? '',
  },
  { data: 'partNumber', title: message('vehicleRepair.lbl.sparePartNumber'), className: 'dt-center', width: '120px' },
  { data: 'description', title: message('vehicleRepair.lbl.processName') },
  { data: 'quantity', title: message('vehicleRepair.lbl.quantity'), className: 'dt-right', width: '64px' },
  { data: 'listPrice', title: message('vehicleRepair.lbl.price'), className: 'dt-right', width: '80px' },
]

/** The label fills the cell, so that a finger finds the box. */
export const boxColumn = <Row>(box: (row: Row, index: number) => Markup, title?: Markup): GridColumn<Row> => ({
  title,
  className: 'dt-center orderBox',
  width: '44px',
  render: (_data, _purpose, row, { row: index }: { row: number }) => markup`<label>${box(row, index)}</label>`,
})

export const tickedIn = (table: Element): number[] =>
  [...table.querySelectorAll<HTMLInputElement>('tbody input:checked')].map(({ value }) => Number(value))
