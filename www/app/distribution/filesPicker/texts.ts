/*
 * Holds the wording of the file picker by key, as pairs with English first and German second.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The order within a pair decides the language, so a swapped pair would still compile. `satisfies`
 * checks the table against `Texts` but keeps the exact keys in the exported type, which an
 * annotation would widen.
 */
export default {
  'select case files': ['Select case files', 'Dateien des Falls auswählen'],
  'case.edit.documents.modal.SelectFiles.Title': ['Select documents', 'Dokumente auswählen'],
  'case.edit.documents.modal.SelectFiles.Selected': ['selected', 'gewählt'],
  'case.edit.documents.modal.SelectFiles.SelectedOf': ['of', 'von'],
  'case.edit.documents.modal.SelectFiles.Search.Placeholder': ['Search documents', 'Dokumente suchen'],
  'case.edit.documents.modal.SelectFiles.Categories.MainDocuments': ['Reports', 'Gutachten'],
  'case.edit.documents.modal.SelectFiles.Categories.Correspondence': ['Letters', 'Schreiben'],
  'case.edit.documents.modal.SelectFiles.Categories.Additional': ['Further files', 'Weitere Dateien'],
  'case.edit.documents.modal.SelectFiles.Categories.Photo': ['Photos', 'Fotos'],
  'component.shared.pdfFileButton.LastModifiedDate': ['Last changed', 'Zuletzt geändert'],
  'filesPicker.notLoaded': ['The documents could not be loaded.', 'Die Dokumente konnten nicht geladen werden.'],
  'filesPicker.nothing': ['There is nothing to add here.', 'Hier gibt es nichts zum Hinzufügen.'],
} satisfies Texts
