import { resultPage, type ResultPageData } from './page.ts'

interface Command {
  /** Of its button. */
  id: string
  /** A message key. */
  label: string
  /** Always, unless this says otherwise. */
  isOffered?(data: ResultPageData): boolean
  isDisabled?(data: ResultPageData): boolean
  /** A dialog is imported here, when it is asked for. A failure is reported. */
  run(): unknown
}

/** The buttons beside the page's title, from left to right. */
export const commands: Command[] = [
  {
    id: 'btnPrint',
    label: 'common.btn.print',
    isDisabled: ({ summary }) => !summary?.hasPrintResult,
    run: () => resultPage().onPrint(),
  },
]
