/*
 * Turns the configuration and the plug-ins' buttons into what the editor library expects.
 * `toolbarOf` gives the order of the control names, and `controlOf` describes one of our buttons
 * as a control. Both use the button's `name`, which links a place in the toolbar to its control.
 */
import type { IControlType, IJodit } from 'jodit/esm/types/index.js'
import type { EditorConfig } from './config.ts'
import { create } from './dialog.ts'
import type { EditorTexts } from './editorTexts.ts'
import { entryOf, type Choice, type ToolbarButton } from './plugin.ts'

/** The buttons of each sub-group: their name in a configuration, and in the library. */
const builtIn: Record<string, Record<string, string>> = {
  clipboard: { Cut: 'cut', Copy: 'copy', Paste: 'paste' },
  undo: { Undo: 'undo', Redo: 'redo' },
  insert: { Table: 'table', HorizontalRule: 'hr', SpecialCharacter: 'symbols' },
  styles: { Format: 'paragraph', Font: 'font', FontSize: 'fontsize' },
  list: { NumberedList: 'ol', BulletedList: 'ul' },
  indent: { Outdent: 'outdent', Indent: 'indent' },
  align: { Left: 'left', Center: 'center', Right: 'right', Justify: 'justify' },
  basicstyles: {
    Bold: 'bold',
    Italic: 'italic',
    Underline: 'underline',
    Strike: 'strikethrough',
    Subscript: 'subscript',
    Superscript: 'superscript',
  },
  cleanup: { RemoveFormat: 'eraser' },
  colors: { Color: 'brush' },
}

export type OwnButton = ToolbarButton & { isDisabled?: () => boolean; isActive?: () => boolean }

/** The library's names in the order of the toolbar; "|" parts the groups and "\n" the rows. */
export function toolbarOf({ toolbarGroups, removedButtons = '' }: EditorConfig, own: OwnButton[]): string[] {
  // The names are compared exactly and not trimmed, so a space after a comma would keep a button
  // from being removed.
  const removed = new Set(removedButtons.split(','))
  const rows = toolbarGroups.map((group) => (group === '/' ? ['/'] : (group.groups ?? [group.name])))
  // Groups of our buttons that the configuration doesn't mention, each once; they form the last
  // row.
  const added = [...new Set(own.map(({ group }) => group))].filter((group) => !rows.flat().includes(group))
  function buttonsOf(group: string): string[] {
    if (group === '/') return ['\n']
    // Our buttons have the same name on both sides, so the filter below treats them like the
    // built-in ones. It compares the configuration's name: "Bold" removes the control "bold".
    const ours = own.filter((button) => button.group === group).map(({ name }) => [name, name] as const)
    const all = [...Object.entries(entryOf(builtIn, group) ?? {}), ...ours]
    return all.filter(([name]) => !removed.has(name)).map(([, control]) => control)
  }
  // A separator follows every row, even an empty one. Without own buttons, the groups "undo", "/"
  // and "colors" give undo, redo, "|", "\n", "|", brush, "|", "|".
  return [...rows, added].flatMap((row) => [...row.flatMap(buttonsOf), '|'])
}

/**
 * Closes the list before the choice runs. With no choices, a message stands in their place.
 */
function listOf(choices: Choice[], label: string, texts: EditorTexts, close: () => void): HTMLElement {
  const entries = choices.map(({ text, choose }) =>
    create('button', { type: 'button', onclick: () => (close(), choose()) }, text),
  )
  const content = entries.length > 0 ? entries : [create('p', {}, texts.nothingToChoose)]
  return create('div', { className: 'rich-text__choices', role: 'group', ariaLabel: label }, ...content)
}

/**
 * A button needs either `choices` or a `command`; with both, only the list opens. The choices are
 * asked for each time the list opens. Optional members are left out entirely rather than passed as
 * undefined.
 */
export function controlOf(button: OwnButton, run: (command: string) => void, texts: EditorTexts): IControlType<IJodit> {
  const { name, label, icon, showsLabel, command, choices, isDisabled, isActive } = button
  return {
    name,
    icon,
    tooltip: label,
    ...(showsLabel && { update: (_editor, { state }) => void (state.text = label) }),
    ...(isDisabled && { isDisabled }),
    ...(isActive && { isActive }),
    ...(choices
      ? { popup: (_editor, _current, close) => listOf(choices(), label, texts, close) }
      : { exec: () => run(command!) }),
  }
}
