import { vi } from 'vitest'
import type { EditorParameters } from '../editor/parameters.ts'
import { StateAssessmentTotalsDialogController } from '../editor/stateAssessmentTotalsDialogController.ts'
import { definitionsOf, firstDefinitionSlide } from '../tab/reportPage.ts'
import type { Amount } from '../types.ts'
import { openReport } from './openReport.ts'

type TestReport = Awaited<ReturnType<typeof openReport>>

/** The editor as the report's page opens it for a position, without its screen and without the part selection. */
export async function openEditor(title = 'Left side', given?: TestReport) {
  const report = given ?? (await openReport())
  const { dialogs, page, services, tab } = report
  const position = report.position(title)
  const definitionIndex = definitionsOf(page).findIndex(({ data }) => data.items.includes(position))
  const { id, items } = definitionsOf(page)[definitionIndex]!.data
  page.slider.pagerClicked(firstDefinitionSlide + definitionIndex)
  const closed = tab.openDynamicDialog(items.indexOf(position), position, items, id)
  const dialog = await vi.waitUntil(() => dialogs.shown.at(-1), { timeout: 15_000 })

  vi.spyOn(services.zavZidadInstance, 'initialize').mockResolvedValue()
  const parameters = dialog.parameters.parameters as EditorParameters
  const editor = report.run(() => StateAssessmentTotalsDialogController(services, parameters, dialog.close))
  await editor.init()
  const work = editor.work.value
  return {
    ...report,
    ...work,
    editor,
    closed,
    data: position.data,
    storedPosition: () => report.stored()!.positions.find((stored) => stored.id === position.data.id)!,
    /** Each patch of a position as its members and their values. */
    sent: () =>
      report
        .patches('caseStateAssessmentItem')
        .map((operations) => Object.fromEntries(operations.map(({ path, value }) => [path, value]))),
    /** As a field does it. */
    enter(name: Amount, value: number | null) {
      work.findings.enterAmount(name, value)
      return work.findings.saveField(name, value)
    },
    /** The title of the message or question above the editor. */
    told: () => vi.waitUntil(() => dialogs.shown.findLast((shown) => shown !== dialog)?.title, { timeout: 15_000 }),
  }
}
