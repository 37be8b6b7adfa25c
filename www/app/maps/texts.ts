/*
 * The texts of the maps, each a pair with the English wording first and the German one second.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * Names in braces, such as `{distance}`, are places for values and must be spelled alike in both
 * languages, though their order in the sentence is free. `satisfies` checks the shape of the
 * entries and still keeps the exact keys in the type, which an annotation with `Texts` would not.
 */
export default {
  Address: ['Address', 'Adresse'],
  'module.google.maps.geocoding.MultipleAddresses.label': ['Several places fit', 'Mehrere Orte passen'],
  'module.google.maps.geocoding.Route.Label': [
    '{distance}, about {duration} from {start_address} to {end_address}',
    '{distance}, etwa {duration} von {start_address} nach {end_address}',
  ],
  'module.google.maps.geocoding.btn.StartNavigation': ['Route from here', 'Route von hier'],
  'module.google.maps.geocoding.GeoLocationNotAvailable.Text': [
    'This device does not tell where it is. Allow the app to use the location, and try again.',
    'Dieses Gerät nennt seinen Standort nicht. Erlauben Sie der App den Zugriff darauf und versuchen Sie es noch einmal.',
  ],
  'module.google.maps.geocoding.NoResults.Title': ['Address not found', 'Adresse nicht gefunden'],
  'module.google.maps.geocoding.NoResults.Text': [
    'Check street, postcode and town.',
    'Prüfen Sie Straße, Postleitzahl und Ort.',
  ],
  'module.google.maps.geocoding.Error.Title': ['The map is not available', 'Die Karte ist nicht verfügbar'],
  'module.google.maps.geocoding.Error.Text': [
    'The map service could not be reached. Check the connection and try again.',
    'Der Kartendienst war nicht zu erreichen. Prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
} satisfies Texts
