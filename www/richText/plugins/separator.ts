/*
 * Inserts a horizontal line as a widget and lets the user change its style later. The chosen
 * option's value is the complete `style` attribute, so the line itself carries all that the dialog
 * needs to show the current choice again.
 */
import type { SeparatorSettings } from '../config.ts'
import { create, labelled, selectOf } from '../dialog.ts'
import { icons } from '../icons.ts'
import { markAsWidget } from '../markup.ts'
import type { Plugin } from '../plugin.ts'

const name = 'qv-horizontal-separator-widget'
const className = 'qv-horizontal-separator'

const tables = {
  en: { title: 'Horizontal Line', styleLabel: 'Line style' },
  de: { title: 'Horizontale Linie', styleLabel: 'Linienstil' },
}

export const separator: Plugin = (editor) => {
  const { title, styleLabel } = editor.texts(tables)
  editor.addButton({ name: `${className}-button`, label: title, icon: icons.separator, group: 'insert', command: name })
  editor.addWidget({
    name,
    selector: `div.${className}`,
    async edit(element) {
      const { availableStyles = [] } = editor.settings<SeparatorSettings>()
      // A style comes wrapped in a list, of which only the first entry is used.
      const options = availableStyles.map(([label, [style]]) => [label, style] as const)
      const lineStyle = selectOf(options, element?.getAttribute('style') ?? options[0]?.[1])
      if (!(await editor.ask({ title, fields: [labelled(styleLabel, lineStyle)] }))) return

      const line = element ?? markAsWidget(create('div', { className }), name)
      // Replaces the whole attribute, so no earlier style remains beside the new one.
      editor.change(() => line.setAttribute('style', lineStyle.value))
      if (!element) editor.insert([line])
    },
  })
}
