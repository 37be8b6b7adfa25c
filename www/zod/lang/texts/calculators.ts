/*
 * Gives the English and German texts for cavity protection, for working out dents, and for
 * goodwill rule sets and actions. Each entry is a pair with English first, and "satisfies" checks
 * that shape while the literal types of the keys are kept.
 */
import type { Texts } from '../texts.ts'

/**
 * Keys are flat strings, so "mervalo.lbl.bulgehelp.dfactor" can have its own text beside
 * "mervalo.lbl.bulgehelp.dfactor.easy". A placeholder keeps its number in both languages: the rule
 * sets use {8} and {9} although each text has only one.
 */
export default {
  'zozavarudu.lbl.undercoatCavityDialog': ['Cavity and underbody protection', 'Hohlraum- und Unterbodenschutz'],

  'mervalo.lbl.bulgehelp_area': ['Area (dm²)', 'Fläche (dm²)'],
  'mervalo.lbl.bulgehelp.dfactor': ['Difficulty', 'Schwierigkeit'],
  'mervalo.lbl.bulgehelp.dfactor.easy': ['Easy', 'Leicht'],
  'mervalo.lbl.bulgehelp.dfactor.medium': ['Medium', 'Mittel'],
  'mervalo.lbl.bulgehelp.dfactor.heavy': ['Hard', 'Schwer'],
  'mervalo.lbl.bulgehelp.worktime': ['Working time', 'Arbeitszeit'],

  'vehicleRepair.lbl.parkingDents.dentTitle': ['Dent {0}', 'Delle {0}'],
  'vehicleRepair.lbl.parkingDents.size': ['Size class', 'Größenklasse'],
  'vehicleRepair.lbl.parkingDents.removeDent': ['Remove this dent', 'Diese Delle entfernen'],
  'vehicleRepair.lbl.parkingDents.removeAllDents': ['Remove all dents', 'Alle Dellen entfernen'],
  'vehicleRepair.lbl.parkingDentsLacquer': ['With painting', 'Mit Lackierung'],

  'vehicleRepair.lbl.guaranteeGoodwillSystem.materialPrice': ['Paint material:', 'Lackmaterial:'],
  'vehicleRepair.lbl.guaranteeGoodwillSystemRuleset1': [
    'Rule set 1 ({8} per time unit)',
    'Regelwerk 1 ({8} je Zeiteinheit)',
  ],
  'vehicleRepair.lbl.guaranteeGoodwillSystemRuleset2': [
    'Rule set 2 ({9} per time unit)',
    'Regelwerk 2 ({9} je Zeiteinheit)',
  ],
  'vehicleRepair.lbl.goodwillActionsMissing': [
    'Please tick at least one action.',
    'Bitte kreuzen Sie mindestens eine Maßnahme an.',
  ],
  'vehicleRepair.lbl.goodwillActionsNotLoaded': [
    'The manufacturer’s actions could not be loaded.',
    'Die Maßnahmen des Herstellers konnten nicht geladen werden.',
  ],
} as const satisfies Texts
