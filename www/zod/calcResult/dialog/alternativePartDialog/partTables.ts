/** The lists to choose from. The chosen row goes into the fields above them. */
import { createGrid } from '../../../global/widgets/grid.ts'
import { message } from '../../../global/zavInstance.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { fillEntry, inputOf, isSameNumber } from './entry.ts'
import type { Alternative, SearchHit } from './records.ts'

interface Offer {
  partNo: string
  desc: string
  price: number | null
  /** Null where the part has several prices. */
  shownPrice: number | null
}

export function offerOf({ partNo, desc, price }: Alternative): Offer {
  const amount = typeof price === 'string' ? Number.parseFloat(price) : price
  const known = Number.isFinite(amount) ? amount! : null
  return { partNo: partNo ?? '', desc: desc ?? '', price: known, shownPrice: known }
}

export function offerOfHit({ etn, desc, prices }: SearchHit): Offer {
  const offer = offerOf({ partNo: etn, desc, price: prices?.[0] })
  return prices?.length === 1 ? offer : { ...offer, shownPrice: null }
}

/** Gives what fills the table. The row of the current part is marked, which changes nothing in the fields. */
export function createPartTable(
  table: HTMLTableElement,
  currentPartNo: string | null | undefined,
  searching: boolean,
): (offers: readonly Offer[]) => Offer | undefined {
  const { api, setRows } = createGrid<Offer>(table, {
    searching,
    order: [[0, 'asc']],
    select: { style: 'single', info: false, toggleable: false },
    emptyText: message(searching ? 'vehicleRepair.lbl.altPart.none' : 'vehicleRepair.lbl.altPart.notFound'),
    columns: [
      { data: 'partNo', title: message('vehicleRepair.lbl.sparePartNumber'), className: 'dt-left', width: '100px' },
      { data: 'desc', title: message('vehicleRepair.lbl.sparePartsDesc') },
      {
        data: 'shownPrice',
        title: message('vehicleRepair.lbl.sparePartsPrice'),
        className: 'dt-right',
        width: '80px',
        render: (price: number | null) => inputHelper.formatCurrency(price),
      },
    ],
  })
  let isMarking = false
  function takeChosen(): void {
    const offer = api.rows({ selected: true }).data().toArray().at(-1) as Offer | undefined
    if (!offer || isMarking) return
    fillEntry(offer.partNo, offer.price)
    inputOf('partNo').dispatchEvent(new Event('input'))
  }
  api.on('select', takeChosen)
  // A second click on the chosen row brings its values back after they were typed over.
  table.addEventListener('click', ({ target }) => (target as Element).closest('tr.selected') && takeChosen())

  return (offers) => {
    setRows(offers)
    const current = offers.findLast(({ partNo }) => isSameNumber(currentPartNo, partNo))
    isMarking = true
    if (current) api.rows((_index: number, offer: Offer) => offer === current).select()
    isMarking = false
    return current
  }
}
