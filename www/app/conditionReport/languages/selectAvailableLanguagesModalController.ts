/*
 * Holds the state behind the choice of report languages: a reactive copy of the given ones, the
 * templates on offer and whether loading them failed. Selecting a language and setting the default
 * both work on that copy, and completeness is judged from it.
 */
import { reactive } from 'vue'
import { LocalesCollection, type Locale } from '../../entities/locales.ts'
import type { ConditionReportServices } from '../services.ts'

export interface ReportTemplate {
  key: string
  display_name: string
  code: string
  value: string
}

type Needs = Pick<ConditionReportServices, 'documentsService'>

export async function readReportTemplates({ documentsService }: Needs): Promise<ReportTemplate[]> {
  const { content } = await documentsService.getTemplatesFromCategory('STATE_ASSESSMENT')
  // Only the first category of the answer is used, and no category gives an empty list. `code` and
  // `value` repeat the key and the display name.
  return (content[0]?.entries ?? []).map((entry) => ({ ...entry, code: entry.key, value: entry.display_name }))
}

/** Works on a copy, so that nothing changes in the report before OK. */
export function SelectAvailableLanguagesModalController(needs: Needs, given: LocalesCollection) {
  const view = reactive({
    locales: new LocalesCollection(given.getLocalesAsArray()),
    availableTemplates: [] as ReportTemplate[],
    haveTemplatesFailed: false,
  })
  // Taken from the reactive view, not from the collection put into it, so that changes made below
  // are noticed.
  const { locales } = view

  async function loadTemplates(): Promise<void> {
    view.haveTemplatesFailed = false
    try {
      view.availableTemplates = await readReportTemplates(needs)
    } catch {
      // The failure ends here as a flag, so the caller gets no rejection. Templates from an
      // earlier load stay.
      view.haveTemplatesFailed = true
    }
  }

  function setDefault(chosen: Locale | undefined): void {
    // Clearing all of them first leaves at most one default, and none when `chosen` is undefined.
    for (const locale of locales.getLocales()) locale.unsetDefault()
    chosen?.setDefault()
  }

  const isComplete = (): boolean => Boolean(locales.getDefault()?.isSelected())

  /** The default passes to a language that is still selected. */
  function select(locale: Locale, isSelected: boolean): void {
    locale.setProperty('selected', isSelected)
    // With en_GB as default and fr_FR also selected, deselecting en_GB makes fr_FR the default.
    // Deselecting the last language leaves no default, and the choice is incomplete.
    if (!isComplete()) setDefault(locales.getSelected()[0])
  }

  return { view, loadTemplates, select, setDefault, isComplete }
}
