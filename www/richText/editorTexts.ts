export const editorTexts = {
  en: {
    ok: 'OK',
    cancel: 'Cancel',
    text: 'Text',
    styles: 'Cell border',
    more: 'More tools',
    nothingToChoose: 'There is nothing to choose from.',
  },
  de: {
    ok: 'OK',
    cancel: 'Abbrechen',
    text: 'Text',
    styles: 'Zellenrahmen',
    more: 'Weitere Werkzeuge',
    nothingToChoose: 'Es steht nichts zur Auswahl.',
  },
}
export type EditorTexts = typeof editorTexts.en
