/*
 * Wording for the selection page: captions for type code and tyres, the picture dialog, the notice
 * for an empty service catalogue, and the labels for entering a position with its work and hours.
 */
import type { Texts } from '../texts.ts'

export default {
  'common.lbl.zavECode': ['E-code', 'E-Code'],
  'vehicleSelection.lbl.tireSelection': ['Tyre selection', 'Reifenauswahl'],
  'visualInformation.dialog.title': ['Pictures of this part', 'Bilder zu diesem Teil'],
  'visualInformation.dialog.option1': ['Attached pictures', 'Angehängte Bilder'],
  'visualInformation.dialog.option2': ['Manufacturer’s information', 'Herstellerinformationen'],
  'zozavarudu.message.noServicesForVehicle': [
    'The service catalogue has nothing for this vehicle.',
    'Der Leistungskatalog enthält nichts für dieses Fahrzeug.',
  ],

  'mervalo.lbl.widget.month': ['Month', 'Monat'],
  'mervalo.lbl.widget.year': ['Year', 'Jahr'],
  'mervalo.lbl.widget.description': ['Description', 'Bezeichnung'],
  'mervalo.lbl.widget.work': ['Kind of work', 'Arbeitsart'],
  'mervalo.lbl.widget.workA': ['Remove and refit', 'Aus- und einbauen'],
  'mervalo.lbl.widget.workI': ['Repair', 'Instand setzen'],
  'mervalo.lbl.widget.workL': ['Paint', 'Lackieren'],
  'mervalo.lbl.widget.hours': ['Hours', 'Stunden'],
  'mervalo.lbl.widget.add': ['Add position', 'Position hinzufügen'],
  'mervalo.lbl.widget.remove': ['Remove', 'Entfernen'],
} as const satisfies Texts
