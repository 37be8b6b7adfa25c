/*
 * Links the page ids that the server sends to this app's routes and titles, and decides which
 * pages a user gets to see. The server's list is turned into a collection with routes, then
 * filtered by what the app has, by edition, by whether the case is on the device and by
 * permission, and finally offered as buttons in an action sheet. The methods call each other
 * through the shared service. Beside this, the code labels vehicles, fetches the endpoint rules of
 * a case, opens its notes and forwards orders.
 */
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import type { CaseData, SubVehicle } from '../../entities/case.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import {
  WorkflowEndpointItemCollection,
  WorkflowVisibilityItemCollection,
  type WorkflowVisibilityItem,
} from '../workflowItems.ts'
import type { CaseService, CaseServiceNeeds } from './types.ts'

interface CasePage {
  state: string
  title: string
}

/** Pages of a case by the id that the server gives them. */
const pages: Record<string, CasePage> = {
  case_info: { state: 'inner.case-edit-admin-data', title: 'case.caseInformation' },
  participants: { state: 'inner.case-edit-participants-data', title: 'case.overview.participants.BlockTitle' },
  valuation: { state: 'inner.case-edit-valuation', title: 'case.overview.valuations.BlockTitle' },
  vehicle: { state: 'inner.case-edit-vehicle-data', title: 'case.vehicle' },
  calculation: { state: 'inner.case-edit-calculation', title: 'case.overview.calculations.pageTitle' },
  media: { state: 'inner.case-edit-media-data', title: 'case.overview.media.BlockTitle' },
  salvage: { state: 'inner.case-edit-salvage-data', title: 'case.overview.salvage.BlockTitle' },
  results: { state: 'inner.case-edit-results-data', title: 'case.overview.results.BlockTitle' },
  documents: { state: 'inner.case-edit-documents-data', title: 'case.overview.documents.BlockTitle' },
  state_assessment: { state: 'inner.case-edit-state-assessment-data', title: 'assessment.stateAssessment' },
}

/**
 * Found by id and by state alike: valuation and inner.case-edit-valuation give the same title. The
 * states added after the generated entries have no page id here, so they can be looked up only by
 * state.
 */
const titles: Record<string, string> = {
  ...Object.fromEntries(
    Object.entries(pages).flatMap(([id, { state, title }]) => [
      [id, title],
      [state, title],
    ]),
  ),
  'inner.case-edit-participant-details-data': 'case.overview.participants.BlockTitle',
  'inner.participant-loadFromAddressBook': 'case.overview.participants.BlockTitle',
  'inner.case-edit-participant-body-shop': 'case.participants.EditBodyShop',
  'inner.case-add-participant-body-shop': 'case.participants.AddBodyShop',
  'inner.case-edit-participant-contact': 'case.participants.EditContactPerson',
  'inner.case-add-participant-contact': 'case.participants.AddContactPerson',
  'inner.case-calculation-zidad': 'case.overview.calculations.pageTitle',
  'inner.calculation-loadFromBodyShop': 'case.overview.calculations.pageTitle',
  'inner.case-edit-photo': 'case.overview.media.BlockTitle',
  'inner.case-edit-documents-data-participants': 'case.overview.documents.BlockTitle',
  'inner.case-edit-documents-data-participant-distribution': 'case.overview.documents.BlockTitle',
}

/** Neither for cases on the device nor in the inspection firm's edition. */
const onlineOnly = new Set(['valuation', 'state_assessment', 'salvage', 'results', 'documents'])

/**
 * Object.hasOwn keeps an id such as "constructor" from matching something inherited. False means
 * that the app has no route for the id.
 */
const getCasePageUrl = (pageId: string): string | false => (Object.hasOwn(pages, pageId) ? pages[pageId]!.state : false)

/** The pages as the server lists them, each with the way to it. */
export function casePagesOf(items: object[] | undefined, calculationId: string): WorkflowVisibilityItemCollection {
  const collection = new WorkflowVisibilityItemCollection('case_pages', items)
  for (const item of collection.getList()) {
    // An item without a route gets false here but stays in the list; showPageButton sorts it out
    // later.
    item.href = getCasePageUrl(item.getId() ?? '')
    // The calculation page must know which calculation to open. openCaseNavigation hands this
    // property on as a route parameter.
    if (item.getId() === 'calculation') item.setProperty('calculation_id', calculationId)
  }
  return collection
}

type PagesAnswer<Pages> = StatusEnvelope & { data?: Pages }

export interface CaseNavigation {
  getCasePageUrl(pageId: string): string | false
  /** Message key of the title of a page, by its id or its state. */
  getCasePageTranslationKey(pageOrState: string): string
  getBreadcrumbPages(caseId: string): Promise<PagesAnswer<WorkflowVisibilityItemCollection>>
  showPageButton(pageId: string | undefined, items: readonly WorkflowVisibilityItem[] | undefined): boolean
  /** Whether the user has the right to a page. */
  mayOpenPage(caseId: string, pageId: string): Promise<boolean>
  /** Offers the pages of the open case. */
  openCaseNavigation(): Promise<void>
  getVehicleLabel(vehicle: Partial<SubVehicle> | undefined): string
  /** Whether the selected vehicle was taken over from another system. */
  isZAZSelected(record: CaseData): boolean
  /** With `andSet` the page's controls follow the answer. */
  getEndpointTreatments(caseId: string, andSet?: boolean): Promise<WorkflowEndpointItemCollection>
  /** Shows the notes about the case's vehicle. Resolves with whether there are any now. */
  openCaseNotesModal(caseId: string, caseNo?: string): Promise<{ has_vehicle_notes: boolean } | undefined>
  forwardToAssignee(orderId: string, assignee: string, comment: string): Promise<unknown>
}

export function caseNavigation(service: CaseService, needs: CaseServiceNeeds): CaseNavigation {
  const { appVariantService, caseAnywhere, disabledByWorkflowService, i18nService, luvanActionSheet } = needs
  const { messageService, navigation, securityService, server } = needs
  const { translate } = i18nService
  const isBrenna = (): boolean => appVariantService.getVariantId() === 'brenna'
  // The right hangs on the item's permission_key, not on its page id, so it can be judged only
  // once the server's list is there.
  const isPermitted = (item: WorkflowVisibilityItem): boolean =>
    securityService.isUserAllowedToOpenPage(item.getProperty<string>('permission_key') ?? '')

  return {
    getCasePageUrl,
    getCasePageTranslationKey: (name) => (Object.hasOwn(titles, name) ? titles[name]! : ''),

    async getBreadcrumbPages(caseId) {
      // Neither call needs the other's result, so they run side by side. If one fails, the whole
      // method fails.
      const [answer, calculationId] = await Promise.all([
        server.get<PagesAnswer<object[]>>('caseBreadCrumbPages', { id: caseId }),
        service.getSelectedCaseCalculationId(caseId),
      ])
      // Status fields of the answer are kept; only the plain list is replaced by the collection.
      return { ...answer, data: casePagesOf(answer.data, calculationId) }
    },

    showPageButton(pageId, items) {
      if (!pageId || !items) return false
      // The server also knows pages that this app doesn't have.
      if (!service.getCasePageUrl(pageId)) return false
      // In the brenna edition, salvage ends here whatever the server's list says, while media goes
      // on to the check of the items.
      if (onlineOnly.has(pageId) && (isBrenna() || caseAnywhere.toOffline(navigation.caseId))) return false
      // One and the same item must match the id, be enabled and be permitted. An id that the
      // server did not list gives false.
      return items.some((item) => item.getId() === pageId && Boolean(item.getProperty('enabled')) && isPermitted(item))
    },

    async mayOpenPage(caseId, pageId) {
      // The quick check needs no request; the server's list is fetched only when it fails.
      if (securityService.isUserAllowedToOpenPage(pageId)) return true
      // The right to a page may have another name than the page.
      const { data } = await service.getBreadcrumbPages(caseId)
      // Unlike showPageButton, this does not look at enabled, because only the right is asked for.
      // Without data the answer is false.
      return data?.getList().some((item) => item.getId() === pageId && isPermitted(item)) ?? false
    },

    async openCaseNavigation() {
      const { caseId } = navigation
      if (!caseId) return
      const { data } = await service.getBreadcrumbPages(caseId)
      const items = data?.getList() ?? []
      // Compared by title instead of by state, so that a page below a listed one still marks that
      // one as current.
      const currentTitle = service.getCasePageTranslationKey(navigation.current)
      const buttons: SheetButton[] = items
        .filter((item) => service.showPageButton(item.getId(), items))
        .map((item) => ({
          text: translate(service.getCasePageTranslationKey(item.getId() ?? '')),
          // Pages below one of these, such as a single party, have its title.
          isCurrent: service.getCasePageTranslationKey(item.getId() ?? '') === currentTitle,
          // href is a real state name here, because showPageButton has already dropped the items
          // whose href is false.
          callback: () =>
            navigation.go(String(item.href), { caseId, calculationId: item.getProperty('calculation_id') }),
        }))
      // On the overview itself, a button leading to it would go nowhere new, so it is added only
      // elsewhere. It is put in front of the pages.
      if (navigation.current !== 'inner.case-view')
        buttons.unshift({
          text: translate('case.caseOverview'),
          className: 'qv-separator',
          callback: () => navigation.goBack('inner.case-view'),
        })
      if (!isBrenna()) {
        // This must come before the dashboard button is added, or the separator would land on that
        // one. The last button is the last page, or the overview button when no page is shown;
        // with neither there is nothing to mark.
        const last = buttons.at(-1)
        if (last) last.className = 'qv-separator'
        buttons.push({
          text: translate('dashboard.menu.Dashboard'),
          callback: () => navigation.goBack('inner.dashboard'),
        })
      }
      luvanActionSheet.setup(buttons, translate('common.Cancel'))
    },

    getVehicleLabel(vehicle) {
      if (!vehicle) return ''
      // A vehicle without a source is labelled as ZAV, whereas no vehicle at all gives an empty
      // label.
      const source = vehicle.vehicle_identification_source ?? 'ZAV'
      const displayName = (vehicle.display_name as string | undefined) ?? ''
      // Only imported vehicles carry a suffix: the display name "ZAZ 2" leaves "2", which is put
      // after the translated label. For other sources the display name is ignored.
      const count = source === 'ZAZ_AX_IMPORT' ? displayName.replace('ZAZ ', '') : ''
      const label = translate(`case.edit.vehicleData.vehicle_${source}`)
      return count ? `${label} ${count}` : label
    },

    isZAZSelected(record) {
      // When the field is absent, the case's own id counts as the selection: a case with id 7
      // looks for the sub-vehicle with id 7. A null or empty field means that nothing is selected
      // and gives false.
      const selected = record.vehicles_selected === undefined ? (record.id ?? '') : record.vehicles_selected
      if (!selected) return false
      const vehicle = record.sub_vehicles?.find(({ id }) => id === selected)
      // A selected id that is not among the sub-vehicles, or a record without any, throws instead
      // of giving false, so callers must expect an exception.
      if (!vehicle) throw new Error('QV_ERR_CASE_BAD_VEHICLE_SELECTED')
      // Every format other than VXS counts, even a missing one.
      return vehicle.exchange_format !== 'VXS'
    },

    async getEndpointTreatments(caseId, andSet) {
      type Answer = StatusEnvelope<object[]> & { additional_data?: DataRecord }
      // The default covers answers that leave out additional_data, so the collection gets an
      // object.
      const { data, additional_data = {} } = await server.get<Answer>('caseEndpointTreatments', { id: caseId })
      const endpoints = new WorkflowEndpointItemCollection(translate, 'case_endpoints', data, additional_data)
      // The same service also receives the endpoints that come with a record when it is formatted.
      // Without andSet the call only reads and leaves the controls as they are.
      if (andSet) disabledByWorkflowService.setCaseEndPointItemCollection(caseId, endpoints)
      return endpoints
    },

    async openCaseNotesModal(caseId, caseNo) {
      // The number is fetched only when the caller left it out. An empty string counts as given
      // and causes no request.
      const { data } = caseNo === undefined ? await service.getPart(caseId, ['case_no']) : { data: { case_no: caseNo } }
      return messageService.caseNotes({ caseId, caseNo: (data?.case_no as string | undefined) ?? '' })
    },

    // Nothing in the service changes here; the server's answer, or its failure, goes straight to
    // the caller.
    forwardToAssignee: (orderId, assignee, comment) =>
      server.put('forwardToAssignee', { id: orderId, forwardTo: assignee }, { comment }),
  }
}
