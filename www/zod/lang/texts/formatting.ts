import type { Texts } from '../texts.ts'

/** Names, sides, units and the marks of repair positions. */
export default {
  'vehicleRepair.lbl.unknown': ['Unknown', 'Unbekannt'],
  'zozavarudu.lbl.left': ['left', 'links'],
  'zozavarudu.lbl.right': ['right', 'rechts'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours': ['h', 'Std.'],
  'mervalo.lbl.sparepartPriceInfoConstTime.format': ['MM/YYYY', 'MM/YYYY'],

  'zozavarudu.lbl.imageExists': ['Photos are assigned', 'Fotos sind zugeordnet'],
  'zozavarudu.lbl.preDamage': ['Previous damage', 'Vorschaden'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.usedPart': ['Used part', 'Gebrauchtteil'],
  'zozavarudu.lbl.fremdleistung': ['Work by an outside firm', 'Fremdleistung'],
  'zozavarudu.lbl.optimization.1': ['Bodywork only', 'Nur Karosserie'],
  'zozavarudu.lbl.optimization.2': ['Without bodywork', 'Ohne Karosserie'],
  'vehicleRepair.lbl.crossSeries': ['Across model series', 'Baureihen\u00ADübergreifend'],
  'zozavarudu.lbl.fastTrack': ['Recorded with fast track', 'Mit Schnellerfassung aufgenommen'],
} as const satisfies Texts
