/*
 * Registers the save command and a button that runs it, which also works while the text is
 * read-only.
 */
import { pluginNames } from '../config.ts'
import { icons } from '../icons.ts'
import type { Plugin } from '../plugin.ts'

const labels = {
  en: 'Save',
  de: 'Speichern',
  bg: 'Запис',
  fr: 'Enregistrer',
  hu: 'Mentés',
  ru: 'Сохранить',
  uk: 'Зберегти',
}

export const save: Plugin = (editor) => {
  const command = pluginNames.SAVE
  editor.addCommand(command, editor.fireSave)
  const label = editor.texts(labels)
  editor.addButton({ name: 'Save', label, icon: icons.save, group: 'document', command, worksReadOnly: true })
}
