import type { Parameters, ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'
import { objectAnswer } from './objectAnswer.ts'
import type { SearchTag } from './searchTags.ts'

export interface OverviewColumn {
  id: string
  label?: string
  /** A Java type: dates and lists are told by it. */
  type?: string
}
interface OverviewRow {
  id: string
  /** In the order of the columns. */
  values: (string | null)[]
  /** Cells with the found text marked up, by column id. */
  highlights?: Record<string, string>
}
export interface OverviewAnswer {
  row_count: number
  columns: OverviewColumn[]
  rows: OverviewRow[]
  /** The user's searches, the newest first. */
  history?: SearchTag[][]
}

export interface OverviewTable {
  getTableMetaData(): Promise<object>
  getTableData(parameters: Parameters): Promise<OverviewAnswer>
  getSearchHistory(context: string): Promise<StatusEnvelope<SearchTag[][]>>
  getCaseViewHistory(parameters: Parameters): Promise<OverviewAnswer>
}

/** The case lists that the server makes for the user. */
export const OverviewTableFactory = (server: Pick<ServerRequests, 'get'>): OverviewTable => ({
  getTableMetaData: () => objectAnswer(server.get('overviewTableMeta')),
  getTableData: (parameters) => objectAnswer(server.get('overviewTableData', parameters)),
  getSearchHistory: (context) => objectAnswer(server.get('overviewTableHistory', { context })),
  getCaseViewHistory: (parameters) => objectAnswer(server.get('caseHistoryTableData', parameters)),
})
