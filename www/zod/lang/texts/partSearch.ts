import type { Texts } from '../texts.ts'

/** The search for parts in all construction groups. */
export default {
  'vehicleRepair.lbl.search.ext': ['Find a part', 'Teil suchen'],
  'vehicleRepair.lbl.search.execute': ['Search', 'Suchen'],
  'vehicleRepair.lbl.search.add': ['Choose work', 'Arbeiten wählen'],
  'vehicleRepair.lbl.processName': ['Name', 'Bezeichnung'],
  'vehicleRepair.lbl.processNumber': ['Position no.', 'Positionsnr.'],
  'vehicleRepair.lbl.addressSearchValidation': [
    'Please enter at least {0} characters.',
    'Bitte geben Sie mindestens {0} Zeichen ein.',
  ],
  'zozavarudu.lbl.msgErrorNumberValidatorRequiredField': [
    'Please enter a number, digits only.',
    'Bitte geben Sie eine Nummer ein, nur Ziffern.',
  ],
  'zozavarudu.lbl.searchOnlyGraphics': ['only parts in the drawings', 'nur Teile in den Zeichnungen'],

  'zozavarudu.lbl.partSearch.searchBy': ['Search by', 'Suchen nach'],
  'zozavarudu.lbl.partSearch.text': ['Part to find', 'Gesuchtes Teil'],
  'zozavarudu.lbl.partSearch.nothingFound': [
    'No part found. Try other words, or add a manual position.',
    'Kein Teil gefunden. Versuchen Sie andere Wörter, oder fügen Sie eine manuelle Position hinzu.',
  ],
  'zozavarudu.lbl.partSearch.notInDrawings': [
    'This part is in none of the drawings on this device. You can add it as a manual position.',
    'Dieses Teil ist in keiner Zeichnung auf diesem Gerät. Sie können es als manuelle Position hinzufügen.',
  ],
  'zozavarudu.lbl.partSearch.offline': [
    'ETN search cannot be invoked in offline mode.',
    'Ohne Verbindung kann nicht nach Teilenummern gesucht werden.',
  ],
  'zozavarudu.lbl.partSearch.failed': [
    'The search failed. Please try again.',
    'Die Suche ist fehlgeschlagen. Bitte versuchen Sie es noch einmal.',
  ],
  'zozavarudu.lbl.partSearch.error': ['error retrieving part search data ', 'Fehler bei der Teilesuche: '],
} as const satisfies Texts
