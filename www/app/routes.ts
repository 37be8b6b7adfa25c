/*
 * Maps addresses to pages for vue-router. The areas `/auth`, `/middle` and `/inner` hold children
 * with relative paths, so `case/view/:caseId` is reached as `/inner/case/view/7`. Beside the
 * component, `meta` carries what belongs to the page: the key of its title, the case page it
 * counts as and the values to fetch for it. Login, logout and the change of client are imported
 * with the table, while the other pages load by dynamic import when they are first opened. An
 * address that fits no page is redirected to the login.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Calculation } from './case/calculationsService.ts'
import { fetchValues } from './pageValues.ts'
// The way out of a session has to be there without a connection, too.
import LoginPage from './session/LoginPage.vue'
import LogoutPage from './session/LogoutPage.vue'
import SwitchClientPage from './session/SwitchClientPage.vue'

/**
 * The one table of pages. States are named; the part before the dot is the area that frames them. Addresses of case pages are
 * "/inner/case/", the page's segment, "/" and the case id.
 */
export const routes: RouteRecordRaw[] = [
  {
    path: '/auth',
    children: [
      { name: 'auth.login', path: 'login', component: LoginPage },
      { name: 'auth.forgot', path: 'forgot', component: () => import('./session/ForgottenPasswordPage.vue') },
      {
        name: 'auth.logout',
        path: 'logout',
        meta: { isPassing: true },
        component: LogoutPage,
      },
      {
        name: 'auth.switch-client',
        path: 'switch-client',
        meta: { isPassing: true },
        component: SwitchClientPage,
      },
    ],
  },
  {
    path: '/middle',
    children: [
      {
        name: 'middle.client-select',
        path: 'client-select',
        // `/middle` has no component of its own, so this page appears without the frame that the
        // pages under `/inner` get.
        component: () => import('./session/ClientSelectPage.vue'),
      },
    ],
  },
  {
    path: '/inner',
    // The pages below are rendered in the router view of this layout. Going from one of them to
    // another keeps the same layout instance, so state held there outlives the change of page.
    component: () => import('./shell/InnerLayout.vue'),
    children: [
      {
        name: 'inner.dashboard',
        path: 'dashboard',
        meta: { title: 'dashboard.menu.Dashboard' },
        // The four pages of the dashboard area have no case id in their address and name nothing
        // to fetch.
        component: () => import('./dashboard/DashboardPage.vue'),
      },
      {
        name: 'inner.dashboard-settings',
        path: 'settings',
        meta: { title: 'dashboard.menu.Settings' },
        component: () => import('./dashboard/SettingsPage.vue'),
      },
      {
        name: 'inner.dashboard-support',
        path: 'support',
        meta: { title: 'dashboard.menu.Support' },
        component: () => import('./dashboard/SupportPage.vue'),
      },
      {
        name: 'inner.dashboard-information',
        path: 'information',
        meta: { title: 'dashboard.menu.Information' },
        component: () => import('./dashboard/InformationPage.vue'),
      },
      {
        name: 'inner.case-view',
        path: 'case/view/:caseId',
        meta: { title: 'case.caseOverview' },
        // The address names a case, but `meta` has neither `casePage` nor `fetch`, so the table
        // supplies no values for this page.
        component: () => import('./case/view/CaseViewPage.vue'),
      },
      {
        name: 'inner.case-edit-admin-data',
        path: 'case/edit-admin-data/:caseId',
        meta: { title: 'case.caseInformation', casePage: 'case_info', fetch: fetchValues('caseData', 'offices') },
        component: () => import('./case/info/CaseInfoPage.vue'),
      },
      {
        name: 'inner.case-edit-participants-data',
        path: 'case/edit-participants-data/:caseId',
        meta: {
          title: 'case.overview.participants.BlockTitle',
          casePage: 'participants',
          fetch: fetchValues('participants'),
        },
        component: () => import('./parties/tab/ParticipantsPage.vue'),
      },
      {
        name: 'inner.case-edit-participant-details-data',
        path: 'case/edit-participant-details-data/:caseId/:participantId',
        meta: {
          title: 'case.overview.participants.BlockTitle',
          casePage: 'participants',
          fetch: fetchValues('participant', 'comboBoxes', 'countries', 'wageLevels'),
        },
        // Navigation by name has to give both ids, as vue-router throws when a required parameter
        // is absent. Case 7 and participant 3 give
        // `/inner/case/edit-participant-details-data/7/3`. The page shares its `casePage` with the
        // list of participants, as do the pages for contacts, body shops and the address book.
        component: () => import('./parties/details/ParticipantPage.vue'),
      },
      {
        name: 'inner.case-add-participant-contact',
        path: 'case/add-participant-contact/:caseId/:participantId',
        meta: {
          title: 'case.participants.AddContactPerson',
          casePage: 'participants',
          fetch: fetchValues('participant'),
        },
        // A new contact has no id yet, so the address ends with the participant; the page for
        // editing adds `contactPersonId`.
        component: () => import('./parties/contacts/AddContactPersonPage.vue'),
      },
      {
        name: 'inner.case-edit-participant-contact',
        path: 'case/edit-participant-contact/:caseId/:participantId/:contactPersonId',
        meta: {
          title: 'case.participants.EditContactPerson',
          casePage: 'participants',
          fetch: fetchValues('participant'),
        },
        // Only the participant is fetched, as for adding; no value of the contact's own is named,
        // although its id is in the address.
        component: () => import('./parties/contacts/EditContactPersonPage.vue'),
      },
      {
        name: 'inner.case-add-participant-body-shop',
        path: 'case/add-participant-body-shop/:caseId/:participantId',
        meta: {
          title: 'case.participants.AddBodyShop',
          casePage: 'participants',
          fetch: fetchValues('participant', 'wageLevels'),
        },
        component: () => import('./parties/bodyShops/AddBodyShopPage.vue'),
      },
      {
        name: 'inner.case-edit-participant-body-shop',
        path: 'case/edit-participant-body-shop/:caseId/:participantId/:bodyShopId',
        meta: {
          title: 'case.participants.EditBodyShop',
          casePage: 'participants',
          fetch: fetchValues('participant', 'wageLevels'),
        },
        // Both body shop pages fetch the wage levels besides the participant, which the contact
        // pages do without.
        component: () => import('./parties/bodyShops/EditBodyShopPage.vue'),
      },
      {
        name: 'inner.participant-loadFromAddressBook',
        path: 'case/participant-from-address-book/:caseId/:participantId',
        meta: {
          title: 'case.overview.participants.BlockTitle',
          casePage: 'participants',
          fetch: fetchValues('participant'),
        },
        component: () => import('./parties/addressBook/LoadFromAddressBookPage.vue'),
      },
      {
        name: 'inner.case-edit-documents-data',
        path: 'case/edit-documents-data/:caseId',
        meta: {
          title: 'case.overview.documents.BlockTitle',
          casePage: 'documents',
          fetch: fetchValues('caseData', 'participants'),
        },
        component: () => import('./distribution/signing/SigningTabPage.vue'),
      },
      {
        name: 'inner.case-edit-documents-data-participants',
        path: 'case/edit-documents-data-participants/:caseId',
        meta: {
          title: 'case.overview.documents.BlockTitle',
          casePage: 'documents',
          fetch: fetchValues('caseData', 'participants'),
        },
        // This path begins like that of the page before, yet the two cannot be confused: a static
        // segment has to match as a whole, so `edit-documents-data` does not match
        // `edit-documents-data-participants`.
        component: () => import('./distribution/jobList/JobListPage.vue'),
      },
      {
        name: 'inner.case-edit-documents-data-participant-distribution',
        path: 'case/edit-documents-data-participant-distribution/:caseId/:participantId/:distributionId',
        meta: { title: 'case.overview.documents.BlockTitle', casePage: 'documents', fetch: fetchValues('caseData') },
        // All three ids are required here, and the participants are not fetched, unlike on the two
        // other documents pages.
        component: () => import('./distribution/jobPage/JobPage.vue'),
      },
      {
        name: 'inner.case-edit-vehicle-data',
        path: 'case/edit-vehicle-data/:caseId',
        meta: { title: 'case.vehicle', casePage: 'vehicle', fetch: fetchValues('vehicleTab') },
        component: () => import('./vehicle/tab/VehicleTabPage.vue'),
      },
      {
        name: 'inner.case-edit-photo',
        path: 'case/edit-photo/:caseId',
        // No `casePage`: the condition report leads here, too.
        meta: { title: 'case.overview.media.BlockTitle', isPassing: true },
        component: () => import('./media/editor/EditPhotoPage.vue'),
      },
      {
        name: 'inner.case-edit-media-data',
        path: 'case/edit-media-data/:caseId',
        meta: { title: 'case.overview.media.BlockTitle', casePage: 'media' },
        // Counts as a case page but names no values to fetch.
        component: () => import('./media/tab/MediaTabPage.vue'),
      },
      {
        name: 'inner.case-edit-calculation',
        path: 'case/edit-calculation/:caseId/:calculationId?',
        meta: {
          title: 'case.overview.calculations.pageTitle',
          casePage: 'calculation',
          fetch: fetchValues('caseData', 'calculationData', 'wageLevels', 'availablePaintMethods'),
          // The address may lack the calculation's id, so it is taken from the calculation that
          // was fetched: one with the id `c2` gives `{ calculationId: 'c2' }`. Without a
          // calculation the id is undefined. This reads `calculationData`, which therefore has to
          // stay among the names given to `fetchValues`.
          parametersOf: ({ calculationData }) => ({ calculationId: (calculationData as Calculation | null)?.id }),
        },
        component: () => import('./calculation/CalculationPage.vue'),
      },
      {
        name: 'inner.calculation-loadFromBodyShop',
        path: 'case/calculation-from-body-shop/:caseId/:calculationId/:bodyShopType',
        meta: {
          title: 'case.overview.calculations.pageTitle',
          casePage: 'calculation',
          fetch: fetchValues('caseData', 'calculationData'),
        },
        // Here the calculation's id is required, whereas the page before marks it with `?` as
        // optional.
        component: () => import('./calculation/bodyShop/LoadFromBodyShopPage.vue'),
      },
      {
        name: 'inner.case-edit-valuation',
        path: 'case/edit-valuation/:caseId',
        meta: {
          title: 'case.overview.valuations.BlockTitle',
          casePage: 'valuation',
          fetch: fetchValues('caseAndCombo', 'valuationData'),
        },
        component: () => import('./valuation/tab/ValuationTabPage.vue'),
      },
      {
        name: 'inner.case-edit-salvage-data',
        path: 'case/edit-salvage-data/:caseId',
        meta: {
          title: 'case.overview.salvage.BlockTitle',
          casePage: 'salvage',
          fetch: fetchValues('caseData', 'salvageData', 'salvageBuyerGroups', 'countries'),
        },
        component: () => import('./salvage/tab/SalvagePage.vue'),
      },
      {
        name: 'inner.case-edit-state-assessment-data',
        path: 'case/edit-state-assessment/:caseId',
        // The former address, under which devices may still keep entries.
        alias: 'case/edit-state-assessment-data/:caseId',
        meta: {
          title: 'assessment.stateAssessment',
          casePage: 'state_assessment',
          fetch: fetchValues('caseData', 'conditionReport', 'wageLevels', 'availablePaintMethods'),
        },
        // Both addresses lead to this one record, with the same `meta`. Navigation by name
        // produces the address in `path`, never the alias. The alias has to keep the same
        // parameters as the path.
        component: () => import('./conditionReport/tab/ConditionReportPage.vue'),
      },
      {
        name: 'inner.case-edit-results-data',
        path: 'case/edit-results-data/:caseId',
        meta: {
          title: 'case.overview.results.BlockTitle',
          casePage: 'results',
          fetch: fetchValues('caseData', 'totalLossOptions', 'printConfigurationsCollection'),
        },
        // `openResults` goes to this page by its name and reads the fetched values as
        // `ResultsPageValues`, so a change of the name or of the fetched values has to be made
        // there as well.
        component: () => import('./results/tab/ResultsPage.vue'),
      },
      ...(import.meta.env.DEV
        ? [
            {
              name: 'inner.case-calculation-zidad',
              path: 'case/calculation-zidad/:caseId',
              // Vite replaces `import.meta.env.DEV` with false in a production build. The spread
              // then adds nothing, and this address falls through to the redirect at the end of
              // the table.
              component: () => import('./calculation/pageComponent/PageComponentPage.vue'),
            },
          ]
        : []),
    ],
  },
  { path: '/:unknown(.*)*', redirect: { name: 'auth.login' } },
]
