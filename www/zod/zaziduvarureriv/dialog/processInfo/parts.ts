/** The lower half: the part numbers that the server has for the part. */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use, withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { showListTable } from '../../util/dataTableHelper/listTable.ts'
import { renderers } from '../../util/dataTableHelper/renderers.ts'
import { fillFromServer } from './asking.ts'
import { activePositionOf, defaultEntryOf } from './subject.ts'
import { dialog, inputOf, type ProcessInfo, type SparePartEntry } from './types.ts'

const green = 'zidAdPartInfoGreenSvg'
/**
 * Empty as long as no answer is there, so that the searches below end in -1 instead of failing.
 */
const entries = (): SparePartEntry[] => dialog.data.parts ?? []
const area = (): HTMLElement => inputOf('procInfoParts')!
const formatting = () => use('zod.util.formattingHelper')

/** The entry that the inputs hold. It is fixed when they were typed, and a click then changes nothing. */
let mark: { index: number; isFixed: boolean } | null = null

/** Whether number and price are together those of a part in the list. */
export const isListedPart = ({ partNumber, price }: RepairPosition): boolean => indexOf(partNumber, price) >= 0

const button = (image: string, id: string, titleKey: string): Markup =>
  formatting().getSvgImage('buttons', image, {
    id,
    title: titleKey,
    cssClass: browserData.touch ? 'btnFlat32' : 'btnFlat24',
  })

function drawButtons(entry: SparePartEntry): Markup {
  const { data, positions, rcsSpecific } = dialog
  // The place in the server's list, not in the sorted or filtered table. The ids of the buttons
  // carry it, and `runButton` reads it back from them.
  const index = entries().indexOf(entry)
  // With `rcsSpecific.E` true and no `partSpecific` this is false: data of another series are then
  // not accepted, and the row gets neither the button for using the part nor the default label.
  const counts = Boolean(data.partSpecific) || !rcsSpecific.E
  // Where `positions` is null or the E position is removed, `activePositionOf` gives undefined and
  // the button is left out.
  const isUsable = counts && (data.partHua2 ?? null) !== null && activePositionOf(positions, 'E') !== undefined
  return markup`<div class="zidAdProcessButtons">
    ${isUsable && button('btnCheck', `procInfoUsePart${index}`, 'mervalo.lbl.sparepartPriceInfoUsePart')}
    ${button('btnInfo', `procInfoConditions${index}`, 'mervalo.lbl.sparepartPriceInfoConditions')}
    ${counts && entry === defaultEntryOf(data) && markup`<span id="procInfoDefaultPart">${message('mervalo.lbl.sparepartPriceInfoDefault')}</span>`}
  </div>`
}

function drawPrice(entry: SparePartEntry): Markup {
  // A price of 0 is drawn. Null and undefined leave the cell empty, without the history button,
  // too.
  if ((entry.price ?? null) === null) return markup``
  const id = `procInfoHistory${entries().indexOf(entry)}`
  const history = entry.history && button('btnHistory', id, 'vehicleRepair.lbl.ArchivePriceList')
  return markup`<div class="zidAdProcessButtons">${formatting().formatCurrency(entry.price)}${history}</div>`
}

function showMark(): void {
  for (const index of entries().keys()) {
    const element = inputOf(`procInfoUsePart${index}`)
    if (!element) continue
    // Without a mark, or with index -1, no row is equal to it, and each button found is set back.
    const isMarked = index === mark?.index
    const title = message(isMarked ? 'mervalo.lbl.sparepartPriceInfoUsedPart' : 'mervalo.lbl.sparepartPriceInfoUsePart')
    element.classList.toggle(green, isMarked)
    Object.assign(element, { ariaPressed: String(isMarked), ariaLabel: title })
    element.dataset.title = title
    if (isMarked && mark!.isFixed) element.dataset.status = 'fixed'
    else delete element.dataset.status
  }
}

/**
 * The numbers are compared without outer blanks, the prices exactly, with null and undefined taken
 * as the same. "A1 " at 10 finds the entry "A1" at 10, but not the one at 10.5. Of equal entries
 * the first counts, and -1 means none.
 */
const indexOf = (number: Maybe<string>, price: Maybe<number>): number =>
  entries().findIndex((entry) => entry.no.trim() === number?.trim() && (entry.price ?? null) === (price ?? null))

/**
 * One handler serves the whole table. From the id `procInfoHistory12` it takes `History` and 12
 * and calls `dialog.showPriceHistory(12)`. A click beside the buttons yields an empty id, no match
 * and so no call.
 */
function runButton({ target }: MouseEvent): void {
  const id = (target as Element).closest('button')?.id ?? ''
  const [, name, index] = /^procInfo(UsePart|Conditions|History)(\d+)$/.exec(id) ?? []
  const commands = { UsePart: dialog.usePart, Conditions: dialog.showConditions, History: dialog.showPriceHistory }
  if (name) commands[name as keyof typeof commands](Number(index))
}

export const parts = {
  loadParts() {
    const request = { action: 'getProcessInfoParts', dvn: dialog.dvn, specific: dialog.rcsSpecific.E }
    fillFromServer<SparePartEntry[]>(area(), request, (answer) => {
      // The list is kept in `dialog.data` since `defaultEntryOf` and `isListedPart` look there,
      // too.
      dialog.data.parts = answer
      dialog.showParts()
    })
  },

  showParts() {
    if (!dialog.data.parts) return setMarkup(area(), markup``)
    const standard = defaultEntryOf(dialog.data)
    const stored = activePositionOf(dialog.positions, 'E')
    // Without a stored position the number is undefined, which equals no entry's number, so the
    // index is -1 and nothing is marked.
    mark = { index: indexOf(stored?.partNumber, stored?.price), isFixed: false }
    const table = showListTable(area(), 'procInfoPartsTable', entries(), {
      columns: [
        {
          data: null,
          className: 'zidAdLeft',
          searchable: false,
          orderData: [0, 2],
          // For sorting, the default part counts 1 and the others 2, which puts it on top;
          // `orderData` then goes on with column 2, the part number.
          render: (_data, purpose, entry) => (purpose === 'display' ? drawButtons(entry) : entry === standard ? 1 : 2),
        },
        {
          title: message('vehicleRepair.lbl.processName'),
          data: 'desc',
          render: renderers.renderString,
          orderData: [1, 0, 2],
        },
        { title: message('mervalo.lbl.sparepartPriceInfoEtn'), data: 'no', render: renderers.renderString },
        {
          title: message('mervalo.lbl.sparepartPriceInfoPrice'),
          data: 'price',
          className: 'dt-right',
          orderData: [3, 0, 2],
          render: (price, purpose, entry) => (purpose === 'display' ? drawPrice(entry) : (price ?? 0)),
        },
      ],
      order: [[0, 'asc']],
      select: dialog.callback ? { style: 'single' } : false,
    })
    // Rows that a search hides are not in the page.
    table.on('draw', showMark)
    // The handler above hears the draws from now on, so rows that are already there are marked by
    // this call.
    showMark()
    // Assigned, not added: drawing the parts again replaces the handler, and a click still runs
    // one command.
    area().onclick = runButton
  },

  // A click on the marked entry takes it back: both inputs are emptied and the mark goes. On any
  // other entry the inputs get its number and price.
  usePart(index) {
    const isMarked = mark?.index === index
    if (isMarked && mark!.isFixed) return
    const { no, price } = entries()[index]!
    const texts = { procInfoEpartNumber: no, procInfoEprice: formatting().formatCurrency(price) }
    for (const [id, text] of Object.entries(texts)) {
      const input = inputOf(id)
      if (input) input.value = isMarked ? '' : text
    }
    // Setting `value` by script fires no input event, so `validateSelectedPart` does not run and
    // the mark must be set here.
    mark = isMarked ? null : { index, isFixed: false }
    showMark()
  },

  validateSelectedPart() {
    const price = use('zod.util.inputHelper').getCurrencyInput('procInfoEprice')
    const index = indexOf(inputOf('procInfoEpartNumber')?.value, price)
    // While the inputs still match the marked entry the mark is kept, so one that was set by a
    // click can be clicked away later.
    if (index !== mark?.index) mark = { index, isFixed: true }
    showMark()
  },

  showConditions: (index) =>
    withModule('zod.dialog.processInfoConditions', (conditions) =>
      conditions.showProcessInfoConditions(dialog.dvn, entries()[index]!, dialog.rcsSpecific.E),
    ),

  showPriceHistory: (index) =>
    withModule('zod.dialog.processInfoPriceHistory', (history) =>
      history.showProcessInfoPriceHistory(dialog.dvn, entries()[index]!),
    ),
} satisfies Partial<ProcessInfo>
