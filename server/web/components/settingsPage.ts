/*
 * Builds the settings page's chapter on part selection and stores what the user changes there. The
 * lists of box names drive both the drawing of the boxes and the reading of the sent form, so the
 * two stay in step. Reading yields only the fields that were sent, and these go to the user
 * settings. Saving the whole page also covers the settings for parts and the customer chapters,
 * while the part selection can be saved alone.
 */
import { sayIn } from '../../language.ts'
import type { ColumnRow } from '../../../www/zod/global/templates/chapterCol.ts'
import type { SettingsChapter, ZidAdChapterData } from '../../../www/zod/mervalo/settings/records.ts'
import { isItalian } from '../../calculation/calculate.ts'
import { belongsTo, checkAudience, findOwnContract, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { customerChangesIn, storeCustomerChanges, toggleEditRight } from '../settings/customerChapters.ts'
import { partsChangesIn } from '../settings/parts.ts'
import { changeSettings, settingsOf, type UserSettings } from '../../offlineService/userSettings.ts'

/** English, German. */
const labels = {
  chkLacquerAutomatics: [
    'Add painting to replaced and repaired parts',
    'Lackierung bei Ersatz und Instandsetzung ergänzen',
  ],
  chkMaterialColors: ['Colour the parts by material', 'Teile nach Material einfärben'],
  fiWorkNumberSetting: ['First work number of manual lines', 'Erste Arbeitsnummer manueller Zeilen'],
  chkShowCalculators: ['Keyboards on the screen, for a pen', 'Bildschirmtastaturen für die Stifteingabe'],
  chkTooltipLeft: ['Tooltips on the left', 'Tooltips links'],
  chkHideCalculatorIcons: ['Hide the keyboard icons', 'Tastatursymbole ausblenden'],
  chkStyleTouch: ['Large controls for touch', 'Große Bedienelemente für Touch'],
  optGroupsZodStyleNew: ['Style: desktop', 'Darstellung: Desktop'],
  optGroupsZodStyleIOS: ['Style: iOS', 'Darstellung: iOS'],
  optGroupsZodStyleAndroid: ['Style: Android', 'Darstellung: Android'],
} as const

/**
 * A name added here is both drawn and saved, but it must also be a key of labels and a yes-or-no
 * member of UserSettings.
 */
const plainBoxes = ['chkLacquerAutomatics', 'chkMaterialColors'] as const
const calculatorOptions = ['chkTooltipLeft', 'chkHideCalculatorIcons'] as const

/** The part selection shows "new" for "desktop" too, so one of them is enough. */
const styles = [
  ['optGroupsZodStyleNew', 'new'],
  ['optGroupsZodStyleIOS', 'iOS'],
  ['optGroupsZodStyleAndroid', 'Android'],
] as const

/** The stand-in has no staff of the maker; assessors may try the display styles. */
const isInternal = (call: WebCall): boolean => belongsTo(call, 'assessor')

/**
 * The display styles need both withStyles and an internal user. The option can only take them
 * away, not show them to others.
 */
export function partSelectionChapter(call: WebCall, { withStyles = true } = {}): SettingsChapter {
  const settings = settingsOf(call)
  // The input is spread last, so it may replace the name. The style radios depend on this: they
  // keep their own ids but share one name, which makes them a single choice.
  function row(id: keyof typeof labels, input: object, labelClass?: string): ColumnRow {
    const [english, german] = labels[id]
    return { label: sayIn(call.language)(english, german), labelClass, input: [{ id, name: id, ...input }] }
  }
  // The id has to be a label and a user setting alike, because the tick is read straight from the
  // settings under that id.
  const box = (id: keyof typeof labels & keyof UserSettings, labelClass?: string): ColumnRow =>
    row(id, { type: 'checkbox', checked: settings[id] }, labelClass)
  // The browser keeps these in cookies.
  const styleRows = [
    row('chkStyleTouch', { type: 'checkbox' }),
    ...styles.map(([id, value]) => row(id, { type: 'radio', name: 'inputZodStyle', value })),
  ]
  const rows = [
    ...plainBoxes.map((id) => box(id)),
    row('fiWorkNumberSetting', { value: settings.fiWorkNumberSetting, maxlength: 6, size: 6, inputmode: 'numeric' }),
    box('chkShowCalculators'),
    ...calculatorOptions.map((id) => box(id, 'calculator-custom-label')),
    ...(withStyles && isInternal(call) ? styleRows : []),
  ]
  return { id: 'user_zidAdPanel', body: { chapterCol: { rows } } }
}

/** Fields that were not sent stay as they are. */
function partSelectionChangesIn(call: WebCall): Partial<UserSettings> {
  const { parameters } = call
  const changes: Partial<UserSettings> = {}
  for (const name of [...plainBoxes, 'chkShowCalculators', ...calculatorOptions] as const) {
    // A box has to be sent as 'false' to be cleared, as a missing one is left alone. Any sent
    // value other than 'true' clears it.
    if (parameters.has(name)) changes[name] = parameters.get(name) === 'true'
  }
  const workNumber = parameters.get('fiWorkNumberSetting')
  // An empty field differs from a missing one: null leaves the setting out of the changes, while
  // empty text passes the test and sets it to undefined.
  if (workNumber !== null) {
    // Up to six digits are accepted, matching the maxlength of the input. '0012' is stored as 12
    // and '0' as 0, while '12a' or seven digits refuse the whole request.
    if (!/^\d{0,6}$/.test(workNumber)) throw refusal('unreadable', call.language)
    changes.fiWorkNumberSetting = workNumber ? Number(workNumber) : undefined
  }
  return changes
}

export const settingsPage: Component = {
  getZidAdChapterData(call): ZidAdChapterData {
    // The page also opens without a contract, and isSolvenra is then false.
    const contract = findOwnContract(call)
    return {
      chapters: [partSelectionChapter(call)],
      settings: {
        isSolvenra: contract !== undefined && isItalian(contract),
        isZavInternal: isInternal(call),
        isCustomerBrenna: false,
        isZelkora: call.conversation.outside?.isZelkora ?? false,
      },
    }
  },

  saveGraphicalPartSelectionData: (call) => changeSettings(call, partSelectionChangesIn(call)),

  /** All is read before anything is stored. */
  saveSettingData(call) {
    checkAudience(call, 'user')
    // Where both readers return the same name, the value from partsChangesIn wins.
    const own = { ...partSelectionChangesIn(call), ...partsChangesIn(call) }
    // The customer changes are read as the argument, before the storing begins, so a refusal in
    // any of the three readers leaves both stores as they were.
    storeCustomerChanges(call, customerChangesIn(call))
    changeSettings(call, own)
    return {}
  },

  toggleEditRight,
}
