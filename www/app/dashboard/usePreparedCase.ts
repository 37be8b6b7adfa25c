/*
 * Fills a form with the choices for a case and turns what is selected into the data a case is
 * prepared from. Loading fetches the lists first, because the next step searches or extends them:
 * a given case brings its own values, otherwise defaults are set and workflows fetched. The form
 * holds selections as codes, and the result looks each one up in its list again, so a code without
 * an entry counts as not chosen.
 */
import { reactive } from 'vue'
import { WorkflowSimple, type WorkflowReference, type WorkflowService } from '../case/workflowService.ts'
import type { CaseAnswer } from '../entities/case.ts'
import { readPath } from '../entities/paths.ts'
import type { OfficeService } from '../session/officeService.ts'
import type { SettingsService } from '../session/settingsService.ts'
import type { UserService } from '../session/userService.ts'
import type { Option } from '../shell/types.ts'
import type { PreparedCase } from './newCaseData.ts'

interface PreparedCaseNeeds {
  officeService: Pick<OfficeService, 'list'>
  settingsService: Pick<SettingsService, 'comboList' | 'ASSESSORS' | 'CLAIM_TYPES'>
  userService: Pick<UserService, 'getSetting' | 'getUser' | 'setSetting'>
  caseService: { get(caseId: string): Promise<CaseAnswer> }
  workflowService: WorkflowService
}
type ClaimType = Option & { claim_type_code?: string }

/**
 * Name of the user setting that result writes and startWithDefaults reads.
 */
const lastOffice = 'LAST_OFFICE'

/** The choices for a case: what it holds stays one of them when the company has given it up. */
const withHeld = <Entry extends Option>(list: Entry[], held: Entry): Entry[] =>
  !held.code || list.some(({ code }) => code === held.code) ? list : [...list, held]

/** The choices for a case: what can be chosen, and what is chosen at first. */
export function usePreparedCase(needs: PreparedCaseNeeds, caseId?: string) {
  const { settingsService } = needs
  const form = reactive({
    isLoaded: false,
    hasFailed: false,
    offices: [] as Option[],
    assessors: [] as Option[],
    claimTypes: [] as ClaimType[],
    office: '',
    assessor: '',
    claimType: '',
    free1: '',
    free2: '',
    workflows: [] as Option[],
    workflow: '',
  })

  /** A new case is that of the user, if he is an assessor, and belongs to the office of the case that was made here before. */
  function startWithDefaults(): void {
    const userId = needs.userService.getUser()?.id
    const last = needs.userService.getSetting(lastOffice)
    // A single office is taken whatever was used last. With offices A and B and a last one C,
    // nothing is found, the selection stays empty and result gives nothing until the user chooses.
    const usual = form.offices.length === 1 ? form.offices[0] : form.offices.find(({ code }) => code === last)
    form.office = usual?.code ?? ''
    form.assessor = form.assessors.find(({ code }) => code === userId)?.code ?? ''
  }

  /** Companies without workflows of their own have nothing to choose. */
  async function loadWorkflows(): Promise<void> {
    // A missing user or module list counts as not having the module; the choices then stay empty.
    if (!needs.userService.getUser()?.modules?.includes('module_workflow')) return
    const { data } = await needs.workflowService.getWorkflows('case')
    const workflows = (data?.workflows ?? []) as WorkflowReference[]
    form.workflows = workflows.filter(({ active }) => active).map(({ id, name }) => ({ code: id!, value: name }))
  }

  // Must run after the lists are set, since it appends held values that they lack. Each list is
  // extended before use, so that result finds the selected code in it.
  async function startWithCase(id: string): Promise<void> {
    const { casedata } = await needs.caseService.get(id)
    // Null and missing values become an empty string, which the form uses for nothing selected.
    const text = (path: string): string => readPath<string | null>(casedata, path) ?? ''
    // The code stands in for a missing name: an office_id of 7 without a name gives an entry
    // labelled 7. Without a code nothing is added to the list.
    const held = (code: string, name: string): Option => ({ code: text(code), value: text(name) || text(code) })
    const office = held('office_id', 'admin_data.office')
    const assessor = held('admin_data.assessor_id', 'admin_data.assessor')
    const claimType = held('admin_data.claim_type_id', 'admin_data.claim_type')
    form.offices = withHeld(form.offices, office)
    form.assessors = withHeld(form.assessors, assessor)
    // Matters only when the held claim type is appended; one whose code is listed keeps the entry
    // from the list.
    const claim_type_code = text('admin_data.claim_type_code') || undefined
    form.claimTypes = withHeld(form.claimTypes, { ...claimType, claim_type_code })
    form.office = office.code
    form.assessor = assessor.code
    form.claimType = claimType.code
    form.free1 = text('admin_data.case_free1')
    form.free2 = text('admin_data.case_free2')
  }

  async function load(): Promise<void> {
    form.hasFailed = false
    try {
      const { ASSESSORS, CLAIM_TYPES } = settingsService
      // Both are fetched at once, and if either fails the whole load counts as failed.
      const [{ offices }, { settingsDataMap }] = await Promise.all([
        needs.officeService.list(),
        settingsService.comboList(`${ASSESSORS},${CLAIM_TYPES}`),
      ])
      form.offices = offices.map(({ id, officeName = '' }) => ({ code: id, value: officeName }))
      form.assessors = settingsDataMap[ASSESSORS] ?? []
      form.claimTypes = settingsDataMap[CLAIM_TYPES] ?? []
      if (caseId) await startWithCase(caseId)
      else {
        startWithDefaults()
        await loadWorkflows()
      }
      // Set last, when lists and selections are complete. A failure on the way leaves it as it was
      // and sets hasFailed, which the next load clears.
      form.isLoaded = true
    } catch (error) {
      console.warn('The choices for a case could not be loaded', error)
      form.hasFailed = true
    }
  }

  // Gives the whole entry, with its name and any further fields, as the form keeps only the code.
  const chosen = <Entry extends Option>(list: Entry[], code: string): Entry | undefined =>
    list.find((entry) => entry.code === code)

  return {
    form,
    load,
    /** Nothing while no office is chosen. */
    result(): PreparedCase | undefined {
      const office = chosen(form.offices, form.office)
      if (!office) return undefined
      // Remembered when the result is taken, not at each selection, and only for a new case: the
      // office of an existing case must not become the default for the next one.
      if (!caseId) needs.userService.setSetting(lastOffice, office.code)
      // Stays undefined for an existing case, whose workflows are not loaded; the result then has
      // no workflow key at all.
      const workflow = chosen(form.workflows, form.workflow)
      return {
        office,
        assessor: chosen(form.assessors, form.assessor),
        claim_type: chosen(form.claimTypes, form.claimType),
        case_free1: form.free1,
        case_free2: form.free2,
        ...(workflow && {
          workflow: new WorkflowSimple(needs.workflowService, {
            target: 'case',
            id: workflow.code,
            name: workflow.value,
          }),
        }),
      }
    },
  }
}
