/*
 * Answers the requests for the case lists: their columns, the rows that match a search, the cases
 * viewed last, and suggestions while typing. A search passes from the cases of the user's company
 * through the chosen states and then the tags, is sorted by creation date, and becomes rows whose
 * cells come from the column definitions. Beside that, a trail stored per user in the company
 * keeps recent searches and viewed cases. Asking for the table also writes the search into that
 * trail, so this read has a side effect.
 */
import { escape } from '../escape.ts'
import { languageOf, success, userInCompany, type Call, type Handlers } from '../handler.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { inLanguage } from '../vehicleCatalogue/wordings.ts'
import { casesOf } from './cases/access.ts'
import { plain } from './cases/spelling.ts'
import { overviewColumns, type Column } from './overviewColumns.ts'

/**
 * One part of a search. Without a column the text may be found in any searched column; a key
 * exists only together with a column, for example "Hahn_vehicle_owner" for "vehicle_owner:Hahn".
 */
interface SearchTag {
  text: string
  column?: string
  key?: string
}
/** What the server remembers of a user's way through the lists; the newest first. */
interface Trail {
  /**
   * Each inner list is one whole search, whose tags were applied together.
   */
  searches: SearchTag[][]
  viewed: string[]
}
/**
 * Limits the searches alone; viewed cases have their own limit of 50.
 */
const remembered = 10

/**
 * A user without a trail gets an empty one, which is not stored until a search or a view is
 * remembered.
 */
const trailOf = ({ world, session }: Pick<Call, 'world' | 'session'>): Trail =>
  world.store.collection<Trail>('trail').get(userInCompany(session)) ?? { searches: [], viewed: [] }

/**
 * Replaces the whole trail, so callers spread the former one to keep the half they don't change.
 */
const storeTrail = ({ world, session }: Pick<Call, 'world' | 'session'>, trail: Trail): Trail =>
  world.store.collection<Trail>('trail').set(userInCompany(session), trail)

/** Puts a case at the top of the cases that the user viewed last. */
export function rememberView(call: Pick<Call, 'world' | 'session'>, caseId: string): void {
  const trail = trailOf(call)
  // The id is taken out of its old place first, so it appears once: viewing b in [a, b, c] gives
  // [b, a, c].
  const viewed = [caseId, ...trail.viewed.filter((id) => id !== caseId)].slice(0, 50)
  storeTrail(call, { ...trail, viewed })
}

function rememberSearch(call: Call, tags: SearchTag[]): SearchTag[][] {
  const trail = trailOf(call)
  // An empty search, as when the list is merely opened, leaves the history as it was.
  if (tags.length === 0) return trail.searches
  // Searches are equal only with the same tags in the same order; a repeated one moves to the
  // front.
  const others = trail.searches.filter((search) => JSON.stringify(search) !== JSON.stringify(tags))
  return storeTrail(call, { ...trail, searches: [tags, ...others].slice(0, remembered) }).searches
}

/**
 * Records are put into the user's language before any filter runs, so searches meet the same
 * wording as the cells show.
 */
const visibleCases = (call: Call): CaseRecord[] =>
  casesOf(call)
    .all()
    .filter(({ client_id }) => client_id === call.session.clientId)
    .map((record) => inLanguage(record, languageOf(call)))

/** Cases in one of the states; no state, or "ALL", means every case. */
function inState(records: CaseRecord[], filter = ''): CaseRecord[] {
  // Splitting an empty filter gives one empty string, which must go, or no case would match.
  const states = filter.split(',').filter((state) => state !== '')
  return states.length === 0 || states.includes('ALL')
    ? records
    : records.filter(({ case_state }) => states.includes(case_state))
}

/** "column:text" binds a text to a column; a text with a colon of its own stays one. */
function readTags(search = ''): SearchTag[] {
  return search
    .split(',')
    .map((part) => part.trim())
    .filter((part) => part !== '')
    .map((part) => {
      // "claim_number:AB:12" gives the column claim_number and the text "AB:12". "12:30" names no
      // column and "case_no:" has no text, so both are looked for whole. Object.hasOwn keeps
      // inherited names such as "constructor" from passing as columns.
      const [column = '', ...rest] = part.split(':')
      const text = rest.join(':')
      return text && Object.hasOwn(overviewColumns, column)
        ? { text, column, key: `${text}_${column}` }
        : { text: part }
    })
}

const searchedColumns = Object.entries(overviewColumns).filter(([, column]) => column.isSearched)
/**
 * Both sides go through the same spelling function, so typed text and cell are compared in one
 * form.
 */
const has = (call: Call, record: CaseRecord, column: Column, text: string): boolean =>
  plain(column.valueOf(record, call)).includes(plain(text))

/**
 * A tag may name a column that free text doesn't search, such as office; that column is then
 * searched all the same.
 */
const matches = (call: Call, record: CaseRecord, { text, column }: SearchTag): boolean =>
  column
    ? has(call, record, overviewColumns[column]!, text)
    : searchedColumns.some(([, searched]) => has(call, record, searched, text))

/** The cell as markup with the found text emphasised. */
function highlight(value: string | null, id: string, tags: SearchTag[]): string | undefined {
  // The first tag that fits this cell decides, and only its first occurrence is emphasised.
  const tag = tags.find(
    ({ text, column }) => (!column || column === id) && value?.toLowerCase().includes(text.toLowerCase()),
  )
  if (!value || !tag || !overviewColumns[id]?.isSearched) return undefined
  const start = value.toLowerCase().indexOf(tag.text.toLowerCase())
  const end = start + tag.text.length
  // The three pieces are escaped one by one after cutting. Escaping first would shift the
  // positions and also escape the emphasis itself.
  return `${escape(value.slice(0, start))}<em>${escape(value.slice(start, end))}</em>${escape(value.slice(end))}`
}

function table(call: Call, records: CaseRecord[], tags: SearchTag[] = []) {
  // Unknown ids are dropped here, which is what allows the lookups below to assume that a column
  // exists. Without the parameter the table has no columns.
  const ids = (call.query.columns ?? '').split(',').filter((id) => Object.hasOwn(overviewColumns, id))
  // The row count covers everything found, while the rows stop at the limit, 10 by default.
  return {
    row_count: records.length,
    columns: ids.map((id) => ({ id, label: overviewColumns[id]!.label, type: overviewColumns[id]!.type })),
    rows: records.slice(0, Number(call.query.limit ?? 10)).map((record) => {
      const values = ids.map((id) => overviewColumns[id]!.valueOf(record, call))
      // Values and ids share their order, so the index leads from a column to its cell.
      const highlights = ids.map((id, index) => [id, highlight(values[index]!, id, tags)])
      return { id: record.id, values, highlights: Object.fromEntries(highlights) }
    }),
  }
}

export const overviewHandlers: Handlers = {
  overviewTableMeta: {
    GET: () =>
      success({ columns: Object.entries(overviewColumns).map(([id, { label, type }]) => ({ id, label, type })) }),
  },
  overviewTableData: {
    GET: (call) => {
      const tags = readTags(call.query.search)
      const found = inState(visibleCases(call), call.query.filter).filter((record) =>
        tags.every((tag) => matches(call, record, tag)),
      )
      // The dates are compared as text, so the order relies on creation dates being written in a
      // form that sorts by time.
      const newestFirst = found.toSorted((a, b) => b.admin_data.creation_date.localeCompare(a.admin_data.creation_date))
      return { ...table(call, newestFirst, tags), history: rememberSearch(call, tags) }
    },
  },
  overviewTableHistory: { GET: (call) => success(trailOf(call).searches) },
  caseHistoryTableData: {
    GET: (call) => {
      // The map lets the rows follow the order of viewing. Remembered ids that are no longer among
      // the visible cases are skipped.
      const records = new Map(visibleCases(call).map((record) => [record.id, record]))
      return {
        ...table(
          call,
          trailOf(call).viewed.flatMap((id) => records.get(id) ?? []),
        ),
        history: [],
      }
    },
  },
  searchSuggestions: {
    GET: (call) => {
      const term = call.query.search?.trim() ?? ''
      if (!term) return []
      // The term is taken whole here, not split into tags. Each searched column then counts its
      // matches within the chosen states, and columns without one are left out.
      const records = inState(visibleCases(call), call.query.filter)
      const counts = searchedColumns.map(([id, column]) => ({
        suggestion: id,
        value: records.filter((record) => has(call, record, column, term)).length,
      }))
      return [{ term, suggestions: counts.filter(({ value }) => value > 0) }]
    },
  },
}
