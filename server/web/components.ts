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
import { deltaUpdateTaskConfigPage } from './components/deltaUpdateTaskConfigPage.ts'
import { damageReportActions } from './components/damageReport.ts'
import { decisionWizard } from './components/decisionWizard.ts'
import { dentMeasuringActions } from './components/dentMeasuring.ts'
import { graphicalPartSelectionPage, partSelectionTools } from './components/graphicalPartSelectionPage.ts'
import { imagesRemoteHelper } from './components/imagesRemoteHelper.ts'
import { outboxPage } from './components/outboxPage.ts'
import { outsidePage } from './components/outsidePage.ts'
import { pageflowNavigation } from './components/pageflowNavigation.ts'
import { partsInformation } from './components/partsInformation.ts'
import { printDlgComponentMvl } from './components/printDlgComponentMvl.ts'
import { printService } from './components/printService.ts'
import { repairManuals } from './components/repairManuals.ts'
import { settingsPage } from './components/settingsPage.ts'
import { vehicleWidgets } from './components/vehicleWidgets.ts'
import { zavodiDudez } from './components/zavodiDudez.ts'
import { zidAdRemoteHelper } from './components/zidAdRemoteHelper.ts'
import { zirOvOduv } from './components/zirOvOduv.ts'
import { zodRemoteHelper } from './components/zodRemoteHelper.ts'
import { searchAddress } from './contractOpening/addressSearch.ts'
import { recalculateWithTicks } from './olderResult/actions.ts'
import { executeBlanketCalculation } from './olderResult/blanket.ts'
import { startEditEvalRelevantData } from './olderResult/evalData.ts'
import { partPriceActions } from './olderResult/partPrices.ts'
import { generateHashedPdf } from './olderResult/hashedPdf.ts'
import { basketActions } from './partners/basket.ts'
import { sendOrder } from './partners/dossier.ts'
import { sparePartOptimisation } from './partners/optimisation.ts'
import { orderBridge } from './partners/orderList.ts'
import { modelPageActions } from './modelPage/vehicle.ts'
import { attachmentActions, attachmentMgmtComponentMvl } from './printAndSend/attachments.ts'
import { sendingActions } from './printAndSend/sending.ts'
import { layoutAdminActions } from './printLayouts.ts'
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
  'standIn.zirOvOduv': zirOvOduv,
  'vehicleRepair.activityRelatedDataPage': activityRelatedDataPage,
  'vehicleRepair.administrationPage': administrationPage,
  'vehicleRepair.adminPage': adminPage,
  'vehicleRepair.alternativePartRemoteHelper': alternativePartRemoteHelper,
  'vehicleRepair.attachmentMgmtComponentMvl': attachmentMgmtComponentMvl,
  'vehicleRepair.calculationEventRemoteHelper': calculationEventRemoteHelper,
  'vehicleRepair.CalculationOptimizer': calculationOptimizer,
  'vehicleRepair.calculationPrintDlgHelper': calculationPrintDlgHelper,
  'vehicleRepair.calculationResultPage': {
    checkAndExecuteCalculation: recalculateWithTicks,
    executeBlanketCalculation,
    generateHashedPdf,
    sendOrder,
    startEditEvalRelevantData,
    ...basketActions,
    ...dentMeasuringActions,
    ...partPriceActions,
    ...resultPageActions,
  },
  'vehicleRepair.calculationResultRemoteHelper': calculationResultRemoteHelper,
  'vehicleRepair.companyDataPage': companyDataPage,
  'vehicleRepair.ContractOpening': { searchAddress },
  'vehicleRepair.contractOpeningPage': contractOpeningPage,
  'vehicleRepair.deltaUpdateTaskConfigPage': deltaUpdateTaskConfigPage,
  'vehicleRepair.decisionWizard': decisionWizard,
  'vehicleRepair.graphicalActivityRelatedDataPage': activityRelatedDataPage,
  'vehicleRepair.graphicalPartSelectionPage': partSelectionTools,
  'vehicleRepair.printDlgComponentMvl': printDlgComponentMvl,
  'vehicleRepair.orderBridge': orderBridge,
  'vehicleRepair.layoutAdminPage': layoutAdminActions,
  'vehicleRepair.modelPage': modelPageActions,
  'vehicleRepair.printAndSendPage': { ...attachmentActions, ...sendingActions, ...damageReportActions },
  'vehicleRepair.repairManuals': repairManuals,
  'vehicleRepair.settingsPage': settingsPage,
  'vehicleRepair.SPO': sparePartOptimisation,
  'vehicleRepair.zavodiDudez': zavodiDudez,
  versionsDataCollector,
  'zaziduvarureriv.graphicalPartSelectionPage': graphicalPartSelectionPage,
  'zaziduvarureriv.ZidAdRemoteHelper': zidAdRemoteHelper,
  'zaziduvarureriv.ZODRemoteHelper': zodRemoteHelper,
}
