import { actionSheetController } from '@ionic/vue'
import { checkmark } from 'ionicons/icons'

export interface Choice {
  text: string
  isCurrent: boolean
  choose: () => void
}

/** Lets the user choose from a sheet; the current choice carries a check mark. */
export async function openChoiceSheet(choices: Choice[], cancel: string): Promise<void> {
  const sheet = await actionSheetController.create({
    buttons: [
      ...choices.map(({ text, isCurrent, choose }) => ({
        text,
        icon: isCurrent ? checkmark : undefined,
        cssClass: isCurrent ? 'action-sheet-selected' : undefined,
        handler: choose,
      })),
      { text: cancel, role: 'cancel' },
    ],
  })
  await sheet.present()
}
