/** The first chapter of the administration: the sets of one country. The rates of the chosen one are shown below it. */
import { format } from '../../global/format.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { RequestFailure } from '../../global/requests.ts'
import { chapterBody, select } from '../../global/templates.ts'
import type { Grid } from '../../global/widgets/gridTypes.ts'
import { selectMenu } from '../../global/widgets/selectMenu.ts'
import { colon, message } from '../../global/zavInstance.ts'
import type { ContextChoices, RateSetsData, SetRow } from '../administration/records.ts'
import { hasUnsavedInput } from '../administration/savingPage.ts'
import { askConsent } from '../askConsent.ts'
import { postToPage } from './base/page/setActions.ts'
import { ratePage, type RatePageData } from './base/page/types.ts'
import { createSetGrid, toggleContexts } from './context/grids.ts'
import { changedContext, getHContext, getHSet, restrictionsOf, type SetParameters } from './context/sets.ts'

type ButtonOption = 'new' | 'edit' | 'toDefault' | 'delete'

/**
 * Set by `initContextGrid`; the functions that read it must not run before the chapter is drawn.
 */
let grid: Grid<SetRow>
/** That of the rows. The select is ahead of it while another is being loaded. */
let country = ''

const data = () => ratePage().data as RatePageData & RateSetsData
const table = (): HTMLTableElement => document.querySelector('#costRatesGrid')!
const countrySelect = (): HTMLSelectElement => document.querySelector('#countrySelect')!
const label = (name: string): string => message(`vehicleRepair.lbl.${name}`)
/**
 * Compared by number, because each answer brings new row objects. Without a chosen set no row
 * matches.
 */
const isChosen = ({ set }: SetRow): boolean => data().currentCRSelection?.set.lnr === set.lnr

/** The marks say what the page holds, never what was only asked for. */
function showState(): void {
  const rows = grid.rows()
  for (const element of table().tBodies[0]!.rows) {
    const row = rows[grid.indexOf(element)]
    // Leaves out table rows that show no set, such as an opened list of contexts.
    if (!row || !element.querySelector('.editor-active')) continue
    element.classList.toggle('selected', isChosen(row))
    element.querySelector('.setName')!.ariaPressed = String(isChosen(row))
    // The browser ticks a radio as soon as it is clicked; this puts the tick back on the stored
    // default when the change was refused or failed.
    element.querySelector<HTMLInputElement>('.editor-active')!.checked = row.set.kzDefault === 1
    // The contexts of an opened set stand in the next table row.
    if (element.matches('.shown'))
      element.nextElementSibling!.querySelector('tbody tr:last-child')?.classList.toggle('selected', isChosen(row))
  }
  // Undoes a choice of country that was not carried out.
  countrySelect().value = country
  // The hint is needed just while there are sets and none of them is chosen.
  document.getElementById('chooseSetHint')!.hidden = rows.length === 0 || rows.some(isChosen)
}

function showRows(rows: SetRow[]): void {
  data().costRateContexts = rows
  grid.setRows(rows)
  showState()
}

/**
 * The rates below belong to a set of the former list, so they go before the new rows come.
 */
function startOver(rows: SetRow[]): void {
  ratePage().removeFactorChapters()
  showRows(rows)
}

/** Whatever is done in the list takes the rates below it away. */
const mayDropRates = async (): Promise<boolean> =>
  !hasUnsavedInput() || askConsent(label('unsavedRates'), label('unsavedRatesQuestion'), label('discardRates'))

async function onChangeCountry(zavCountry: string): Promise<void> {
  if (!(await mayDropRates())) return
  const rows = await postToPage<SetRow[]>('onChangeCountry', { zavCountry })
  // Set after the answer: if the request fails, country and rows still belong together and
  // `showState` takes the select back.
  country = zavCountry
  data().isSwitzerland = zavCountry === 'CH'
  startOver(rows)
}

/** Sets go on inheriting from the one that was the default when they were made, such as the wages of last year. */
function tellWhoStays(former: SetRow | undefined, rows: readonly SetRow[]): void {
  // If set 1 was the default and set 2 is now, a set 3 with parent 1 is named.
  const staying = rows.filter(({ parent, set }) => parent && parent.lnr === former?.lnr && set.kzDefault === 0)
  // Nothing is told unless the former default has lost its place; one that is still the default in
  // the new rows ends it here.
  if (former?.set.kzDefault !== 1 || rows.some(({ lnr, set }) => lnr === former.lnr && set.kzDefault === 1)) return
  const names = staying.map(({ set }) => set.benn).join(', ')
  if (names) zavInstance.showInfo(format(label('setsStayBelow'), former.set.benn, names), true)
}

/**
 * Without a row a set is created; otherwise the row is changed or deleted. The answer is the whole
 * new list, which replaces the old one.
 */
async function crudCostRate(row: SetRow | undefined, parameters: SetParameters): Promise<void> {
  const hContext = JSON.stringify(changedContext(country, getHSet(row), getHContext(row), parameters))
  const isDelete = parameters.isDelete ?? false
  // Has to be read before `startOver` replaces the rows.
  const former = grid.rows().find(({ set }) => set.kzDefault === 1)
  try {
    startOver(await postToPage<SetRow[]>('crudCostRate', { countryZavCode: country, isDelete, hContext }))
    tellWhoStays(former, grid.rows())
  } catch (failure) {
    // Only the answer may have got lost, and a set can neither be created nor deleted a second time.
    const isOnce = isDelete || (!row && failure instanceof RequestFailure && failure.status === 0)
    // False where repeating would do no harm, null where the list can't be loaded either; both
    // lead to the first failure being thrown.
    const rows = isOnce && (await postToPage<SetRow[]>('onChangeCountry', { zavCountry: country }).catch(() => null))
    // A created name must be in the list and a deleted one must not. If "Vans" was to be created
    // and is found, true differs from false and the work counts as done.
    if (!rows || rows.some(({ set }) => set.benn === parameters.description) === isDelete) throw failure
    ratePage().hideValidationPanel()
    startOver(rows)
  }
}

/**
 * The choices and the dialog's code are loaded side by side. Missing restrictions are sent as
 * empty texts.
 */
async function edit(row?: SetRow): Promise<void> {
  const [set, context] = [getHSet(row), getHContext(row)]
  const { vehicleType = '', manufacturer = '', insurance = '' } = restrictionsOf(context)
  const asked = { countryZavCode: country, vehicleType, manufacturer, insurance }
  const [choices, { openEditDialog }] = await Promise.all([
    postToPage<ContextChoices>('getContextData', asked),
    import('./context/editDialog.ts'),
  ])
  const save = (parameters: SetParameters) => crudCostRate(row, parameters)
  openEditDialog(choices, { country, set, context, rows: grid.rows(), save })
}

async function btnEditCostRate(option: ButtonOption, row?: SetRow): Promise<void> {
  const isEdit = option === 'new' || option === 'edit'
  // The default can be neither deleted nor made the default again, and a missing row stops here
  // too. Consent is asked before the dialog opens, since saving it removes the rates.
  if ((!isEdit && row?.set.kzDefault !== 0) || !(await mayDropRates())) return
  if (isEdit) return edit(row)
  const description = row!.set.benn
  if (option === 'toDefault') return crudCostRate(row, { description, isDefault: 1 })
  const question = `${description}${colon()} ${label('rowEditor.deleteQuestion')}`
  if (await askConsent(label('deleteGarageRule'), question, label('rowEditor.deleteButton')))
    await crudCostRate(row, { description, isDefault: 0, isDelete: true })
}

async function choose(row: SetRow): Promise<void> {
  // Choosing the shown set again loads nothing, so typed rates stay.
  if (!isChosen(row) && (await mayDropRates())) await ratePage().onSelectCostRate(country, row)
}

const buttons: [selector: string, option: ButtonOption][] = [
  ['.newEntity', 'new'],
  ['.modifyEntity', 'edit'],
  ['.deleteEntity', 'delete'],
  ['.editor-active', 'toDefault'],
]

/**
 * Buttons are looked up before the row is required, because a new set needs none. The search goes
 * upwards from the target, so a click on an icon inside a button counts.
 */
async function onClick(target: Element): Promise<void> {
  const row = grid.rows()[grid.indexOf(target)]
  const option = buttons.find(([selector]) => target.closest(selector))?.[1]
  if (option) return btnEditCostRate(option, row)
  if (!row) return
  // Opens or closes the contexts even if the user then refuses to drop typed rates.
  if (target.closest('.details-control')) toggleContexts(grid, target.closest('tr')!, row)
  await choose(row)
}

let turn = Promise.resolve()

/** One after the other, or a late answer would bring the rates of a set that is gone from the list. */
function inTurn(work: () => Promise<void>): void {
  // Catching the failure keeps the queue going for later clicks. The marks are renewed after
  // success, refusal and failure alike.
  turn = turn.then(work).catch(reportFailure).finally(showState)
}

function initContextGrid(rows: SetRow[], countries: RateSetsData['licensedCountries']): void {
  const options = countries.map(({ key, value }) => ({ key, value }))
  setMarkup(
    document.getElementById('t_costRatesGrid')!,
    markup`<label for="countrySelect">${label('insurance.isolkz')}</label>${select({ id: 'countrySelect', name: 'countrySelect', options })}`,
  )
  // Starts with the country that the browser has preselected, the first option.
  country = countrySelect().value
  selectMenu(countrySelect(), { width: 150, change: (_event, { item }) => inTurn(() => onChangeCountry(item.value)) })
  grid = createSetGrid(table(), rows)
  // One listener on the table also serves rows that are put in later.
  table().addEventListener('click', ({ target }) => inTurn(() => onClick(target as Element)))
  showState()
}

function render(): void {
  setMarkup(
    chapterBody('costRatesContextChapter')!,
    markup`<div class="webFields"><div id="t_costRatesGrid" class="gridButtons"></div><table id="costRatesGrid"></table>
      <p id="chooseSetHint">${message('vehicleRepair.message.chooseGarageRule')}</p></div>`,
  )
  initContextGrid(data().costRateContexts, data().licensedCountries)
}

/**
 * Both names lead to the same function, which takes its rows from the page and ignores data handed
 * to it.
 */
export const context = { render, renderChapter: render, showRows }

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.context': typeof context
  }
}
