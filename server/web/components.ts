import type { Component } from './call.ts'
import { alternativePartRemoteHelper } from './components/alternativePartRemoteHelper.ts'
import { calculationOptimizer } from './components/calculationOptimizer.ts'
import { calculationResultRemoteHelper } from './components/calculationResultRemoteHelper.ts'
import { activityRelatedDataPage } from './components/activityRelatedDataPage.ts'
import { administrationPage } from './components/administrationPage.ts'
import { chapterSortingRemoteHelper } from './components/chapterSortingRemoteHelper.ts'
import { calculationEventRemoteHelper, commentRemoteHelper } from './components/comments.ts'
import { companyDataMan } from './components/companyDataMan.ts'
import { adminPage, companyDataPage } from './components/companyPages.ts'
import { contractListPage } from './components/contractListPage.ts'
import { contractOpeningPage } from './components/contractOpeningPage.ts'
import { graphicalPartSelectionPage, partSelectionTools } from './components/graphicalPartSelectionPage.ts'
import { imagesRemoteHelper } from './components/imagesRemoteHelper.ts'
import { outboxPage } from './components/outboxPage.ts'
import { outsidePage } from './components/outsidePage.ts'
import { pageflowNavigation } from './components/pageflowNavigation.ts'
import { partsInformation } from './components/partsInformation.ts'
import { printDlgComponentMvl } from './components/printDlgComponentMvl.ts'
import { printService } from './components/printService.ts'
import { settingsPage } from './components/settingsPage.ts'
import { vehicleWidgets } from './components/vehicleWidgets.ts'
import { zavodiDudez } from './components/zavodiDudez.ts'
import { zidAdRemoteHelper } from './components/zidAdRemoteHelper.ts'
import { recalculateWithTicks } from './olderResult/actions.ts'
import { executeBlanketCalculation } from './olderResult/blanket.ts'
import { startEditEvalRelevantData } from './olderResult/evalData.ts'
import { partPriceActions } from './olderResult/partPrices.ts'
import { resultPageActions } from './resultPage/actions.ts'
import { calculationPrintDlgHelper } from './resultPage/printing.ts'
import { sqlStatisticHelper } from './sqlStatistics.ts'
import { globalMenu, versionsDataCollector } from './tools.ts'

/** What the dispatcher answers, by `componentName`. */
export const components: Record<string, Component> = {
  chapterSortingRemoteHelper,
  'comment.RemoteHelper': commentRemoteHelper,
  'global.Menu': globalMenu,
  'global.PageflowNavigation': pageflowNavigation,
  'global.SQLStatisticHelper': sqlStatisticHelper,
  'images.RemoteHelper': imagesRemoteHelper,
  'printSrv.PrintService': printService,
  'revudade.remoteHelper': partsInformation,
  'standIn.companyDataMan': companyDataMan,
  'standIn.contractListPage': contractListPage,
  'standIn.outboxPage': outboxPage,
  'standIn.outsidePage': outsidePage,
  'standIn.vehicleWidgets': vehicleWidgets,
  'vehicleRepair.activityRelatedDataPage': activityRelatedDataPage,
  'vehicleRepair.administrationPage': administrationPage,
  'vehicleRepair.adminPage': adminPage,
  'vehicleRepair.alternativePartRemoteHelper': alternativePartRemoteHelper,
  'vehicleRepair.calculationEventRemoteHelper': calculationEventRemoteHelper,
  'vehicleRepair.CalculationOptimizer': calculationOptimizer,
  'vehicleRepair.calculationPrintDlgHelper': calculationPrintDlgHelper,
  'vehicleRepair.calculationResultPage': {
    checkAndExecuteCalculation: recalculateWithTicks,
    executeBlanketCalculation,
    startEditEvalRelevantData,
    ...partPriceActions,
    ...resultPageActions,
  },
  'vehicleRepair.calculationResultRemoteHelper': calculationResultRemoteHelper,
  'vehicleRepair.companyDataPage': companyDataPage,
  'vehicleRepair.contractOpeningPage': contractOpeningPage,
  'vehicleRepair.graphicalActivityRelatedDataPage': activityRelatedDataPage,
  'vehicleRepair.graphicalPartSelectionPage': partSelectionTools,
  'vehicleRepair.printDlgComponentMvl': printDlgComponentMvl,
  'vehicleRepair.settingsPage': settingsPage,
  'vehicleRepair.zavodiDudez': zavodiDudez,
  versionsDataCollector,
  'zaziduvarureriv.graphicalPartSelectionPage': graphicalPartSelectionPage,
  'zaziduvarureriv.ZidAdRemoteHelper': zidAdRemoteHelper,
}
