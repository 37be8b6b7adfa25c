/** Help and release notes: their menu, what a page is told of them, and what the user chooses there. */
import packageInfo from '../../package.json' with { type: 'json' }
import type { MenuEntry } from '../../www/zod/global/pageRecord.ts'
import type { ToolsData } from '../../www/zod/global/tools/records.ts'
import { profileOf } from '../samples/profiles.ts'
import { belongsTo, findOwnContract, type Component, type WebCall } from './call.ts'
import { helpLevels, releaseNotes } from './help/texts.ts'
import { refusal } from '../refusals.ts'
import { changeSettings, settingsOf } from '../offlineService/userSettings.ts'
import { writtenIn } from '../language.ts'

const statisticsEntries: MenuEntry[] = [
  { id: 'menu_sqlStatistics', label: 'common.lbl.sqlStatisticsDialog', click: ['page.sqlStatistics', true] },
  { id: 'menu_sqlStatisticsOff', label: 'common.lbl.sqlStatisticsOff', click: ['page.sqlStatistics', false] },
]

/**
 * A page's own entries stand between its help and the release notes. Leaving out the statistics
 * entries only shortens the menu; `sqlStatisticHelper` checks the audience itself.
 */
export const helpMenuOf = (call: WebCall, pagesOwn: MenuEntry[] = []): MenuEntry => ({
  id: 'menu_help',
  label: 'common.lbl.help',
  submenu: {
    id: 'ulHelpMenu',
    entries: [
      { id: 'menu_helpForPage', label: 'common.lbl.helpForPage', click: ['page.help'] },
      ...pagesOwn,
      { id: 'menu_releaseNotes', label: 'common.lbl.releasenotes', click: ['page.releaseNotes'] },
      ...(belongsTo(call, 'assessor') ? statisticsEntries : []),
    ],
  },
})

/**
 * Without a user there are no settings to read, so the answer is empty. Without a contract the
 * help falls back to "pellucor" and an empty country code.
 */
export function toolsDataOf(call: WebCall): ToolsData {
  const { conversation, language, user } = call
  if (!user) return {}
  const { helpLevel, showsReleaseNotes } = settingsOf(call)
  const contract = findOwnContract(call)
  const profile = contract && profileOf(contract)
  // True only until the conversation has a page or a contract, which keeps the release notes from
  // opening again on later pages.
  const isFirstPage = !conversation.page && !conversation.contractId
  return {
    help: {
      pv: profile?.productVariant ?? 'pellucor',
      lang: language,
      data: profile?.country.code ?? '',
      level: helpLevel,
    },
    release: {
      notes: { releasenotes: releaseNotes[writtenIn(language)], isReleaseNoteChecked: !showsReleaseNotes },
      version: packageInfo.version,
      logoLink: '/img/app-icon.svg',
      showsOnStartup: showsReleaseNotes && isFirstPage,
    },
  }
}

export const globalMenu: Component = {
  saveHelpLevel(call) {
    // Looks the level up in the list instead of storing the parameter as it came. A missing or
    // unknown level finds nothing and is refused before any setting changes.
    const helpLevel = helpLevels.find((level) => level === call.parameters.get('level'))
    if (!helpLevel) throw refusal('unreadable', call.language)
    changeSettings(call, { helpLevel })
  },
}

/**
 * The setting holds the opposite of the tick: "true" stores `showsReleaseNotes` as false, and the
 * box is then shown ticked. Any other value, or none, turns the notes on again.
 */
export const versionsDataCollector: Component = {
  // The parameter is true when the user has ticked "do not show".
  setReleaseNotesRead: (call) =>
    changeSettings(call, { showsReleaseNotes: call.parameters.get('showonstartup') !== 'true' }),
}
