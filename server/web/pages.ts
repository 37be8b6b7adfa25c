import { activityRelatedDataPage, graphicalActivityRelatedDataPage } from './pages/activityRelatedDataPage.ts'
import {
  administrationPage,
  adminPage,
  companyDataPage,
  deltaUpdateTaskConfigPage,
  layoutAdminPage,
} from './pages/administrationPages.ts'
import { calculationResultPage } from './pages/calculationResultPage.ts'
import { contractListPage } from './pages/contractListPage.ts'
import { contractOpeningPage } from './pages/contractOpeningPage.ts'
import { graphicalPartSelectionPage } from './pages/graphicalPartSelectionPage.ts'
import { imageManagementPage } from './pages/imageManagementPage.ts'
import { outboxPage } from './pages/outboxPage.ts'
import { outsidePage } from './pages/outsidePage.ts'
import { settingsPage } from './pages/settingsPage.ts'
import { printAndSendPage } from './pages/printAndSendPage.ts'
import { equipmentPage, modelPage } from './pages/vehiclePages.ts'
import { trialModulesPage, trialSvgPage } from './pages/trialPages.ts'
import type { WebPage } from './webPage.ts'

/**
 * The one table of web pages, by the name in their address. Menus and the flow show them in this order; that of the flow is contract,
 * vehicle, equipment, part selection, cost rates, result, print and send. Each needs its script in `www/zod/web.ts`.
 */
export const pages = {
  contractOpeningPage,
  modelPage,
  equipmentPage,
  graphicalPartSelectionPage,
  imageManagementPage,
  activityRelatedDataPage,
  graphicalActivityRelatedDataPage,
  calculationResultPage,
  printAndSendPage,
  contractListPage: contractListPage(hasOlderPages),
  outboxPage,
  outsidePage,
  settingsPage,
  administrationPage,
  adminPage,
  companyDataPage,
  layoutAdminPage,
  deltaUpdateTaskConfigPage,
  trialModulesPage,
  trialSvgPage,
} satisfies Record<string, WebPage>

export type PageName = keyof typeof pages

function hasOlderPages(): boolean {
  return Object.values(pages).some(({ older }) => older)
}
