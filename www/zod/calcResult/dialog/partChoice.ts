/**
 * The table in which the user chooses, for each spare part, the maker's own or one of its alternatives; below it the sums of the
 * choice. Rows that a search hides leave the page, so the choice is kept here and never read from their buttons.
 */
import type { Options } from 'datatables.net'
import './partChoice.css'
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { createGrid, gridDefaults } from '../../global/widgets/grid.ts'
import type { Grid, GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'

/** What the table has to know of a row. */
export interface ChoiceFacts {
  /** The name of the radio buttons of a part and its alternatives. */
  group: string
  /** For those who hear the page. */
  label: string
  isAlternative: boolean
  /** The server would choose it by itself. */
  isAutomatic: boolean
  isUsersChoice?: boolean
  /** "spoPartRow" is added for an alternative; "noSavings" shows the cell of class `spoSavings` in red. */
  classes: string[]
}

interface ChoiceSum<Row> {
  id: string
  /** A message key. */
  label: string
  text(chosenAlternatives: Row[]): string
}

interface PartChoiceOptions<Row> {
  tableId: string
  /** Each part is followed by its alternatives. */
  rows: readonly Row[]
  factsOf(row: Row): ChoiceFacts
  /** Those behind the radio button. */
  columns: readonly GridColumn<Row>[]
  sums: readonly ChoiceSum<Row>[]
  /** Stands beside the search field. */
  toolbar?: Markup
  /** In place of the standard texts. The library takes them for markup. */
  language?: Options['language']
}

export interface PartChoice<Row> {
  grid: Grid<Row>
  chosenAlternatives(): Row[]
}

/** The user's own choice counts before the server's, and that before the maker's part. */
function firstChoice<Row>({ rows, factsOf }: PartChoiceOptions<Row>): Map<string, Row> {
  const rising: ((facts: ChoiceFacts) => boolean | undefined)[] = [
    (facts) => !facts.isAlternative,
    (facts) => facts.isAutomatic,
    (facts) => facts.isUsersChoice,
  ]
  const candidates = rising.flatMap((applies) => rows.filter((row) => applies(factsOf(row))))
  return new Map(candidates.map((row) => [factsOf(row).group, row]))
}

const radioButton = ({ group, label, isAlternative }: ChoiceFacts): Markup =>
  markup`<input type="radio" name="${group}" class="part${isAlternative && ' amPart'}" aria-label="${label}">`

/** Fills an element of the page, such as the content of a dialog with a height of its own. */
export function createPartChoice<Row>(holder: HTMLElement, options: PartChoiceOptions<Row>): PartChoice<Row> {
  const { tableId, rows, factsOf, columns, sums, toolbar, language } = options
  const chosen = firstChoice(options)
  const chosenAlternatives = (): Row[] => [...chosen.values()].filter((row) => factsOf(row).isAlternative)
  const legend = rows.some((row) => factsOf(row).isAutomatic) && message('vehicleRepair.lbl.spo.autoSelected')

  holder.classList.add('partChoice')
  setMarkup(
    holder,
    markup`<table id="${tableId}"></table><div class="spoSums">${legend && markup`<p class="spoAutoSelected">${legend}</p>`}<dl>${sums.map(
      ({ id, label }) => markup`<div><dt>${message(label)}</dt><dd id="${id}"></dd></div>`,
    )}</dl></div>`,
  )
  const table = holder.querySelector('table')!
  const elements = new Map<Row, HTMLTableRowElement>()
  const grid = createGrid<Row>(table, {
    rows,
    toolbar,
    language: { ...gridDefaults().language, ...language },
    searching: true,
    ordering: false,
    deferRender: false,
    columns: [{ searchable: false, render: (_, __, row) => radioButton(factsOf(row)) }, ...columns],
    createdRow(node, _, index) {
      const [row, element] = [rows[index]!, node as HTMLTableRowElement]
      const { classes, isAlternative, isAutomatic } = factsOf(row)
      element.classList.add(...classes, ...(isAlternative ? ['spoPartRow'] : []))
      element.cells[0]!.classList.toggle('spoAutoSelected', isAutomatic)
      elements.set(row, element)
    },
  })

  function showChoice(): void {
    for (const [row, element] of elements)
      element.querySelector('input')!.checked = chosen.get(factsOf(row).group) === row
    for (const { id, text } of sums) holder.querySelector(`#${id}`)!.textContent = text(chosenAlternatives())
  }

  // The arrow keys of a radio group click too.
  table.addEventListener('click', ({ target }) => {
    const row = rows[grid.indexOf(target as Element)]
    if (!row || (target as Element).closest('button')) return
    chosen.set(factsOf(row).group, row)
    showChoice()
  })
  const search = holder.querySelector('.dt-search input')!
  search.ariaLabel = message('zozavarudu.lbl.tableSearch')
  // Return in the search field must not confirm the dialog.
  search.classList.add('calcResultHandleReturn')
  showChoice()
  return { grid, chosenAlternatives }
}
