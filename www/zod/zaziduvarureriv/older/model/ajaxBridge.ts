/** The older page's modules ask the server through this, and hear the answer as an event. A failure is shown, and raises none. */
import type { DispatcherOptions } from '../../../global/dispatcher.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { reportedFailure, type RequestData } from '../../../global/requests.ts'
import { listen, raise, type Bitmaps, type PanelEvents, type VisualInfoFlags } from './panelEvents.ts'
import { catalogueOperations } from './vazeZavizi/operations.ts'
import type { ZodData } from './zodClass.ts'

export const ZOD_HELPER = 'zaziduvarureriv.ZODRemoteHelper'

function ask<Reply>(
  action: string,
  fields: RequestData,
  announce: (reply: Reply) => void,
  options?: DispatcherOptions<Reply>,
): void {
  zavInstance.ajaxCall<Reply>({ componentName: ZOD_HELPER, action, ...fields }, options).done((reply) => {
    const failure = reportedFailure(reply)
    if (failure) zavInstance.showExceptions(failure.text, failure.title)
    else announce(reply)
  })
}

type Answer = 'ajaxBridge:fetchLaquerListComplete' | 'ajaxBridge:onOpenVisualInfoComplete'
type ResultOf<Name extends Answer> = PanelEvents[Name]['result']

export const ajaxBridge = {
  ...catalogueOperations,

  /** The page announces them itself, once it can show them. */
  getAllDataForStart: (): Promise<ZodData> => postAction({ componentName: ZOD_HELPER, action: 'getAllDataForStart' }),

  /** Which parts have photos. Nobody waits for that: the busy overlay would swallow the first taps on the page. */
  readVisualInfoFlag: (): void =>
    ask<VisualInfoFlags | null>(
      'readVisualInfoFlag',
      {},
      (data) => raise('ajaxBridge:onReadVisualInfoFlagComplete', { data }),
      { global: false },
    ),

  fetchLaquerList: (): void =>
    ask<ResultOf<'ajaxBridge:fetchLaquerListComplete'>>('openPaintSelection', {}, (result) =>
      raise('ajaxBridge:fetchLaquerListComplete', { result }),
    ),

  /** Settles when the method is stored, for a caller who shows it only then. */
  savePaintingMethod: (_event: Event | null, { paintSelected }: { paintSelected: string }): Promise<unknown> =>
    postAction({ componentName: ZOD_HELPER, action: 'savePaintingMethod', data: paintSelected }),

  getManufacturerBitmaps: (etn: string, footnote: string): void =>
    ask<Bitmaps | null>('getManufacturerBitmaps', { etn }, (bitmaps) => {
      if (bitmaps) raise('ajaxBridge:getManufacturerBitmapsComplete', { bitmaps, footnote })
    }),

  openVisualInfo: (): void =>
    ask<ResultOf<'ajaxBridge:onOpenVisualInfoComplete'>>('openVisualInformation', {}, (result) =>
      raise('ajaxBridge:onOpenVisualInfoComplete', { result }),
    ),

  getCostCompareRenew: (hailDamageJSON: string): void =>
    ask('getCostCompareRenew', { hailDamageJSON }, (result) =>
      raise('ajaxBridge:callbackCostCompareRenewComplete', { result }),
    ),

  /** Answers the request events from now on. Once for a page, when its main panel is there. */
  start(): void {
    listen('ajaxBridge:fetchLaquerList', () => ajaxBridge.fetchLaquerList())
    listen('ajaxBridge:openVisualInfo', () => ajaxBridge.openVisualInfo())
    listen('ajaxBridge:getManufacturerBitmaps', ({ etn, footnote }) => ajaxBridge.getManufacturerBitmaps(etn, footnote))
    listen('ajaxBridge:savePaintingMethod', (choice, event) => {
      ajaxBridge.savePaintingMethod(event, choice).catch(reportFailure)
    })
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.model.ajaxBridge': typeof ajaxBridge
  }
}
