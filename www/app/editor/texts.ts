/*
 * Holds the messages of the editor area by key, each as a pair with English first and German
 * second. Dialog titles, notices about kept drafts and the labels for the editor's own styles are
 * all here.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * Some keys are put together in code: the separator labels end in the names of `lineStyles` in
 * richTextConfigFactory.ts, so `Dotted` there needs `style.Dotted` here. Renaming one side alone
 * loses the label, and a search for the full key does not find its use. `satisfies` checks the
 * shape and keeps the exact keys in the type.
 */
export default {
  'editor.title.text': ['Text', 'Text'],
  'editor.title.letter': ['Letter', 'Brieftext'],
  'editor.loading': ['Loading the editor', 'Der Editor wird geladen'],
  'editor.notLoaded': [
    'The editor could not be loaded. Please check the connection.',
    'Der Editor konnte nicht geladen werden. Bitte prüfen Sie die Verbindung.',
  ],
  'editor.refused': [
    'Not saved. Your text is kept on this device; OK tries again.',
    'Nicht gespeichert. Ihr Text bleibt auf diesem Gerät; OK versucht es erneut.',
  ],
  'editor.later': ['Later', 'Später'],
  'editor.restored.text': [
    'This is your text from last time. It is not saved yet.',
    'Dies ist Ihr Text vom letzten Mal. Er ist noch nicht gespeichert.',
  ],
  'editor.restored.changedMeanwhile': [
    'This is your unsaved text from last time. The text on the server has changed since; saving replaces it.',
    'Dies ist Ihr ungespeicherter Text vom letzten Mal. Der Text auf dem Server wurde seither geändert; Speichern ersetzt ihn.',
  ],
  'editor.discard.Title': ['Discard the changes?', 'Änderungen verwerfen?'],
  'editor.discard.Text': [
    'What you have written since the last save will be lost.',
    'Was Sie seit dem letzten Speichern geschrieben haben, geht verloren.',
  ],
  'editor.discard.goOn': ['Keep writing', 'Weiterschreiben'],

  'vendor.RichText.styles.ThickCell': ['Thick border', 'Dicker Rahmen'],
  'vendor.RichText.styles.BorderedCell': ['Thin border', 'Dünner Rahmen'],
  'vendor.RichText.plugin.HorizontalSeparator.style.Dotted': ['Dotted', 'Gepunktet'],
  'vendor.RichText.plugin.HorizontalSeparator.style.Solid': ['Solid', 'Durchgezogen'],
  'vendor.RichText.plugin.HorizontalSeparator.style.Dashed': ['Dashed', 'Gestrichelt'],
  'vendor.RichText.plugin.HorizontalSeparator.style.Double': ['Double', 'Doppelt'],
} satisfies Texts
