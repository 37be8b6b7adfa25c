/*
 * Builds the settings page with one tab for the user and one for the customer. The user's chapters
 * are put together here, the customer's come from a table of chapters that fill their own rows.
 * Both lists pass through `arrangeChapters`. Beside the tabs, `settings` carries the values and
 * locks that the page needs.
 */
import type { SettingsPageData } from '../../../www/zod/mervalo/settings/records.ts'
import { belongsTo, type WebCall } from '../call.ts'
import { arrangeChapters } from '../chapters.ts'
import { partSelectionChapter } from '../components/settingsPage.ts'
import { customerChaptersOf, presentSettings } from '../settings/customerChapters.ts'
import { codeOf } from '../settings/form.ts'
import { activeCountryOf, vatRows } from '../settings/general.ts'
import { lacquerRows } from '../settings/lacquer.ts'
import { hasOfflineClient, offlineClientValues } from '../settings/offlineClient.ts'
import { partsChapter } from '../settings/parts.ts'
import { settingsOf } from '../../offlineService/userSettings.ts'
import type { WebPage } from '../webPage.ts'

/**
 * Customer and user settings are read once, so tabs and `settings` rest on the same state.
 */
function data(call: WebCall): SettingsPageData {
  const customer = presentSettings(call)
  const user = settingsOf(call)
  // The spread comes first, so the title given here replaces any that the chapter brings along.
  const own = [
    { ...partSelectionChapter(call, { withStyles: false }), title: 'vehicleRepair.lbl.settingsZidAd' },
    { ...partsChapter(call), title: 'vehicleRepair.lbl.settingsParts' },
  ]
  // A chapter without a `rows` function, or one whose function returns nothing, still appears,
  // with an empty list.
  const common = customerChaptersOf(call).map(({ id, title, rows }) => ({
    id,
    title,
    body: { chapterCol: { rows: rows?.(call, customer) ?? [] } },
  }))
  // Within `settings` each customer chapter's id becomes a key that says whether it is locked:
  // with only the second of three locked, the values are false, true, false. Later keys win, so a
  // chapter must not share its id with one of the keys below it.
  return {
    tabs: [
      { id: 'userSettings', desc: 'vehicleRepair.lbl.settingsForUser', chapters: own },
      { id: 'customerSettings', desc: 'vehicleRepair.lbl.settingsForCustomer', chapters: common },
    ].map((tab) => ({ ...tab, chapters: arrangeChapters(call, 'settingsPage', tab.chapters) })),
    isCommunicationClientActive: hasOfflineClient(call),
    activeCountry: codeOf(activeCountryOf(call)),
    settings: {
      isAdmin: belongsTo(call, 'assessor'),
      ...Object.fromEntries(common.map(({ id }) => [id, customer.lockedChapters.includes(id)])),
      lacquerMethodData: lacquerRows(call, customer),
      vatData: vatRows(call, customer),
      printHeaderContent: customer.printHeader,
      printFooterContent: customer.printFooter,
      isHasVirtualKeyboard: user.chkShowCalculators,
      isHideVirtualKeyboardIcons: user.chkHideCalculatorIcons,
      ...offlineClientValues(call, customer),
    },
  }
}

export const settingsPage: WebPage = {
  title: 'vehicleRepair.lbl.settings',
  component: 'vehicleRepair.settingsPage',
  menu: 'right',
  audience: 'user',
  // One button saves from either tab, since it belongs to the page and not to a tab.
  buttons: () => [{ id: 'saveButton', classes: 'webButtonMain', title: 'common.btn.save', click: ['settings.save'] }],
  data,
}
