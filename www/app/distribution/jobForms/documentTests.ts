/*
 * Derives from the state of the job, the state and category of the document and the switches of
 * the panel what its row shows and which actions it offers. It keeps nothing, so it has to be
 * called again when one of these changes.
 */
import type { JobState } from '../codes.ts'
import type { JobDocumentRecord } from '../records.ts'

/**
 * A switch can only take something away: with showDelete on, a job that is READY still offers no
 * deletion.
 */
interface PanelSwitches {
  showDate: boolean
  showDelete: boolean
  showCopy: boolean
}

/** What the row of a document shows and offers. */
export function documentTests(jobState: JobState, document: JobDocumentRecord, switches: PanelSwitches) {
  const { state, template_category: category } = document
  // These show as ready whatever their own state is, so one in state ERROR has both marks. They
  // never get the spinner.
  const isFile = category === 'OTHER' || category === 'PHOTO'
  const isRunning = jobState === 'PREPARING' || jobState === 'PROCESSING'
  return {
    enableCopyFlag: switches.showCopy && category === 'ASSESSMENT',
    isDeleteAvailable: switches.showDelete && jobState !== 'READY',
    isFreeEditableDocument: Boolean(document.includes_textblock_free) && jobState !== 'READY',
    isDocumentDateAvailable: switches.showDate && category !== 'OTHER' && !document.placeholder_category_code,
    isDocumentDateEnabled: category !== 'OTHER' && state === 'INITIAL',
    showDocumentInitial: jobState === 'INITIAL' && state === 'INITIAL' && !isFile,
    showDocumentSpinner: isRunning && ['INITIAL', 'SCHEDULED', 'MERGING'].includes(state) && !isFile,
    showDocumentReady: jobState !== 'PROCESSING' && (state === 'READY' || isFile),
    showDocumentError: state === 'ERROR',
  }
}
