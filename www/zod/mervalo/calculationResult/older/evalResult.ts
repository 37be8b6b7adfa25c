import { markup, trustedMarkup, type Markup } from '../../../global/markup.ts'

/** Of what the page has drawn itself. The ids stay with the original. */
function copyOf(id: string): Markup | undefined {
  const copy = document.getElementById(id)?.cloneNode(true) as Element | undefined
  copy?.querySelectorAll('[id]').forEach((element) => element.removeAttribute('id'))
  return copy && trustedMarkup(copy.innerHTML)
}

function showAsNotice(title: Markup | undefined, content: Markup): void {
  zavInstance.makeValidationInfoPanel(title)
  document.getElementById('svCloseBtn')!.classList.replace('btn_sb_cancel', 'btn_sb_ok')
  zavInstance.formatErrorMessage(content)
  zavInstance.showAnimateValidationPanel()
}

/** Repeats the summary's evaluation in the status panel. */
export function showEvalResult(): void {
  const [error, rows] = [copyOf('divEvalResultError'), copyOf('tblEvalResult')]
  if (error) showAsNotice(undefined, error)
  else if (rows)
    showAsNotice(
      copyOf('divEvalResultTitle'),
      markup`<table id="tblEvalResultInfo" class="display compact cell-border tableRows">${rows}</table>`,
    )
}
