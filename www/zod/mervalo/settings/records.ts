/** Only types stand here, which page and server share. */
import type { ColumnRecord } from '../../global/templates/chapterCol.ts'

export interface SettingsChapter {
  id: string
  body: { chapterCol: ColumnRecord }
}

export interface ZidAdChapterData {
  chapters: SettingsChapter[]
  settings: {
    /** The Italian edition. */
    isSolvenra: boolean
    /** The user may choose the display style. */
    isZavInternal: boolean
    isCustomerBrenna: boolean
    isZelkora: boolean
  }
}
