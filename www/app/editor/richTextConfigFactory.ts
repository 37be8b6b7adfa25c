/*
 * Assembles the configuration of a rich text editor through a chainable builder. The factory works
 * out the defaults at the first `create` and passes the same ones to every later builder. A
 * builder clones the config part, looks up plug-in defaults by name and collects what its callers
 * add. `make` ends the chain: it adds the save plug-in and, unless disabled, the spell check, then
 * joins the plug-in names.
 */
import { pluginNames, type EditorConfig } from '../../richText/config.ts'
import { clone, deepMerge } from '../entities/paths.ts'
import type { I18nService } from '../shell/i18nService.ts'
import { addSpellCheck, type PluginEntry } from './qvRichTextConfigService.ts'

type I18n = Pick<I18nService, 'getLanguage' | 'getLocale' | 'translate'>
/**
 * A function is called as soon as its plug-in is added, not when the editor starts.
 */
type Settings = object | (() => object | undefined)

const lineStyles = {
  Dotted: 'border-width: 0 0 1px 0; border-color: #000; border-bottom-style: dotted;',
  Solid: 'border-width: 0 0 1px 0; border-color: #000; border-bottom-style: solid;',
  Dashed: 'border-width: 0 0 1px 0; border-color: #000; border-bottom-style: dashed;',
  Double: 'border-width: 0 0 3px 0; border-color: #000; border-style: double;',
}

function defaultsOf(i18nService: I18n) {
  // Taken off the service, so `translate` has to work without its `this`.
  const { translate } = i18nService
  const config: EditorConfig = {
    language: i18nService.getLanguage(),
    height: '40vh',
    toolbarGroups: [
      { name: 'clipboard', groups: ['document', 'clipboard', 'undo'] },
      { name: 'insert', groups: ['insert'] },
      { name: 'styles' },
      '/',
      { name: 'paragraph', groups: ['list', 'indent', 'align'] },
      { name: 'basicstyles', groups: ['basicstyles', 'cleanup'] },
      { name: 'colors' },
    ],
    removedButtons: 'Flash,Smiley,Iframe,Font,FontSize,Format,HorizontalRule',
    styles: [
      { name: translate('vendor.RichText.styles.ThickCell'), element: 'td', styles: { border: '2px solid #000' } },
      { name: translate('vendor.RichText.styles.BorderedCell'), element: 'td', styles: { border: '1px solid #000' } },
    ],
  }
  // Gives pairs of label and style list: `Dotted` becomes its translated name and an array with
  // that one CSS text.
  const availableStyles = Object.entries(lineStyles).map(([name, style]) => [
    translate(`vendor.RichText.plugin.HorizontalSeparator.style.${name}`),
    [style],
  ])
  const plugins = new Map<string, object>([
    [pluginNames.CASE_TEXT_BLOCKS, { groups: [], textblockTitles: {}, textblockContents: {} }],
    [pluginNames.HORIZONTAL_SEPARATOR, { availableStyles }],
    [pluginNames.CASE_IMAGE_WIDGET, { thumbnails: [], fullsize: [], description: [] }],
  ])
  return { config, plugins }
}
type Defaults = ReturnType<typeof defaultsOf>

/** Builds the configuration of one editor. */
class RichTextConfigBuilder {
  readonly #i18nService: I18n
  readonly #pluginDefaults: Defaults['plugins']
  readonly #config: EditorConfig
  /**
   * Keeps the order of first adding; adding a name again changes its settings but not its place.
   */
  readonly #plugins = new Set<string>()
  #checksSpelling = true

  constructor(i18nService: I18n, defaults: Defaults) {
    this.#i18nService = i18nService
    this.#pluginDefaults = defaults.plugins
    // `set` and `update` write into this object, so without the copy one editor's changes would
    // show up in the next.
    this.#config = clone(defaults.config)
  }

  addPlugin(
    ...given: [entry: PluginEntry, settings?: Settings] | [name: string, path: string, settings?: Settings]
  ): this {
    // After a plain name come path and settings, so the settings are at index 2 and the path is
    // not used; after an entry they are at index 1.
    const [name, settings] = typeof given[0] === 'string' ? [given[0], given[2]] : [given[0].name, given[1]]
    const own: unknown = typeof settings === 'function' ? settings() : settings
    this.#plugins.add(name)
    // Given settings replace the defaults as a whole. The defaults step in for null or undefined,
    // so an empty object still counts as given.
    this.#config.pluginSettings = {
      ...this.#config.pluginSettings,
      [name]: own ?? this.#pluginDefaults.get(name) ?? {},
    }
    return this
  }

  set<Name extends keyof EditorConfig>(name: Name, value: EditorConfig[Name]): this {
    this.#config[name] = value
    return this
  }

  /** Merges records member by member, and lists element by element. */
  update(settings: Partial<EditorConfig>): this {
    deepMerge(this.#config, settings)
    return this
  }

  disableSpellChecker(): this {
    this.#checksSpelling = false
    return this
  }

  applySpellChecker(locale = this.#i18nService.getLocale()): this {
    addSpellCheck(this.#config, locale)
    return this
  }

  make(): EditorConfig {
    this.addPlugin(pluginNames.SAVE, '')
    if (this.#checksSpelling) this.applySpellChecker()
    // The joined list wins over an `extraPlugins` value that was set by hand.
    return { ...this.#config, extraPlugins: [...this.#plugins].join(',') }
  }
}

export function createRichTextConfigFactory(i18nService: I18n) {
  let defaults: Defaults | undefined
  return { create: () => new RichTextConfigBuilder(i18nService, (defaults ??= defaultsOf(i18nService))) }
}
