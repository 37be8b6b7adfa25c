/*
 * Turns the values of table cells into markup for display and hands back the bare value for other
 * purposes, so that 1000 sorts after 200 whatever its formatted text looks like. Each renderer is
 * a drawing function wrapped by one factory, which deals with empty values first. Cells with a
 * link carry the name of an action and its arguments, and the handlers registered at the end run
 * when such a cell is clicked.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { escapeMarkup, Markup, markup, noMarkup } from '../../../global/markup.ts'
import { isAbsent } from '../../../global/values.ts'
import { findMessage } from '../../../global/zavInstance.ts'
import { load } from '../../../modules.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import type { Dvn, GroupKey, Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { formattingHelper } from '../formattingHelper.ts'
import { positionFlagsHelper } from '../positionFlagsHelper.ts'

declare module '../../../global/zavInstance.ts' {
  interface ZavInstance {
    /** What a click on a part's number in the app does, where the page offers something. */
    doDVNMobileButtonClick?(dvn: number): void
  }
}

interface Row {
  type?: Maybe<InputType>
}

/** "display" asks for the cell's markup, every other purpose for the value to sort, search or judge by. */
type Renderer<Value> = <Data extends Maybe<Value>>(
  data: Data,
  type: string,
  row?: Row | object,
  meta?: unknown,
) => Markup | Data | string

/**
 * Wraps a drawing function so that it is called for display only, and never with a value that
 * isEmpty accepts. That check is what makes the cast to Value hold, so a looser isEmpty needs a
 * draw that copes with more.
 */
function createRenderer<Value>(
  draw: (value: Value, row: Row) => Markup,
  isEmpty: (value: Maybe<Value>) => boolean = isAbsent,
  empty = noMarkup,
): Renderer<Value> {
  // Without a row an empty object stands in, because draw may take the row apart.
  return (data, type, row = {}) => {
    if (type === 'display') return isEmpty(data) ? empty : draw(data as Value, row)
    // The table reads texts with character references as markup before it searches them.
    return type === 'filter' && typeof data === 'string' ? escapeMarkup(data) : data
  }
}

const cell = (content: Markup | string, cssClass = 'zidAdTableText'): Markup =>
  markup`<div class="${cssClass}">${content}</div>`

/**
 * Zero counts as no number, also as the text "0", so such cells stay empty.
 */
const isNoDvn = (dvn: unknown): boolean => isAbsent(dvn) || Number(dvn) === 0

/**
 * Links a number only if its part is known and the row is of a graphical or hail damage type; else
 * the number is plain text.
 */
function drawDvnWithLink(dvn: Dvn, { type }: Row): Markup {
  const part = selectablePartsData.partsByDvn[dvn]
  if (!part || (type !== inputTypes.GRAPHICAL && type !== inputTypes.HAIL_DAMAGE)) return cell(String(dvn))
  // A side with 0 is passed over: dvnLeft 0 and dvnRight 12 give 12. If neither side has a number,
  // the group is opened with null.
  const click = action('dataTableHelper.showPart', part.constGrp ?? null, part.dvnLeft || part.dvnRight || null)
  return markup`<div class="zidAdTableText"${click}><span class="calcResultLink">${dvn}</span></div>`
}

function drawRepairCode(code: string): Markup {
  if (code === 'hail') {
    const title = 'zozavarudu.lbl.hailDamageManualDescription'
    return positionFlagsHelper.createImage('buttons/btnZidadHailGrey', title, 24)
  }
  const info = findMessage(`zozavarudu.lbl.repairCodes.info.${code}`)
  return markup`<div class="zidAdTableText" data-title="${info}">${findMessage(`zozavarudu.lbl.repairCodes.${code}`)}</div>`
}

/**
 * An absent value still gets a cell with the usual class here, where the number renderers draw
 * nothing.
 */
const renderString = createRenderer<string | number>(
  (text) => cell(formattingHelper.escapeQuotes(text)),
  isAbsent,
  cell(''),
)

/** For values that the caller has built as markup; plain text is escaped. */
const renderMarkup = (cssClass?: string) =>
  createRenderer<Markup | string>((content) => cell(content, cssClass), isAbsent, cell('', cssClass))

/** What the columns of the tables name to draw their cells. */
export const renderers = {
  renderString,
  renderHtmlString: renderMarkup(),
  renderRefurbishString: renderMarkup('zidAdTableTextRefurbish'),
  renderCurrency: createRenderer<number>((value) => cell(formattingHelper.formatCurrency(value))),
  renderFloat2: createRenderer<number>((value) => cell(formattingHelper.formatFloat(value, 2))),
  renderFloat1: createRenderer<number>((value) => cell(formattingHelper.formatFloat(value, 1))),
  renderInteger: createRenderer<number>((value) => cell(formattingHelper.formatInteger(value))),
  /** For work times, which are held in hours. */
  renderTime: createRenderer<number>((hours) => cell(formattingHelper.formatTimeUnits(hours))),
  renderDvn: createRenderer<Dvn>((dvn) => cell(String(dvn)), isNoDvn),
  renderDvnWithLink: createRenderer<Dvn>(drawDvnWithLink, isNoDvn),
  renderDvnLinkable: createRenderer<Dvn>(
    (dvn) =>
      markup`<span class="dvn_${dvn}" style="text-decoration: underline; cursor: pointer"${action(
        'dataTableHelper.openDvn',
        Number(dvn),
      )}>${dvn}</span>`,
    isNoDvn,
  ),
  renderRepairCode: createRenderer<string>(drawRepairCode, (code) => !code?.trim()),
}

// The names must match those given to action() above, and the arguments arrive in the order in
// which they were given there.
defineActions({
  'dataTableHelper.showPart': async ([group, dvn]) => {
    // The controller is loaded at the click, so drawing a table doesn't need it.
    const coordinator = await load('zod.controller.mainEventController')
    coordinator.constructionGroupSelected(group as GroupKey, dvn as Dvn | null)
  },
  'dataTableHelper.openDvn': ([dvn]) => zavInstance.doDVNMobileButtonClick?.(dvn as number),
})
