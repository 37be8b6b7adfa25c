/*
 * Keeps unsaved entries of the settings form for a later visit of the same login. keepSettings
 * takes the drawn form as the saved state and hands over the ways to read, restore and give up
 * entries; noteSavedSettings then moves that state on to what was sent.
 */
import { enterAgain, fieldsIn } from '../../enteredFields.ts'
import { keepInput, startKeeping, type Entries } from '../../keptInput.ts'
import { leaveWithoutQuestion } from './leaving.ts'
import { enteredPrintTexts } from './printTexts.ts'
import { data } from './state.ts'

let saved: Entries = {}

/**
 * Editor texts are spread last, so they replace the text area's value of the same name.
 */
export const enteredSettings = (form: HTMLFormElement): Entries => ({ ...fieldsIn(form), ...enteredPrintTexts(form) })

export function noteSavedSettings(sent: Entries): void {
  saved = sent
  keepInput()
}

/** Once the form is drawn and watched, and before the editors take their texts from it. */
export function keepSettings(form: HTMLFormElement): void {
  const entered = () => enteredSettings(form)
  saved = entered()
  const login = data().infos?.login
  void startKeeping({
    key: login && `settings|${login}`,
    saved: () => saved,
    entered,
    restore: (kept) => enterAgain(form, kept),
    giveUp() {
      saved = entered()
      leaveWithoutQuestion()
    },
  })
}
