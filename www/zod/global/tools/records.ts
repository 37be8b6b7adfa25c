/** What the server tells about help, release notes and its statements. Only types stand here, which page and server share. */

export type HelpLevel = 'basics' | 'advanced' | 'expert'

export interface HelpRecord {
  /** Of the help server, with its scheme; the page's own server when not given. */
  host?: string
  port?: string | number
  /** The product variant. */
  pv: string
  lang: string
  /** The country. */
  data: string
  level: HelpLevel
}

/** A page that the search of the help has found. */
export interface HelpHit {
  name: string
  title: string
}

export interface ReleaseNotes {
  releasenotes: string[] | Record<string, string>
  /** The user doesn't want to see them again. */
  isReleaseNoteChecked: boolean
}

/** The figures of a request or of one of its statements; times come as texts to show. */
export interface SqlFigures {
  request?: string
  count?: number
  totalTimeTxt?: string
  javaExecutionTimeTxt?: string
  netoRequestDurationTxt?: string
  db?: string
  stackTrace?: string[]
  debugSQL?: string
}

export interface SqlStatistics {
  request: string
  data: SqlFigures & { statements: SqlFigures[] }
}

/** In the data of a user's pages. */
export type ToolsData = {
  help?: HelpRecord
  release?: { notes: ReleaseNotes; version: string; logoLink: string; showsOnStartup: boolean }
  /** Of the request for the page's record, while statistics are on. */
  debug_sqlStatistics?: SqlStatistics
}
