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
  },
}
export type EditorTexts = typeof editorTexts.en
