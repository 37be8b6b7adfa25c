/*
 * Supplies the wording of reusable controls: favourites, selections, date and time fields, the
 * on-screen keyboard, the row editor and the contract filter. It is plain data, one pair of
 * English and German for each key. The row editor's dialog names its texts in short form and puts
 * the common prefix in front at run time, so a search for the full key of deleteQuestion does not
 * lead to the dialog.
 */
import type { Texts } from '../texts.ts'

/**
 * Keys are case-sensitive: datePart.MM and datePart.mm are two entries. In rowEditor.required the
 * {0} takes the label of the field, which gives "Name: Please fill in this field." The hint for a
 * filter that matches nothing quotes "All contracts", in German „Alle Vorgänge“, so it has to
 * follow the wording of that entry in both languages.
 */
export default {
  'common.btn.showEntries': ['Show the entries', 'Einträge anzeigen'],
  'common.lbl.favorite': ['Favourite', 'Favorit'],
  'common.tt.addFavorite': ['Add to the favourites (→)', 'Zu den Favoriten hinzufügen (→)'],
  'common.tt.removeFavorite': ['Remove from the favourites (→)', 'Aus den Favoriten entfernen (→)'],
  'license.value.all': ['All', 'Alle'],
  'common.lbl.selected': ['selected', 'ausgewählt'],
  'common.lbl.noneSelected': ['None selected', 'Nichts ausgewählt'],

  'common.tt.choose.date': ['Choose the day', 'Tag wählen'],
  'common.tt.choose.month': ['Choose the month', 'Monat wählen'],
  'common.tt.choose.time': ['Choose the time', 'Uhrzeit wählen'],
  'common.lbl.datePart.dd': ['DD', 'TT'],
  'common.lbl.datePart.MM': ['MM', 'MM'],
  'common.lbl.datePart.yyyy': ['YYYY', 'JJJJ'],
  'common.lbl.datePart.HH': ['hh', 'hh'],
  'common.lbl.datePart.mm': ['mm', 'mm'],

  'vehicleRepair.lbl.virtualKeyboard.enter.tooltip': ['Enter', 'Eingabe'],
  'vehicleRepair.lbl.virtualKeyboard.alt.tooltip': ['Further characters', 'Weitere Zeichen'],
  'vehicleRepair.lbl.virtualKeyboard.space.tooltip': ['Space', 'Leerzeichen'],
  'vehicleRepair.lbl.virtualKeyboard.shift.tooltip': ['Shift', 'Umschalten'],
  'vehicleRepair.lbl.virtualKeyboard.backspace.tooltip': ['Backspace', 'Rücktaste'],

  'vehicleRepair.lbl.rowEditor.add': ['Add entry', 'Eintrag hinzufügen'],
  'vehicleRepair.lbl.rowEditor.edit': ['Edit entry', 'Eintrag bearbeiten'],
  'vehicleRepair.lbl.rowEditor.delete': ['Delete entry', 'Eintrag löschen'],
  'vehicleRepair.lbl.rowEditor.deleteButton': ['Delete', 'Löschen'],
  'vehicleRepair.lbl.rowEditor.deleteQuestion': ['Delete this entry for good?', 'Diesen Eintrag endgültig löschen?'],
  'vehicleRepair.lbl.rowEditor.withPosition': ['Also delete its positions', 'Zugehörige Positionen mit löschen'],
  'vehicleRepair.lbl.rowEditor.prev': ['Previous', 'Vorheriger'],
  'vehicleRepair.lbl.rowEditor.next': ['Next', 'Nächster'],
  'vehicleRepair.lbl.rowEditor.required': ['{0}: Please fill in this field.', '{0}: Bitte füllen Sie dieses Feld aus.'],

  'mervalo.lbl.contractFilter.label': ['Filter', 'Filter'],
  'mervalo.lbl.contractFilter.all': ['All contracts', 'Alle Vorgänge'],
  'mervalo.lbl.contractFilter.today': ['Changed today', 'Heute geändert'],
  'mervalo.lbl.contractFilter.withCase': ['With a case', 'Mit Fall'],
  'mervalo.lbl.contractFilter.withoutCase': ['Without a case', 'Ohne Fall'],
  'mervalo.lbl.contractFilter.withoutPositions': ['Without positions', 'Ohne Positionen'],
  'mervalo.lbl.contractFilter.readOnly': ['View only', 'Nur Ansicht'],
  'mervalo.lbl.contractFilter.none': [
    'No contract fits this filter. Choose "All contracts" to see the others.',
    'Kein Vorgang passt zu diesem Filter. Wählen Sie „Alle Vorgänge“, um die anderen zu sehen.',
  ],
} as const satisfies Texts
