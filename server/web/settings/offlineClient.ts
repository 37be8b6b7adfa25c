/** The settings of the offline communication client. That client is no part of this system; they are only kept for it. */
import { offlineEventNames } from '../../../www/zod/mervalo/settings/offlineEventsFormula.ts'
import type { CustomerSettings } from '../../customerSettings.ts'
import { sayIn, filled } from '../../language.ts'
import type { WebCall } from '../call.ts'
import { boxIn, invalid, numberIn, textIn, type CustomerChapter } from './form.ts'

/** Minutes. */
const intervals = [5, 15, 30, 60]

/** One of the sample companies has it. */
export const hasOfflineClient = ({ conversation }: WebCall): boolean => conversation.clientId === 'nordlicht'

/**
 * With no polling time set, no option is selected. The event keys here begin with offlineEvent,
 * while the boxes that read() looks for begin with chkOfflineEvent.
 */
export const offlineClientValues = ({ language }: WebCall, settings: CustomerSettings) => ({
  offLineClientZelkoraUrl: settings.clientAddress,
  optionsOfflineClientPollingTime: intervals.map((key) => ({
    key,
    value: filled(sayIn(language)('Every {0} minutes', 'Alle {0} Minuten'), key),
    selected: key === settings.pollingMinutes,
  })),
  ...Object.fromEntries(offlineEventNames.map((name) => [`offlineEvent${name}`, settings.clientEvents[name]])),
})

export const offlineClient: CustomerChapter = {
  title: 'vehicleRepair.lbl.settingsOfflineClient',

  read(call, present) {
    // Infinity leaves the range to the list checked next: 7 is a proper number but no interval, so
    // it is refused there. An emptied field gives null, which is kept as no choice.
    const pollingMinutes = numberIn(call, 'selectOfflineClientPollingTime', Infinity, present.pollingMinutes)
    if (pollingMinutes !== null && !intervals.includes(pollingMinutes)) throw invalid(call, String(pollingMinutes))
    // Only ticked events are stored, each as true. An unticked one is left out, not set to false,
    // since the deep comparison in customerChangesIn would take {a: false} and {} for different
    // settings.
    const ticked = offlineEventNames.filter((name) =>
      boxIn(call, `chkOfflineEvent${name}`, present.clientEvents[name] ?? false),
    )
    return {
      clientAddress: textIn(call, 'inputOffLineClientZelkoraUrl', 500, present.clientAddress),
      pollingMinutes,
      clientEvents: Object.fromEntries(ticked.map((name) => [name, true])),
    }
  },
}
