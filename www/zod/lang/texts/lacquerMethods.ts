/*
 * Supplies the English and German wording for settings that price paint material: by the
 * manufacturer's prices, by index, as a share of the labour or as a flat amount, with options for
 * coats, colours and special paints. It is pure data, a single object that maps a text key to a
 * pair of strings, English first and German second. Nothing is computed here; values such as a
 * currency or a unit have their place in the strings as numbered placeholders.
 */
import type { Texts } from '../texts.ts'

/**
 * Both strings of a pair must carry the same placeholders, since the number, not the position in
 * the sentence, says which value belongs there. With EUR for {0}, the surface price reads “Surface
 * (EUR/h)” in English and “Oberfläche (EUR/Std.)” in German. Numbers need not start at 0: the
 * guarantee and goodwill text uses {7} alone, on a second line after \n, so renumbering it would
 * ask for a different value. The closing “as const” keeps the keys and strings as readonly literal
 * types, while “satisfies” checks them against Texts without widening them.
 */
export default {
  'vehicleRepair.lbl.repairWageLacquerMaterialByManufacturer': [
    'By the manufacturer’s prices',
    'Nach Herstellerpreisen',
  ],
  'vehicleRepair.lbl.materialManufConstantPrice': ['Constant ({0})', 'Konstante ({0})'],
  'vehicleRepair.lbl.materialManufSurfacePercent': ['Surface (%)', 'Oberfläche (%)'],
  'vehicleRepair.lbl.materialManufSt1Price': ['Surface ({0}/h)', 'Oberfläche ({0}/Std.)'],
  'vehicleRepair.lbl.materialManufSt2Price': ['Repair up to 50 % ({0}/h)', 'Reparatur bis 50 % ({0}/Std.)'],
  'vehicleRepair.lbl.materialManufSt3Price': ['Repair over 50 % ({0}/h)', 'Reparatur über 50 % ({0}/Std.)'],
  'vehicleRepair.lbl.materialManufSt4Price': ['New part ({0}/h)', 'Neuteil ({0}/Std.)'],
  'vehicleRepair.lbl.materialManufSt5Price': ['Bare plastic ({0}/h)', 'Kunststoff roh ({0}/Std.)'],
  'vehicleRepair.lbl.materialManufListPrice': ['List price', 'Listenpreis'],
  'vehicleRepair.lbl.repairWageLacquerMaterialGuaranteeGoodwillSystem': [
    'Guarantee and goodwill\n{7}',
    'Garantie und Kulanz\n{7}',
  ],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.2layer': ['two coats', 'Zweischicht'],
  'vehicleRepair.lbl.guaranteeGoodwillSystem.3layer': ['three coats', 'Dreischicht'],
  'vehicleRepair.lbl.materialOpelStandardRate': ['Rate for guarantee and goodwill', 'Satz für Garantie und Kulanz'],
  'vehicleRepair.lbl.repairWageLacquerMaterialFlatPercRate': ['Share of the labour (%)', 'Anteil vom Lohn (%)'],
  'vehicleRepair.lbl.repairWageLacquerMaterialFlatAmount': ['Flat amount, net ({0})', 'Pauschal, netto ({0})'],
  'vehicleRepair.lbl.manufPreparationTimePercent': ['Preparation time (%)', 'Vorbereitungszeit (%)'],
  'vehicleRepair.lbl.isSurchargeForMatt': ['Surcharge for matt paint', 'Zuschlag für Mattlack'],
  'vehicleRepair.lbl.isLacquerAdjustColorTone4Coat': [
    'Match the colour of four-coat paint',
    'Farbton bei Vierschichtlack angleichen',
  ],

  'vehicleRepair.lbl.euroAztWageModePerHour': ['By time ({0}/{1})', 'Nach Zeit ({0}/{1})'],
  'vehicleRepair.lbl.repairWageLacquerMaterialPerPointAZT': ['By index', 'Nach Index'],
  'vehicleRepair.lbl.aztDataset': ['Data set', 'Datensatz'],
  'vehicleRepair.lbl.colourMixCounter': ['Mixes', 'Mischungen'],
  'vehicleRepair.lbl.azt3LayerPaintOption_1': ['Three coats, wet on wet', 'Dreischicht nass in nass'],
  'vehicleRepair.lbl.azt3LayerPaintOption_2': ['Three coats, with sanding', 'Dreischicht mit Zwischenschliff'],
  'vehicleRepair.lbl.azt4LayerPaintOption_1': ['Four coats, wet on wet', 'Vierschicht nass in nass'],
  'vehicleRepair.lbl.azt4LayerPaintOption_2': ['Four coats, sanded once', 'Vierschicht, einmal geschliffen'],
  'vehicleRepair.lbl.azt4LayerPaintOption_3': ['Four coats, sanded twice', 'Vierschicht, zweimal geschliffen'],

  'vehicleRepair.lbl.isCalculationWithoutConstant': ['Calculate without the constant', 'Ohne Konstante kalkulieren'],
  'vehicleRepair.lbl.isScratchResistant': ['Scratch-resistant paint', 'Kratzfester Lack'],
  'vehicleRepair.lbl.isMultiColoured': ['Several colours', 'Mehrfarbig'],
  'vehicleRepair.lbl.colourCount': ['Number of colours', 'Anzahl der Farben'],
  'vehicleRepair.lbl.isCertifiedMaterials': ['Certified materials', 'Zertifizierte Materialien'],
  'vehicleRepair.lbl.isAntiScratchingCoating': ['Anti-scratch coating', 'Kratzschutzbeschichtung'],
} as const satisfies Texts
