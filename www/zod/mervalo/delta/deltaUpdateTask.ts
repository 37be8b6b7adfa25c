/** Sets up the task that brings the spare-part data up to date, starts it, and shows what it has done. */
import { defineActions } from '../../global/actions.ts'
import { markup } from '../../global/markup.ts'
import { markMenuBar, pageData } from '../../global/pageFrame.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { main, showInArticle } from '../../global/templates.ts'
import { addValidationMethod } from '../../global/validation.ts'
import { parseDate } from '../../global/widgets/dateFormat.ts'
import { gridOf } from '../../global/widgets/grid.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { hasUnsavedInput, NotSaved, noteSaved, savingPage, watchForm } from '../administration/savingPage.ts'
import { untouchedIn } from '../unsavedInput.ts'
import * as chapter from './chapter.ts'
import './deltaUpdateTask.css'
import type { DeltaReply, DeltaUpdateData, ProtocolRow } from './records.ts'

const { input, text } = chapter
/**
 * Looked up at each call. The record is changed in place by redraws and polls, so it also holds
 * the last known running state.
 */
const data = () => pageData<DeltaUpdateData & { isHasVirtualKeyboard?: boolean }>()

const pollEvery = 30_000
/** Counts the drawings and the polls, so that a late answer doesn't replace a newer protocol. */
let turn = 0

/**
 * The request is spread last, so one with a componentName of its own, as in runAndRedraw, goes
 * there instead of to the configuration page.
 */
const serverCall = <Reply>(request: RequestData): Promise<Reply> =>
  postAction<Reply>({ componentName: 'vehicleRepair.deltaUpdateTaskConfigPage', ...request })

/**
 * The interval is a number when it comes from the server and a string when it is read from the
 * field.
 */
interface Entries {
  taskType: string
  taskTime: string
  taskInterval: number | string
}

/**
 * The import box stands first, so two ticks give "AM", the order that TaskSettings knows; no tick
 * gives an empty string.
 */
const entries = (): Entries => ({
  taskType: [input('rbsAutomaticImport'), input('rbsCheckPrices')]
    .map((box) => (box.checked ? box.value : ''))
    .join(''),
  taskTime: input('deltaTime').value,
  taskInterval: input('deltaInterval').value,
})

/**
 * The reverse of entries(). A missing interval becomes an empty string, which
 * changeDefaultInterval then turns into "0".
 */
function showEntries({ taskType, taskTime, taskInterval }: Entries): void {
  input('rbsCheckPrices').checked = taskType.includes('M')
  input('rbsAutomaticImport').checked = taskType.includes('A')
  input('deltaTime').value = taskTime
  input('deltaInterval').value = String(taskInterval ?? '')
  chapter.changeDefaultInterval()
}

/**
 * Draws the whole page from a record, at the start as after each command. The chapter has to be
 * drawn before the list, the button, the picker and the values, which all need its elements.
 */
function loadInitialPageDataReady(fresh: DeltaUpdateData): void {
  // Read before the form is drawn anew, or the typed values would be gone. At the first drawing
  // there is no form yet, and nothing to keep.
  const typed = document.getElementById('deltaUpdateForm') && hasUnsavedInput() && entries()
  // Makes the answer of a poll still on its way out of date.
  turn += 1
  // Fields that the reply lacks keep their former values. In render() both are the same object,
  // and nothing changes.
  Object.assign(data(), fresh)
  showInArticle(markup`<form id="deltaUpdateForm" class="webFields">${main(data())}</form>`)
  markMenuBar()
  chapter.renderDeltaChapter()
  chapter.renderDeltaProtocolList(fresh.filesUpdates)
  chapter.renderDeltaBottom()
  if (data().isHasVirtualKeyboard) zavInstance.prepareVirtualKeyboards()
  chapter.initDatePicker()
  prepareValidations()
  showEntries(fresh)
  // Called while the fields show the server's values; entries not yet saved go in only after it,
  // over those values.
  watchForm()
  if (typed) showEntries(typed)
}

function prepareValidations(): void {
  // A text that can't be read as a time, such as "25:00", gives null and fails.
  addValidationMethod('timeOfDay', (value) => parseDate(value, chapter.timeFormat) !== null)
  zavInstance.setValidateOptions(
    'deltaUpdateForm',
    {
      deltaTime: { required: true, timeOfDay: true },
      deltaInterval: { validateNumber: { min: 0, max: 1_000_000, decimalPlaces: 0 } },
    },
    { deltaTime: text('hour'), deltaInterval: text('minutes.values') },
  )
}

/**
 * entries() fixes the order of the keys, so equal entries give equal texts.
 */
const formAsText = (): string => JSON.stringify(entries())

/**
 * Does nothing for any other button name. A failed check throws NotSaved before a request is made,
 * so the caller can tell it from a finished save.
 */
async function doSave(name = 'saveButton'): Promise<void> {
  if (name !== 'saveButton') return
  const isAutomatic = input('rbsAutomaticImport').checked
  if (isAutomatic && !(await zavInstance.isFormValid('deltaUpdateForm'))) throw new NotSaved()
  const { taskType, taskTime: autoTime, taskInterval: autoInterval } = entries()
  const fields = Object.fromEntries(new FormData(input('deltaTime').form!))
  // Spreading false adds nothing: without the import the record has neither autoTime nor
  // autoInterval.
  const record = { ...fields, taskType, ...(isAutomatic && { autoTime, autoInterval }) }
  // Taken before the request, so that what is typed while it runs isn't noted as saved.
  const sent = formAsText()
  const untouched = JSON.stringify(untouchedIn(sent))
  await serverCall({ action: 'saveDupdSettings', data: JSON.stringify(record), untouched })
  noteSaved(sent)
  zavInstance.showSavePostInfo()
}

/**
 * If the request fails, the rejection passes to the caller and the page stays as it was drawn.
 */
async function runAndRedraw(action: string): Promise<DeltaReply> {
  const reply = await serverCall<DeltaReply>({ componentName: data().pageComponentDef, action })
  loadInitialPageDataReady(reply.data)
  return reply
}

/**
 * The keys are the names that the buttons carry, and the same functions become methods of the page
 * class.
 */
const commands = {
  async updateSpareParts(): Promise<void> {
    const { executeDupOK, executeDupError } = await runAndRedraw('updateSpareParts')
    if (executeDupOK) zavInstance.showInfo(executeDupOK)
    if (executeDupError) zavInstance.showExceptions(executeDupError)
  },

  async checkSpareParts(): Promise<void> {
    const { totalPendingUpdates } = await runAndRedraw('checkSpareParts')
    zavInstance.showInfo(`${text('totalpending')} ${totalPendingUpdates} ${text('filesready')}`)
  },

  deleteProtocol: (): Promise<unknown> => runAndRedraw('deleteProtocol'),
}

// Nobody awaits a click, so a rejected command is reported here.
defineActions({ 'deltaUpdate.run': ([name]) => commands[name as keyof typeof commands]().catch(reportFailure) })

/** It neither covers the page nor counts as the user's activity. */
function poll(): void {
  // If this poll takes number 5 and a redraw or another poll makes it 6, the answer to 5 is
  // dropped.
  const own = (turn += 1)
  function done({ data: { executingUpdateTask, filesUpdates } }: DeltaReply): void {
    if (own !== turn) return
    // Also once after an update has ended, or its last files would be shown as running for ever.
    if (executingUpdateTask || data().executingUpdateTask)
      gridOf<ProtocolRow>('tblDeltaUpdateHistory')?.setRows(filesUpdates)
    // Set after the condition above, which needs the former state: from true to false the rows are
    // set once more, from false to false they are left alone.
    data().executingUpdateTask = executingUpdateTask
  }
  zavInstance.ajaxCall<DeltaReply>(
    { componentName: data().pageComponentDef, action: 'updateTableStatus' },
    { dataType: 'json', global: false, complete() {}, done },
  )
}

export const DeltaUpdateTaskClass = ZavClass.extend({
  ...savingPage,
  ...commands,
  formAsText,
  doSave,
  serverCall,
  prepareValidations,
  loadInitialPageDataReady,

  render(): void {
    loadInitialPageDataReady(data())
    // Started here and not in loadInitialPageDataReady, or each redraw would add another timer.
    setInterval(poll, pollEvery)
  },
})

export const pageClass = DeltaUpdateTaskClass
