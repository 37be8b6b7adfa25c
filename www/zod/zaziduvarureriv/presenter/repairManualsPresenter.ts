import { reportFailure } from '../../global/reportFailure.ts'
import type { RepairManualOptions } from '../../mervalo/repairManuals/records.ts'
import { load } from '../../modules.ts'
import { layoutData } from '../model/layoutData.ts'
import type { Dvn, Maybe } from '../model/records.ts'

function showViewer(inDialog: boolean, dvns: Maybe<Dvn[]>, keyword: Maybe<string>): void {
  const { search, ...placing } = repairManualsPresenter.getRepairManualOptions()
  const options = {
    ...placing,
    inDialog,
    showPreviewPanel: true,
    search: { ...search, dvns, keyword, shouldSearch: true },
  }
  load('vehicleRepair.repairManuals')
    .then((viewers) => viewers.on(repairManualsPresenter.element!, options).showRepairManuals())
    .catch(reportFailure)
}

/** The tab of the repair manuals. The viewer's code comes when it is first opened. */
export const repairManualsPresenter = {
  element: null as HTMLElement | null,

  initialize(element: HTMLElement): void {
    repairManualsPresenter.element = element
  },

  getRepairManualOptions: (): Pick<RepairManualOptions, 'search' | 'dialogPosition' | 'viewerContainer'> => ({
    search: { constructionGroupId: layoutData.currentGroup, dvns: null },
    dialogPosition: null,
    viewerContainer: null,
  }),

  loadRepairManualsDialog: (dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void => showViewer(true, dvns, keyword),

  loadRepairManualsPanel(dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void {
    showViewer(false, dvns, keyword)
    // The dialog from which the user comes would cover the tab. What was chosen in it is kept.
    for (const id of ['btnQuickSelOK', 'btnExtSelOKOri']) document.getElementById(id)?.click()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.repairManualsPresenter': typeof repairManualsPresenter
  }
}
