/** The texts of the sample wizard, which decides how a dented panel is repaired. */
import type { WrittenLanguage } from '../language.ts'

/**
 * The satisfies clause checks that each value is an English and German pair, yet keeps the exact
 * names, from which TextName is taken. A type annotation with Record<string, …> would widen the
 * names to string, and keyOf would then accept a misspelt one. A name is also the last part of the
 * message key, so renaming an entry changes its key.
 */
const texts = {
  damage: ['The damaged panel', 'Das beschädigte Teil'],
  vin: ['VIN', 'FIN'],
  panel: ['Panel', 'Teil'],
  description: ['Description of the damage', 'Beschreibung des Schadens'],
  earlierRepair: ['The panel has been repaired before', 'Das Teil wurde schon einmal repariert'],
  attachments: ['Photos and documents', 'Fotos und Dokumente'],

  sheet: ['The sheet metal', 'Das Blech'],
  sheetQuestion: ['Is the sheet torn or sharply creased?', 'Ist das Blech gerissen oder scharf geknickt?'],
  sheetHint: [
    'Look at edges and folds too. The picture shows an example.',
    'Prüfen Sie auch Kanten und Falze. Das Bild zeigt ein Beispiel.',
  ],

  paint: ['The paint', 'Der Lack'],
  paintQuestion: ['Is the paint cracked or scratched through?', 'Ist der Lack gerissen oder durchgekratzt?'],
  paintHint: ['Clean the spot first, and look along it.', 'Reinigen Sie die Stelle und sehen Sie flach darüber.'],
  paintPhoto: ['Photo of the spot', 'Foto der Stelle'],

  access: ['Access', 'Zugang'],
  accessAdvice: ['Check how the dent can be reached.', 'Prüfen Sie, wie die Delle zu erreichen ist.'],
  accessHint: [
    'Trim that has to come off is a position of its own. Where no tool gets behind the dent, it is pulled with glue.',
    'Verkleidung, die ausgebaut werden muss, ist eine eigene Position. Wo kein Werkzeug hinter die Delle kommt, wird sie mit Klebetechnik gezogen.',
  ],

  press: ['Repair without paint', 'Ausbeulen ohne Lackieren'],
  pressAdvice: ['The dent is pressed out; the paint stays.', 'Die Delle wird ausgedrückt, der Lack bleibt erhalten.'],
  repair: ['Repair and paint', 'Instandsetzen und lackieren'],
  repairAdvice: [
    'The panel is straightened, filled and painted.',
    'Das Teil wird gerichtet, gespachtelt und lackiert.',
  ],
  replace: ['Replace', 'Erneuern'],
  replaceAdvice: [
    'The panel cannot be restored; a new one is fitted.',
    'Das Teil ist nicht zu retten und wird ersetzt.',
  ],

  summary: ['Summary', 'Zusammenfassung'],
} satisfies Record<string, [english: string, german: string]>

type TextName = keyof typeof texts

/**
 * Wizard steps and wizardMessages have to build their keys here, so that both agree: 'vin' becomes
 * 'decisionWizard.lbl.sample.vin'.
 */
export const keyOf = (name: TextName): string => `decisionWizard.lbl.sample.${name}`

/**
 * Gives a flat map from message key to text in one language. For 'de' the key of 'panel' leads to
 * 'Teil', and any other language gets the English 'Panel'. The cast is needed because
 * Object.entries types its keys as plain strings.
 */
export const wizardMessages = (language: WrittenLanguage): Record<string, string> =>
  Object.fromEntries(
    Object.entries(texts).map(([name, [en, de]]) => [keyOf(name as TextName), language === 'de' ? de : en]),
  )
