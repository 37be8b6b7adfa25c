/**
 * Holds the editor's own labels and messages, one table for each language. `createEditor` picks a
 * table by the configured language and passes it on to the toolbar and the dialogs.
 */
export const editorTexts = {
  en: {
    ok: 'OK',
    cancel: 'Cancel',
    text: 'Text',
    styles: 'Cell border',
    ltr: 'Left to right',
    rtl: 'Right to left',
    more: 'More tools',
    nothingToChoose: 'There is nothing to choose from.',
    missingPictures: 'Pictures are missing',
    withoutPictures: 'The text was pasted without pictures that are not on the clipboard.',
    choosePhoto: 'OK lets you choose a photo of this case in their place.',
  },
  de: {
    ok: 'OK',
    cancel: 'Abbrechen',
    text: 'Text',
    styles: 'Zellenrahmen',
    ltr: 'Von links nach rechts',
    rtl: 'Von rechts nach links',
    more: 'Weitere Werkzeuge',
    nothingToChoose: 'Es steht nichts zur Auswahl.',
    missingPictures: 'Bilder fehlen',
    withoutPictures: 'Der Text wurde ohne Bilder eingefügt, die nicht in der Zwischenablage liegen.',
    choosePhoto: 'Mit OK wählen Sie an ihrer Stelle ein Foto dieses Falls.',
  },
}
/**
 * Derived from the English table, so a key added or removed there changes the type too.
 */
export type EditorTexts = typeof editorTexts.en
