import { browserData } from '../../model/browserData.ts'
import { isDisabled, isMandatory } from './marks.ts'

const firstInput = (row: Element): HTMLElement | null =>
  row.querySelector<HTMLElement>('input:not([hidden]), button, select')

/** What was pressed may be gone now, and with it the place from which a screen reader goes on. */
function keepFocusInDialog(element: ParentNode): void {
  if (document.activeElement !== document.body) return
  ;(element as Element).closest?.<HTMLElement>('.zidAdDialogContent')?.focus()
}

/**
 * Puts the cursor into the first mandatory field of a form, else into the first that can be changed. On a touch screen that would
 * bring the keyboard over half of the form.
 */
export function setFocusToFirstInputRow(element: ParentNode): void {
  if (browserData.touch) return keepFocusInDialog(element)
  const rows = [...element.querySelectorAll<HTMLElement>('.zidAdExtSelInputRow')].filter(
    (row) => row.id !== '' && row.checkVisibility(),
  )
  const find = (isWanted: (id: string) => boolean) =>
    rows
      .filter((row) => isWanted(row.id.slice(0, -'Row'.length)))
      .map(firstInput)
      .find(Boolean)
  const input = find(isMandatory) ?? find((id) => !isDisabled(id))
  input?.focus()
}
