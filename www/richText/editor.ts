/**
 * The rich-text editor of the app and the web pages. This file brings the library: fetch it with `import()`, when an editor is shown.
 */
import { Jodit } from 'jodit'
import 'jodit/es2021/jodit.min.css'
import 'jodit/esm/plugins/clean-html/clean-html.js'
import 'jodit/esm/plugins/clipboard/clipboard.js'
import 'jodit/esm/plugins/hr/hr.js'
import 'jodit/esm/plugins/indent/indent.js'
import 'jodit/esm/plugins/justify/justify.js'
import 'jodit/esm/plugins/paste/paste.js'
import 'jodit/esm/plugins/select/select.js'
import 'jodit/esm/plugins/select-cells/select-cells.js'
import 'jodit/esm/plugins/symbols/symbols.js'
import 'jodit/esm/plugins/table-keyboard-navigation/table-keyboard-navigation.js'
import { pluginNames, type EditorConfig } from './config.ts'
import { elementAt, followCursor, insertAt } from './cursor.ts'
import { create, showDialog } from './dialog.ts'
import './editor.css'
import { editorTexts } from './editorTexts.ts'
import { icons } from './icons.ts'
import { editedForm, storedForm } from './markup.ts'
import { pasteWithPictures, type PastedText } from './pastedPictures.ts'
import { entryOf, inLanguage, type PluginHost, type WidgetType } from './plugin.ts'
import { plugins } from './plugins.ts'
import { controlOf, toolbarOf, type OwnButton } from './toolbar.ts'
import { operateWidgets, selectedWidget, shieldWidgets } from './widgets.ts'

export interface RichTextEditor {
  /** The text as it is to be stored: cleaned HTML, empty for an empty editor. */
  getData(): string
  /** Waits until all that was pasted stands in the text: reading a photo takes a moment. Whoever saves or closes does so first. */
  pasted(): Promise<unknown>
  /** Starts afresh with another text. */
  setData(html: string): void
  setReadOnly(isReadOnly: boolean): void
  execCommand(name: string): void
  destroy(): void
}

interface EditorListeners {
  onSave?(html: string): void
  /** The user has changed the text. */
  onChange?(html: string): void
}

const libraryOptions = {
  toolbarAdaptive: false,
  statusbar: false,
  showPlaceholder: false,
  askBeforePasteHTML: false,
  defaultActionOnPaste: 'insert_as_html',
  usePopupForSpecialCharacters: true,
  // Few enough to be large enough for a finger.
  specialCharacters: [...'€£§%‰°±×÷≈≤≥½¼¾²³µØ–„“”•©®'],
  colors: '#000000 #666666 #CCCCCC #FFFFFF #CC0000 #E69138 #38761D #1155CC #FFFF00 #F4CCCC #D9EAD3 #CFE2F3'.split(' '),
  colorPickerDefaultTab: 'color',
  showBrowserColorPicker: false,
  toolbarInlineDisableFor: ['a', 'img', 'iframe', 'jodit', 'jodit-media', 'toolbar'],
  // Separators and markers are empty elements, and must stay so.
  cleanHTML: { fillEmptyParagraph: false, removeEmptyElements: false, replaceNBSP: false, safeLinksTarget: false },
}

/** The library's pickers close under the finger; the tap would then go to the button or the text that lay beneath. */
function dropTapOfClosedPopup({ target }: TouchEvent): void {
  if (!(target instanceof Element) || !target.closest('.jodit-popup')) return
  // That of tables closes when the touch begins, that of colours when it ends.
  const isClosing = (): boolean => !target.isConnected || target.closest('.jodit-color-picker') !== null
  target.addEventListener('touchend', (event) => isClosing() && event.preventDefault(), { once: true })
}

/** Puts an editor in the place of the text area, and starts it with that text. The text area goes on holding the stored form. */
export function createEditor(
  textArea: HTMLTextAreaElement,
  config: EditorConfig,
  { onSave, onChange }: EditorListeners = {},
): RichTextEditor {
  const texts = inLanguage(config.language, editorTexts)
  const buttons: OwnButton[] = []
  const commands = new Map<string, () => void>()
  const widgets = new Map<string, WidgetType>()
  const life = new AbortController()
  const execCommand = (name: string): void => commands.get(name)?.()
  const getData = (): string => jodit.value

  function endUndoStep(): void {
    jodit.setEditorValue()
    jodit.e.fire('internalChange')
  }
  function change(work: () => void): void {
    endUndoStep()
    work()
    endUndoStep()
  }
  function edit(type: WidgetType | undefined, element?: HTMLElement): void {
    if (!jodit.getReadOnly()) type?.edit(element).catch(reportError)
  }

  const host: Omit<PluginHost, 'settings'> = {
    texts: (tables) => inLanguage(config.language, tables),
    addButton: (button) => buttons.push(button),
    addCommand: (name, run) => commands.set(name, run),
    addWidget(type) {
      widgets.set(type.name, type)
      commands.set(type.name, () => {
        const selected = selectedWidget(cursor)
        edit(type, selected?.dataset.widget === type.name ? selected : undefined)
      })
    },
    async ask(dialog) {
      const range = cursor.current()
      const isConfirmed = await showDialog(frame, dialog, texts)
      if (life.signal.aborted) return false
      cursor.moveTo(range)
      return isConfirmed
    },
    parse: (html) => [...editedForm(html, widgets.values()).childNodes],
    insert(nodes) {
      if (nodes.length === 0) return
      cursor.moveTo(cursor.current())
      change(() => cursor.moveTo(insertAt(jodit.editor, cursor.current(), nodes)))
      elementAt(cursor.current())?.scrollIntoView({ block: 'nearest' })
    },
    change,
    fireSave: () => void pasted.then(() => life.signal.aborted || onSave?.(getData())),
  }
  for (const name of config.extraPlugins?.split(',') ?? []) {
    const settings = <Settings>() => (entryOf(config.pluginSettings, name) ?? {}) as Partial<Settings>
    entryOf(plugins, name)?.({ ...host, settings })
  }

  const styled = (selector: string) => {
    const element = elementAt(cursor.current())?.closest<HTMLElement>(selector)
    return element && jodit.editor.contains(element) ? element : undefined
  }
  const { styles = [] } = config
  let isReady = false
  if (styles.length > 0)
    buttons.push({
      name: 'Styles',
      group: 'styles',
      label: texts.styles,
      icon: icons.cellStyle,
      isDisabled: () => !isReady || !styles.some(({ element }) => styled(element)),
      choices: () =>
        styles.flatMap(({ name, element, styles: look }) => {
          const target = styled(element)
          return target ? [{ text: name, choose: () => change(() => Object.assign(target.style, look)) }] : []
        }),
    })

  if (config.toolbarGroups.some((group) => group !== '/' && group.groups?.includes('bidi')))
    for (const direction of ['ltr', 'rtl'] as const) {
      commands.set(direction, () => change(() => styled('p, li')?.setAttribute('dir', direction)))
      buttons.push({
        name: direction,
        group: 'bidi',
        label: texts[direction],
        icon: icons[direction],
        command: direction,
      })
    }

  const frame = create('div', { className: 'rich-text' })
  frame.addEventListener('touchstart', dropTapOfClosedPopup, { capture: true, passive: true })
  commands.set('more', () => frame.classList.toggle('rich-text--all-tools'))
  buttons.push({ name: 'more', group: 'more', label: texts.more, icon: icons.more, command: 'more' })

  const start = textArea.value
  textArea.value = ''
  textArea.before(frame)
  frame.append(textArea)
  const controls = new Map(buttons.map((button) => [button.name, controlOf(button, execCommand, texts)]))
  const language = config.language === 'uk' ? 'ua' : config.language
  // Checking them against the library's own type is too deep for the compiler.
  const options: object = {
    ...libraryOptions,
    language,
    // Our labels are translated already.
    i18n: { [language]: Object.fromEntries(buttons.map(({ label }) => [label, label])) },
    height: config.height ?? 'auto',
    popupRoot: frame,
    buttons: toolbarOf(config, buttons).map((name) => controls.get(name) ?? name),
    activeButtonsInReadOnly: buttons.filter(({ worksReadOnly }) => worksReadOnly).map(({ name }) => name),
    controls: {
      ul: { list: undefined },
      ol: { list: undefined },
      paste: { list: undefined },
      table: { data: { cols: 6, rows: 6 } },
    },
  }
  const jodit = Jodit.make(textArea, options)
  const cursor = followCursor(jodit.editor, life.signal)
  operateWidgets(jodit.editor, cursor, (element) => edit(widgets.get(element.dataset.widget!), element), life.signal)
  Object.assign(jodit.editor, {
    role: 'textbox',
    ariaMultiLine: 'true',
    ariaLabel: textArea.ariaLabel ?? texts.text,
    spellcheck: config.spellCheckAtStart === true,
    lang: config.spellCheckLanguage?.replace('_', '-') ?? config.language,
  })

  // The library would show the name of the writing area as a tooltip, in the middle of it.
  frame.addEventListener('mouseenter', (event) => event.target === jodit.editor && event.stopPropagation(), {
    capture: true,
  })

  const toEdit = (html: string): string => editedForm(html, widgets.values()).innerHTML
  // Paper can show only pictures of the case, and those that lie in the text itself.
  const photos = pluginNames.CASE_IMAGE_WIDGET
  const isPrinted = config.isPrinted ?? commands.has(photos)
  const isReachable = ({ src, dataset }: HTMLImageElement): boolean =>
    src.startsWith('data:') || dataset.widgetSource !== undefined || (/^https?:/.test(src) && !isPrinted)

  let pasted: Promise<unknown> = Promise.resolve()
  async function insertPasted({ nodes, gaps: [gap] }: PastedText): Promise<void> {
    if (life.signal.aborted) return
    host.insert(nodes)
    if (!gap) return
    // It stays in place when the library clears the empty text away.
    const place = gap.isConnected ? new Range() : cursor.current()
    if (gap.isConnected) place.selectNode(gap)
    const hasPhotos = commands.has(photos)
    const note = create('p', {}, hasPhotos ? `${texts.withoutPictures} ${texts.choosePhoto}` : texts.withoutPictures)
    if (!(await host.ask({ title: texts.missingPictures, fields: [note] })) || !hasPhotos) return
    cursor.moveTo(place)
    execCommand(photos)
  }
  jodit.e
    .on('beforePaste', ({ clipboardData }: ClipboardEvent) => {
      if (!clipboardData || jodit.getReadOnly()) return undefined
      const read = (html: string): HTMLElement => editedForm(html, widgets.values())
      const pasting = pasteWithPictures(clipboardData, read, isReachable)
      if (!pasting) return undefined
      pasted = Promise.all([pasted, pasting.then(insertPasted).catch(reportError)])
      return false
    })
    .on('afterGetValueFromEditor', (data: { value: string }) => void (data.value = storedForm(data.value)))
    .on('beforePasteInsert', (html: unknown) => (typeof html === 'string' ? toEdit(html) : undefined))
    .on('change', (html: string) => void (isReady && onChange?.(html)))
    // The library reports typing a moment later, which is too late for a page that is being closed.
    .on(jodit.editor, 'input', () => void onChange?.(getData()))

  let endShield: (() => void) | undefined
  function onCommand(command: string): void {
    if (command.toLowerCase() === 'removeformat') endShield = shieldWidgets(jodit.editor)
  }
  jodit.e.on('beforeCommand', onCommand, { top: true }).on('afterCommand', () => {
    endShield?.()
    endShield = undefined
  })

  function setData(html: string): void {
    isReady = false
    jodit.value = toEdit(html) || '<p><br></p>'
    jodit.history.clear()
    cursor.forget()
    isReady = true
  }
  setData(start)

  return {
    getData,
    pasted: () => pasted,
    setData,
    execCommand,
    setReadOnly: (isReadOnly) => jodit.setReadOnly(isReadOnly),
    destroy() {
      isReady = false
      life.abort()
      jodit.destruct()
      frame.replaceWith(textArea)
    },
  }
}
