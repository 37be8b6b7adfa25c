/*
 * Supplies the wording for the vehicle's technical data, each entry a pair with English first and
 * German second. A name in braces, such as {from} or {unit}, is a place for a value, so both
 * languages of an entry must use it unchanged.
 */
import type { Texts } from '../../../shell/texts.ts'

/**
 * `satisfies` checks the shape without replacing the inferred type.
 */
export default {
  'vehicle.technical.title': ['Technical data', 'Technische Daten'],
  'vehicle.technical.built': ['Model built {from} to {to}', 'Modell gebaut {from} bis {to}'],
  'vehicle.technical.builtSince': ['Model built since {from}', 'Modell gebaut seit {from}'],
  'vehicle.technical.previousOwners': ['Previous owners', 'Vorbesitzer'],
  'vehicle.technical.power': ['Power', 'Leistung'],
  'vehicle.technical.powerUnit': ['Unit of power', 'Einheit der Leistung'],
  'vehicle.technical.correspondingPower': ['Equals {power} {unit}', 'Entspricht {power} {unit}'],
  'vehicle.technical.fuel': ['Fuel', 'Kraftstoff'],
  'vehicle.technical.engineType': ['Type of engine', 'Motorbauart'],
  'vehicle.technical.gearbox': ['Type of gearbox', 'Getriebeart'],
  'vehicle.technical.emission': ['Emission class', 'Schadstoffklasse'],
  'vehicle.technical.colour': ['Colour', 'Farbe'],
  'vehicle.technical.paintMethod': ['Paint method', 'Lackiermethode'],
} satisfies Texts
