import { pluginNames, type SpellCheckSettings, type TextBlockSettings } from '../../richText/config.ts'
import { fieldSettingsOf, tableOf } from '../case/textBlocks/fieldSettings.ts'
import type { FreeTextBlockGroup } from '../case/textBlocks/textBlocksService.ts'
import type { I18nService } from '../shell/i18nService.ts'

/** The editor finds a plug-in by its name alone; all of them are built in. */
export interface PluginEntry {
  name: string
  path: string
}

const EXTERNAL_RESOURCE = Object.fromEntries(
  Object.entries(pluginNames).map(([key, name]) => [
    key,
    { name, path: `/assets/shared/addons/editor/plugins/${name}/` },
  ]),
) as Record<keyof typeof pluginNames, PluginEntry>

const checkedLocales = ['en_US', 'de_DE', 'fr_FR']

/** What the configuration holds already stays. */
export function addSpellCheck(config: SpellCheckSettings, locale: string): void {
  config.spellCheckAtStart ??= true
  config.spellCheckOptionsNotStored ??= 'all'
  config.spellCheckLanguage ??= checkedLocales.includes(locale) ? locale : 'en_US'
}

/** Contents are kept by title alone: of two blocks with one title, the later one is inserted. */
const textBlockSettingsOf = (groups: FreeTextBlockGroup[] = []): TextBlockSettings => ({
  groups: groups.map(({ caption }) => [caption]),
  textblockTitles: tableOf(groups.map(({ caption, entries = [] }) => [caption, entries.map(({ title }) => [title])])),
  textblockContents: tableOf(
    groups.flatMap(({ entries = [] }) => entries).map(({ title, content }) => [title, [[content ?? '']]]),
  ),
})

/** The plug-ins that an editor can have, and the data that they offer. */
export const createRichTextConfigService = (i18nService: Pick<I18nService, 'getLocale'>) => ({
  CONST: { EXTERNAL_RESOURCE },
  checkAndAddSpellCheckConfig: (config: SpellCheckSettings): void => addSpellCheck(config, i18nService.getLocale()),
  preparePluginSettings_CaseDistributionTextBlocksCombo: textBlockSettingsOf,
  preparePluginSettings_CaseDataVarWidget: fieldSettingsOf,
})
