import type { Component } from './call.ts'
import { chapterSortingRemoteHelper } from './components/chapterSortingRemoteHelper.ts'
import { companyDataMan } from './components/companyDataMan.ts'
import { contractListPage } from './components/contractListPage.ts'
import { graphicalPartSelectionPage } from './components/graphicalPartSelectionPage.ts'
import { outboxPage } from './components/outboxPage.ts'
import { pageflowNavigation } from './components/pageflowNavigation.ts'
import { vehicleWidgets } from './components/vehicleWidgets.ts'
import { zavodiDudez } from './components/zavodiDudez.ts'
import { zidAdRemoteHelper } from './components/zidAdRemoteHelper.ts'

/** What the dispatcher answers, by `componentName`. */
export const components: Record<string, Component> = {
  chapterSortingRemoteHelper,
  'global.PageflowNavigation': pageflowNavigation,
  'standIn.companyDataMan': companyDataMan,
  'standIn.contractListPage': contractListPage,
  'standIn.outboxPage': outboxPage,
  'standIn.vehicleWidgets': vehicleWidgets,
  'vehicleRepair.zavodiDudez': zavodiDudez,
  'zaziduvarureriv.graphicalPartSelectionPage': graphicalPartSelectionPage,
  'zaziduvarureriv.ZidAdRemoteHelper': zidAdRemoteHelper,
}
