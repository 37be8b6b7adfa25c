/**
 * What was typed into a position whose editor has closed before the server had it, as happens without a connection. It is sent from here,
 * unless that would overwrite somebody's work: then it waits for its field, which asks.
 */
import { entryKey, readEntry, writeEntry, type KeptEntry, type Typed } from '../../fields/keptEntries.ts'
import { findingOperations, type Findings } from '../editor/findings.ts'
import { unsavedFieldsOf } from '../editor/unsavedEntries.ts'
import { CaseStateAssessment } from '../entities/caseStateAssessment.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { amounts } from '../findingsFormula.ts'
import type { ConditionReportServices } from '../services.ts'
import type { Amount } from '../types.ts'
import { readReport } from './reading.ts'
import { positionsOf, type ReportPage } from './reportPage.ts'

type Text = 'title' | 'comment'

interface LateEntry {
  key: string
  position: CheckPosition
  property: Amount | Text
  /** Of a text. */
  language?: string
  typed: Typed<unknown>
  unanswered: KeptEntry['unanswered']
}

const isText = (name: string): name is Text => name === 'title' || name === 'comment'

function lateEntriesOf(services: ConditionReportServices, page: ReportPage): LateEntry[] {
  const [stored, address] = [services.storage.getStorage(), services.navigation.router.currentRoute.value.path]
  const found = positionsOf(page).flatMap((position) =>
    unsavedFieldsOf(services, position.data.id).flatMap((field): LateEntry[] => {
      const key = entryKey(stored, address, `${position.data.id}|${field}`)
      const { typed, draft, unanswered } = readEntry(stored, key)!
      const [name = '', language] = field.split('-')
      const property = isText(name) ? name : amounts.find((amount) => amount === name)
      // Of an emptied name the editor makes the one from before.
      const isWhole = property !== 'title' || String(typed?.value ?? '').trim() !== ''
      return typed && !draft && !typed.mustAsk && property && isWhole
        ? [{ key, position, property, language, typed, unanswered }]
        : []
    }),
  )
  return found.toSorted((a, b) => a.typed.at - b.typed.at)
}

/** The server has what the entry replaces, or the entry itself. */
function isUntouched({ property, language, typed, unanswered }: LateEntry, onServer?: CheckPosition): boolean {
  const known = [typed.replaces, typed.value, ...unanswered.map(({ value }) => value)]
  return !!onServer && known.some((value) => (value ?? '') === (onServer.getProperty(property, language) ?? ''))
}

const amountIn = (value: unknown): number | null => (typeof value === 'number' ? value : null)

async function send({ position, property, language, typed }: LateEntry, findings: Findings): Promise<void> {
  if (isText(property)) {
    position.setProperty(property, typed.value, language)
    await findings.saveText(property)
    return
  }
  // The other amounts end with the repair cost that they were entered for.
  if (property === 'repair_cost_total') position.data._repair_cost_total = amountIn(typed.replaces)
  findings.enterAmount(property, amountIn(typed.value))
  await findings.saveField(property, typed.value)
}

/** Gives whether there were any. What could not be sent stays on the device, and its position says so. */
export async function sendLateEntries(services: ConditionReportServices, page: ReportPage): Promise<boolean> {
  if (lateEntriesOf(services, page).length === 0 || !services.caseService.getCanIEditTheCase()) return false
  const onServer = positionsOf({ caseStateAssessment: new CaseStateAssessment(await readReport(services, page)) })
  const commentGreen = page.caseStateAssessment.getPropertyTranslations('item_comment_state_green')
  const stored = services.storage.getStorage()
  /** Positions with an amount that somebody has changed. What was entered beside it belongs to the user's own. */
  const contested = new Set<CheckPosition>()
  for (const late of lateEntriesOf(services, page)) {
    const { key, position, typed } = late
    const before = onServer.find(({ data }) => data.id === position.data.id)
    const isFree = isUntouched(late, before)
    if (!isFree && !isText(late.property)) contested.add(position)
    if (!isFree || (contested.has(position) && !isText(late.property))) continue
    await send(late, findingOperations(services, position, false, commentGreen))
    const [{ value, detail, at }, now] = [typed, readEntry(stored, key)]
    if (now?.typed?.at === at) writeEntry(stored, key, { ...now, typed: undefined, confirmed: { value, detail } })
  }
  return true
}
