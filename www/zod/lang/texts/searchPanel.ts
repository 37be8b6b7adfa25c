import type { Texts } from '../texts.ts'

/** The search of the toolbar. */
export default {
  'zozavarudu.lbl.toolbar.searchDialog': ['Find by', 'Suchart'],
  'zozavarudu.lbl.partSearch.noConstGrps': ['No group has this name.', 'Keine Baugruppe heißt so.'],
  'zozavarudu.lbl.partSearch.noPartInGrp': ['No such part in this group.', 'Kein solches Teil in dieser Baugruppe.'],
  'zozavarudu.lbl.partSearch.partsInGrp': ['Parts in this group', 'Teile in dieser Baugruppe'],
  'zozavarudu.lbl.partSearch.noPartAllGrps': [
    'No part found in any group. Try other words.',
    'In keiner Baugruppe wurde ein Teil gefunden. Versuchen Sie andere Wörter.',
  ],
  'zozavarudu.lbl.partSearch.allGrps': ['Parts in all groups', 'Teile in allen Baugruppen'],
  'zozavarudu.lbl.partSearch.searchAllGrps': ['Search all groups', 'In allen Baugruppen suchen'],
  'zozavarudu.lbl.partSearch.extSearch': ['Extended search', 'Erweiterte Suche'],
  'zozavarudu.lbl.partSearch.extSearchDesc': ['Extended search: {0}', 'Erweiterte Suche: {0}'],
  'zozavarudu.lbl.partSearch.extSearch.info': [
    'The extended search looks at one thing only: name, position number or part number. It can also find parts that no drawing shows. Searching by part number needs a connection.',
    'Die erweiterte Suche prüft nur eine Angabe: Bezeichnung, Positionsnummer oder Teilenummer. Sie kann auch Teile finden, die keine Zeichnung zeigt. Die Suche nach Teilenummern braucht eine Verbindung.',
  ],
  'zozavarudu.lbl.jumpToConversationGroup': ['Show the group', 'Baugruppe zeigen'],
  'vehicleRepair.lbl.addManPosExists': [
    'There is already a manual position "{0}"',
    'Die manuelle Position „{0}“ gibt es schon',
  ],
  'vehicleRepair.lbl.addManPosExists.add': ['Add another one', 'Eine weitere hinzufügen'],
  'vehicleRepair.lbl.addManPosExists.edit': ['Edit the existing one', 'Die vorhandene bearbeiten'],
} as const satisfies Texts
