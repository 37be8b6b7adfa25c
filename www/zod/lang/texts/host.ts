import type { Texts } from '../texts.ts'

/** What the part selection says of storing and sending work inside the app. */
export default {
  'tamberil.noConnection': [
    'There is no connection to the server. Please try again when you are online.',
    'Es besteht keine Verbindung zum Server. Bitte versuchen Sie es online noch einmal.',
  ],
  'tamberil.keptWithoutConnection': [
    'There is no connection. Your changes are kept on this device until they can be sent.',
    'Es besteht keine Verbindung. Ihre Änderungen bleiben auf diesem Gerät, bis sie gesendet werden können.',
  ],
  'tamberil.keptAfterFailure': [
    'Your changes could not be sent. They are kept on this device until they can be sent.',
    'Ihre Änderungen konnten nicht gesendet werden. Sie bleiben auf diesem Gerät, bis sie gesendet werden können.',
  ],
  'tamberil.keptFromOthers': [
    'Somebody else is working on this case. Your changes are kept on this device until you can work on it again.',
    'Jemand anderes bearbeitet diesen Fall. Ihre Änderungen bleiben auf diesem Gerät, bis Sie ihn wieder bearbeiten können.',
  ],
  'tamberil.discard.title': ['Discard your changes?', 'Änderungen verwerfen?'],
  'tamberil.discard.text': [
    'What you have entered since you opened the vehicle will be lost.',
    'Was Sie seit dem Öffnen des Fahrzeugs eingegeben haben, geht verloren.',
  ],
  'tamberil.discard.ratesStay': [
    'The cost rates are already saved and stay as they are now.',
    'Die Kostensätze sind schon gespeichert und bleiben, wie sie jetzt sind.',
  ],
  'tamberil.discard.equipmentStays': [
    'The equipment is already saved and stays as it is now.',
    'Die Ausstattung ist schon gespeichert und bleibt, wie sie jetzt ist.',
  ],
  'tamberil.languageFailed': [
    'The vehicle data could not be loaded in this language.',
    'Die Fahrzeugdaten konnten in dieser Sprache nicht geladen werden.',
  ],
} as const satisfies Texts
