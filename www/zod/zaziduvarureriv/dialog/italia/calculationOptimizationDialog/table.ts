/*
 * Builds the table in which the user picks between original parts and their alternatives. The rows
 * go to `createPartChoice` together with the columns, the facts about each row and the texts of
 * three sums. The grid that comes back then gets a filter for parts without alternatives and a
 * click handler for the info buttons. The choice is returned so that the caller can ask it for the
 * chosen alternatives.
 */
import './table.css'
import { createPartChoice, type ChoiceFacts, type PartChoice } from '../../../../calcResult/dialog/partChoice.ts'
import { dialogHelper } from '../../../../calcResult/util/dialogHelper.ts'
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import type { GridColumn } from '../../../../global/widgets/gridTypes.ts'
import { colon, message } from '../../../../global/zavInstance.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { kinds, type Availability, type PartRow } from './rows.ts'

const text = (name: string): string => message(`vehicleRepair.lbl.calculationOptimizer.${name}`)
const isAlternative = ({ kind }: PartRow): boolean => kind === kinds.alternative

/**
 * The key type takes null and undefined too, so a row without availability can be looked up
 * directly; it finds nothing and its cell stays empty.
 */
const availabilities = new Map<Availability | null | undefined, string>([
  ['Available', 'available'],
  ['In order', 'inOrder'],
  ['Unavailable', 'unavailable'],
])

function renderAvailability({ availability }: PartRow): Markup {
  const name = availabilities.get(availability)
  return name
    ? markup`<span role="img" data-availability="${name}" title="${text(name)}" aria-label="${text(name)}"></span>`
    : noMarkup
}

const renderInfoButton = (row: PartRow): Markup =>
  isAlternative(row)
    ? formattingHelper.getSvgImage('buttons', 'btnInfo', {
        title: 'vehicleRepair.message.info.title',
        cssClass: 'spoInfo btnFlat24',
      })
    : noMarkup

/** Also says in words what the row tells by a colour. */
function showInformation({ partNumber, description, manufacturer, distributor, availability }: PartRow): void {
  const name = availabilities.get(availability)
  // Missing facts are filtered out before joining, so no separator is left standing alone.
  const facts = [
    description,
    manufacturer && `${text('manufacturer')}${colon()} ${manufacturer}`,
    distributor && `${text('distributor')}${colon()} ${distributor}`,
    name && text(name),
  ]
  dialogHelper.showMessage(`*${facts.filter(Boolean).join(' · ')}`, `*${partNumber}`)
}

/**
 * The field name is also the last part of the caption's message key, so a new column needs a text
 * of that name. `more` is spread last and can replace the caption.
 */
const column = (data: keyof PartRow, more?: GridColumn<PartRow>): GridColumn<PartRow> => ({
  data,
  title: text(data),
  ...more,
})

/**
 * A function, so the captions are looked up when the table is built and not when the module loads.
 */
const columns = (): GridColumn<PartRow>[] => [
  column('dvn'),
  column('partNumber', { className: 'altPartsNumber' }),
  column('description'),
  column('manufacturer'),
  column('distributor'),
  column('price', { className: 'dt-right', render: (price: number) => formattingHelper.formatCurrency(price) }),
  column('quality'),
  column('savings', {
    className: 'dt-right spoSavings',
    // Savings of 0 leave the cell empty like missing ones, while negative savings are shown.
    render: (_, __, { savings }) => (savings ? formattingHelper.formatCurrency(savings) : ''),
  }),
  column('availability', { searchable: false, render: (_, __, row) => renderAvailability(row) }),
  { title: 'Info', width: '44px', searchable: false, render: (_, __, row) => renderInfoButton(row) },
]

/**
 * A part and its alternatives have the same `rowNo` and so land in one group: all rows of number 3
 * get `rbtn3`. Savings of -20 add the class `noSavings`, savings of 0 do not.
 */
function factsOf(row: PartRow): ChoiceFacts {
  const { rowNo, partNumber, description, selected, userSelected, savings = 0, noAlternatives } = row
  const marks = {
    spoOE: !isAlternative(row),
    spoAM: isAlternative(row),
    noSavings: savings < 0,
    noalternatives: noAlternatives,
  }
  return {
    group: `rbtn${rowNo}`,
    label: `${description ?? ''} ${partNumber}`,
    isAlternative: isAlternative(row),
    isAutomatic: Boolean(selected),
    isUsersChoice: userSelected,
    classes: Object.entries(marks).flatMap(([name, applies]) => (applies ? name : [])),
  }
}

/**
 * A row without the field counts as 0, as originals do for savings.
 */
const sumOf = (rows: PartRow[], member: 'price' | 'savings'): number =>
  rows.reduce((total, row) => total + (row[member] ?? 0), 0)

export function buildAltPartsTable(holder: HTMLElement, rows: PartRow[]): PartChoice<PartRow> {
  const { formatCurrency } = formattingHelper
  // Summed once, since this total does not depend on what is chosen.
  const originals = sumOf(
    rows.filter((row) => !isAlternative(row)),
    'price',
  )
  const choice = createPartChoice(holder, {
    tableId: 'tblAltParts',
    rows,
    factsOf,
    columns: columns(),
    toolbar: markup`<label><input type="checkbox" id="cbParts1" checked>${text('onlyPartsWithAlt')}</label>`,
    language: { search: '', searchPlaceholder: text('search'), zeroRecords: text('noRows') },
    sums: [
      { id: 'partsSummary', label: 'vehicleRepair.lbl.spo.sumOeParts', text: () => formatCurrency(originals) },
      {
        id: 'altPartsSummary',
        label: 'vehicleRepair.lbl.spo.sumAlternatives',
        // Worked out from the savings: with originals of 100 and 50, taking an alternative for 80
        // in place of the first saves 20 and gives 150 - 20 = 130. A dearer alternative has
        // negative savings and raises the sum.
        text: (own) => formatCurrency(originals - sumOf(own, 'savings')),
      },
      {
        id: 'altPartsSavings',
        label: 'vehicleRepair.lbl.spo.savings',
        text: (own) => formatCurrency(sumOf(own, 'savings')),
      },
    ],
  })
  const { api, indexOf } = choice.grid
  const filter = holder.querySelector<HTMLInputElement>('#cbParts1')!
  // The fixed search applies besides what the user types into the search field. It reads the
  // checkbox anew for each row at each draw, so a change of the box needs no more than a redraw.
  // The box starts checked, so this first draw already hides the parts without alternatives.
  api.search.fixed('alternatives', (_, row) => !filter.checked || !(row as PartRow).noAlternatives).draw()
  filter.addEventListener('change', () => api.draw())
  // One listener on the holder also serves buttons that a later draw creates. The click may land
  // on something inside the button, hence `closest`. The index refers to `rows`, so that array
  // must keep its order.
  holder.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest('.spoInfo')
    if (button) showInformation(rows[indexOf(button)]!)
  })
  return choice
}
