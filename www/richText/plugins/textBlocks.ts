/** Two ways to insert a prepared text: from one list of all titles, and from a dialog that asks for the group first. */
import { textBlocksWidgetName, type TextBlockSettings } from '../config.ts'
import { create, fillSelect, labelled, selectOf } from '../dialog.ts'
import { icons } from '../icons.ts'
import { markAsWidget } from '../markup.ts'
import { entryOf, type Plugin, type PluginHost } from '../plugin.ts'

const tables = {
  en: { title: 'Text blocks', groupsLabel: 'Group', textblocksLabel: 'Text block' },
  de: { title: 'Textbausteine', groupsLabel: 'Gruppe', textblocksLabel: 'Bausteine' },
}

function blocksOf(editor: PluginHost) {
  const { groups = [], textblockTitles, textblockContents } = editor.settings<TextBlockSettings>()
  return {
    groups,
    titlesIn: (caption: string) => entryOf(textblockTitles, caption) ?? [],
    contentOf: (title: string) => editor.parse(entryOf(textblockContents, title)?.[0][0] ?? ''),
  }
}

export const textBlocksCombo: Plugin = (editor) => {
  const { groups, titlesIn, contentOf } = blocksOf(editor)
  // By the list of groups: among the keys of a record, a caption such as "2024" would come first.
  const titles = groups.flatMap(([caption]) => titlesIn(caption))
  editor.addButton({
    name: 'qv-select-distribution-text-blocks-placeholder',
    label: editor.texts(tables).title,
    showsLabel: true,
    icon: icons.textBlock,
    group: 'velmora-distribution-text-blocks-select',
    choices: () => titles.map(([text]) => ({ text, choose: () => editor.insert(contentOf(text)) })),
  })
}

/** Leaves an empty marker after the block. Once the text is stored and loaded again, that is a plain element. */
export const textBlocksWidget: Plugin = (editor) => {
  const name = textBlocksWidgetName
  const { title, groupsLabel, textblocksLabel } = editor.texts(tables)
  editor.addButton({
    name: 'qv-add-distribution-text-blocks-placeholder',
    label: title,
    icon: icons.textBlockGroups,
    group: 'velmora-distribution-text-blocks',
    command: name,
  })
  editor.addWidget({
    name,
    async edit(element) {
      const { groups, titlesIn, contentOf } = blocksOf(editor)
      const group = selectOf(groups, element?.dataset.widgetGroup)
      const block = selectOf(titlesIn(group.value))
      group.onchange = () => fillSelect(block, titlesIn(group.value))
      const fields = [labelled(groupsLabel, group), labelled(textblocksLabel, block)]
      if (!(await editor.ask({ title, fields }))) return

      const marker = element ?? markAsWidget(create('div', { className: 'qv-free-distribution-text-blocks' }), name)
      marker.dataset.widgetGroup = group.value
      if (element) editor.change(() => element.before(...contentOf(block.value)))
      else editor.insert([...contentOf(block.value), marker])
    },
  })
}
