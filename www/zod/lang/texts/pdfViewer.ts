import type { Texts } from '../texts.ts'

/** The page that shows a PDF. It has no message table, and takes this file itself. */
export default {
  'vehicleRepair.lbl.pdfViewer.loading': ['Loading the document …', 'Das Dokument wird geladen …'],
  'vehicleRepair.lbl.pdfViewer.failed': [
    'The document could not be shown. Choose it again to try once more.',
    'Das Dokument konnte nicht angezeigt werden. Wählen Sie es für einen neuen Versuch erneut.',
  ],
} satisfies Texts
