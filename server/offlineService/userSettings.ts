/** What a user has chosen for the web pages. An outside caller has the choices of its company. */
import type { HelpLevel } from '../../www/zod/global/tools/records.ts'
import type { ContractFilter } from '../../www/zod/standIn/records.ts'
import type { Store } from '../store.ts'
import type { WebCall } from '../web/call.ts'

/** Those of the settings page bear the names of their fields. */
const defaults = {
  chkLacquerAutomatics: false,
  chkMaterialColors: true,
  fiWorkNumberSetting: 1000,
  chkShowCalculators: false,
  chkTooltipLeft: false,
  chkHideCalculatorIcons: false,
  chkShowSparePartSurcharge: false,
  chkSparePartSurchargeSeparated: false,

  toolbar: { print: true } as Record<string, boolean>,
  stickyCalcRows: 'all',
  /** The method that a hail calculation starts with, by the code of the country. */
  hailMethods: {} as Record<string, number>,

  /** The chapters that a printed result leaves out, joined by commas. */
  hiddenChapters: '',

  favoriteFilters: [] as ContractFilter[],
  helpLevel: 'basics' as HelpLevel,
  showsReleaseNotes: false,
  /** The terms of use of the repair manuals. */
  hasAcceptedManuals: false,
  hasSqlStatistics: false,
}

export type UserSettings = typeof defaults

const settingsIn = ({ store }: Pick<WebCall, 'store'>) => store.collection<Partial<UserSettings>>('webUserSettings')
const keyOf = ({ conversation }: WebCall): string => conversation.userId ?? `client ${conversation.clientId}`

export const settingsOf = (call: WebCall): UserSettings => ({ ...defaults, ...settingsIn(call).get(keyOf(call)) })

export const settingsOfUser = (store: Store, userId: string | undefined): UserSettings => ({
  ...defaults,
  ...(userId && settingsIn({ store }).get(userId)),
})

/** A member that is given as undefined goes back to its default. */
export function changeSettings(call: WebCall, changes: Partial<UserSettings>): void {
  settingsIn(call).set(keyOf(call), { ...settingsIn(call).get(keyOf(call)), ...changes })
}

/** The settings as the part selection takes them at its start. */
export function selectionSettingsOf(call: WebCall) {
  const settings = settingsOf(call)
  return {
    configurationData: {
      lacquerAutomatics: settings.chkLacquerAutomatics,
      materialColors: settings.chkMaterialColors,
      fiWorkNumberSetting: settings.fiWorkNumberSetting,
      useCalculatorsOnInputFields: settings.chkShowCalculators,
      hideCalculatorIcons: settings.chkHideCalculatorIcons,
    },
    layoutData: {
      tooltipLeft: settings.chkTooltipLeft,
      calcResultPossible: true,
      calcResultVisible: true,
      // Title, headings and the first lines: the drawing has the most room until the user pulls the list up.
      calcResultSummaryBottomHeight: 180,
      toolbar: settings.toolbar,
      stickyCalcRows: settings.stickyCalcRows,
    },
  }
}
