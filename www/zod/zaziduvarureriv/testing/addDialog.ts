import { onTestFinished } from 'vitest'
import { load } from '../../modules.ts'
import { positionAddDialog } from '../dialog/positionAddDialog.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { tiresData } from '../model/tiresData.ts'
import { find, openPageForDialogs } from './dialogs.ts'

/** A page on which the dialog for adding positions opens without asking the server. */
export async function openPageForAddDialog(): Promise<void> {
  await openPageForDialogs()
  const editDialog = await load('zod.dialog.positionEditDialog')
  tiresData.resetToDefaults()
  addDialogData.resetToDefaults()
  addDialogData.initializeData({ externalPositions: [], additionalRepairProcesses: [] })
  onTestFinished(() => {
    editDialog.closeDialog()
    positionAddDialog.closeDialog()
  })
}

/** The rows of a table as they read. */
export const rowsOf = (id: string): string[] =>
  [...find(id).querySelectorAll('tr[data-rowid]')].map((row) =>
    [...row.children]
      .map(({ textContent }) => textContent.trim())
      .filter(Boolean)
      .join(' '),
  )

export const optionsOf = (id: string): string[] => [...find<HTMLSelectElement>(id).options].map(({ text }) => text)
