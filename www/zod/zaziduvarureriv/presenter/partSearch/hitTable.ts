import type { Api, Options } from 'datatables.net'
import { use, withModule } from '../../../modules.ts'

/** The library of the tables is large, and the part selection opens without it. Whatever fills a table goes through here. */
export const withTables = (go: () => void): void => withModule('zod.util.dataTableHelper', go)

/** Rows that are drawn at a time. A common word finds a thousand parts, and drawing them all would take seconds. */
const portion = 20

interface Listeners<Row> {
  select(row: Row): void
  deselect(): void
  doubleclick(event: MouseEvent): void
}

/** A table of hits, of which one can be selected. Places count the rows as they are sorted. */
export class HitTable<Row> {
  #api: Api<Row> | null = null
  #count = 0

  constructor(
    readonly element: HTMLElement,
    private readonly options: () => Options,
    private readonly listeners: Listeners<Row>,
  ) {}

  get count(): number {
    return this.#count
  }

  /** -1 when no row is selected. */
  get selectedPlace(): number {
    const selected = this.#api?.rows({ selected: true }).indexes().toArray()[0]
    return selected === undefined ? -1 : this.#indexes().indexOf(selected)
  }

  get selectedRow(): HTMLElement | null {
    return this.element.querySelector('tr.selected')
  }

  /** Making the table takes longer than filling it. */
  prepare(): Api<Row> {
    return (this.#api ??= this.#create())
  }

  fill(rows: readonly Row[]): void {
    this.#count = rows.length
    if (!this.#api && rows.length === 0) return
    const api = this.prepare()
    api.clear().rows.add([...rows])
    api.page.len(portion).draw()
  }

  select(place: number): void {
    this.#drawUpTo(place + 1)
    this.#api?.row(this.#indexes()[place]!).select()
  }

  deselect(): void {
    this.#api?.rows({ selected: true }).deselect()
  }

  /** Draws further rows when the last ones come near this height in the window. */
  drawDownTo(y: number): void {
    if (this.#api && this.element.checkVisibility() && this.element.getBoundingClientRect().bottom < y)
      this.#drawUpTo(this.#api.page.len() + 1)
  }

  #drawUpTo(count: number): void {
    const drawn = this.#api?.page.len() ?? Infinity
    if (drawn < Math.min(count, this.#count)) this.#api!.page.len(count + portion).draw('page')
  }

  #indexes(): number[] {
    return this.#api?.rows({ order: 'current' }).indexes().toArray() ?? []
  }

  #create(): Api<Row> {
    const dataTableHelper = use('zod.util.dataTableHelper')
    const api = dataTableHelper.createTable<Row>(this.element, {
      searching: false,
      paging: true,
      pageLength: portion,
      // Left to itself the library compares by locale as soon as it sees an umlaut, which takes seconds for many hits.
      columnDefs: [{ targets: '_all', type: 'string', orderSequence: ['asc', 'desc'] }],
      layout: { topStart: null, topEnd: null, bottomStart: null, bottomEnd: null },
      // The first hit is selected by itself, and a tap on it must not take the buttons away.
      select: { style: 'single', toggleable: false },
      ...this.options(),
    } as Options)
    api.on('select', (_event, _table, _type, [index]: number[]) => this.listeners.select(api.row(index!).data()))
    api.on('deselect', () => this.listeners.deselect())
    dataTableHelper.addDblClick(api as Api, (event) => this.listeners.doubleclick(event))
    dataTableHelper.addHeaderTooltips(this.element.id)
    return api
  }
}
