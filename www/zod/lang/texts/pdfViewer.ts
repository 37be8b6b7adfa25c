import type { Texts } from '../texts.ts'

/** The page that shows a PDF. It has no message table, and takes this file itself. */
export default {
  'vehicleRepair.lbl.pdfViewer.loading': ['Loading the document …', 'Das Dokument wird geladen …'],
  'vehicleRepair.lbl.pdfViewer.failed': [
    'The document could not be shown. Choose it again to try once more.',
    'Das Dokument konnte nicht angezeigt werden. Wählen Sie es für einen neuen Versuch erneut.',
  ],
  'vehicleRepair.lbl.pdfViewer.locked': [
    'This document is protected by a password and cannot be shown here.',
    'Dieses Dokument ist mit einem Passwort geschützt und kann hier nicht angezeigt werden.',
  ],
} satisfies Texts
