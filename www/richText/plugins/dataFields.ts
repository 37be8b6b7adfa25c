/** Placeholders for the data of a case or an invoice. The server fills them when it makes the document. */
import { pluginNames, type FieldSettings } from '../config.ts'
import { create, group, labelled, selectOf, tickList } from '../dialog.ts'
import { icons } from '../icons.ts'
import { markAsWidget, withBlank } from '../markup.ts'
import { entryOf, type Plugin, type PluginHost } from '../plugin.ts'
import {
  describeField,
  fieldNamesIn,
  firstField,
  keyOfCategory,
  readField,
  writeField,
  type FieldData,
} from './fieldData.ts'

interface Wording {
  toolbarButtonLabel: string
  title: string
  sectionLabel: string
  fieldLabel: string
  /** Only fields of the case can have a height. */
  fieldHeight?: string
}

interface FieldKind {
  name: string
  className: string
  button: string
  tables: Record<'en' | 'de', Wording>
}

/**
 * The digits at the start of the text: "120px" gives "120", while "auto" and an empty text give
 * "".
 */
const wholeNumberIn = (text: string): string => /^\s*(\d+)/.exec(text)?.[1] ?? ''

/** The chosen fields in the order of the list; none when the user cancels. Only the last one gets the height. */
async function askForFields(editor: PluginHost, texts: Wording, current: FieldData | undefined): Promise<FieldData[]> {
  const settings = editor.settings<FieldSettings>()
  const category = selectOf(settings.categories ?? [], current?.categoryName)
  const list = tickList(onFieldChanged)
  const height = create('input', { inputMode: 'numeric' })
  // A function, because the category can change while the dialog is open.
  const key = () => keyOfCategory(settings, category.value)

  // The first ticked field decides whether a height can be entered. Any change of the selection
  // replaces the typed height with the number at the start of that field's data format, or empties
  // it if the field can't be resized.
  function onFieldChanged(): void {
    const [name = ''] = list.chosen()
    height.disabled = !entryOf(entryOf(settings.fieldsResizable, key()), name)
    height.value = height.disabled ? '' : wholeNumberIn(describeField(settings, category.value, name).fieldDataFormat)
  }
  function populateFieldsForCategory(chosen?: string): void {
    list.fill(fieldNamesIn(settings, key()), chosen)
    onFieldChanged()
  }
  category.onchange = () => populateFieldsForCategory()
  // Filling the list also resets the height through `onFieldChanged`, so the stored height can
  // only be put in afterwards.
  populateFieldsForCategory(current?.fieldName)
  height.value = wholeNumberIn(current?.fieldHeight ?? '')

  const fields = [labelled(texts.sectionLabel, category), group(texts.fieldLabel, list.element)]
  if (texts.fieldHeight) fields.push(labelled(texts.fieldHeight, height))
  if (!(await editor.ask({ title: texts.title, fields }))) return []

  const chosen = list.chosen().map((name) => describeField(settings, category.value, name))
  // With nothing ticked, the field that the dialog was opened for stands in. If the last field has
  // no `xpath`, the result is empty, even if others were ticked before it.
  const last = chosen.pop() ?? current
  if (!last?.xpath) return []
  // An empty height stays empty instead of becoming a bare "px"; "120" becomes "120px".
  const pixels = wholeNumberIn(height.value)
  return [
    ...chosen,
    { ...last, categoryName: category.value, categoryKey: key(), fieldHeight: pixels && `${pixels}px` },
  ]
}

/**
 * Makes a plug-in for one kind of field. `name` ties the widget to the button's command, `button`
 * is only the name in the toolbar, and `className` is how stored elements are found again.
 */
const dataFields =
  ({ name, className, button, tables }: FieldKind): Plugin =>
  (editor) => {
    const texts = editor.texts(tables)
    const settings = editor.settings<FieldSettings>()
    // Whether the wording has a label for the height also decides whether the height is written to
    // the element.
    const write = (element: HTMLElement, field: FieldData) => writeField(element, field, 'fieldHeight' in texts)
    const nodesOf = (field: FieldData) => withBlank(markAsWidget(write(create('var', { className }), field), name))

    const label = texts.toolbarButtonLabel
    editor.addButton({ name: button, label, showsLabel: true, icon: icons.field, group: 'velmora', command: name })
    editor.addWidget({
      name,
      selector: `var.${className}`,
      // A field that is not on offer today stays exactly as it was stored.
      init(element) {
        const field = readField(settings, element)
        if (field) write(element, field)
      },
      async edit(element) {
        // An element whose field the settings don't know opens the dialog without a current field;
        // a new one starts from the first field on offer.
        const fields = await askForFields(editor, texts, element ? readField(settings, element) : firstField(settings))
        if (!element) return editor.insert(fields.flatMap(nodesOf))
        // The last field takes over the existing element and the others go before it, which keeps
        // the order of the list. With A, B and C ticked, the element becomes C, and A and B are
        // inserted in front. After a cancel there is no last field, so no step to undo arises.
        const own = fields.pop()
        if (own) editor.change(() => write(element, own).before(...fields.flatMap(nodesOf)))
      },
    })
  }

export const caseDataFields = dataFields({
  name: pluginNames.CASE_DATA_VAR_WIDGET,
  className: 'qv-case-data',
  button: 'qv-add-case-data-placeholder-01-2',
  tables: {
    en: {
      toolbarButtonLabel: 'Case data',
      title: 'Dynamic case data',
      sectionLabel: 'Case section',
      fieldLabel: 'Section field',
      fieldHeight: 'Height in Pixels',
    },
    de: {
      toolbarButtonLabel: 'Datenfeld',
      title: 'Datenfeld',
      sectionLabel: 'Bereich',
      fieldLabel: 'Datenfeld',
      fieldHeight: 'Höhe in Pixel',
    },
  },
})

/**
 * Has no `fieldHeight` label, so the dialog shows no input for it and `data-height` is not
 * written.
 */
export const invoiceDataFields = dataFields({
  name: pluginNames.INVOICE_DATA_VAR_WIDGET,
  className: 'qv-invoice-data',
  button: 'qv-add-invoice-data-placeholder-01-2',
  tables: {
    en: {
      toolbarButtonLabel: 'Invoice data',
      title: 'Dynamic invoice data',
      sectionLabel: 'Invoice section',
      fieldLabel: 'Section field',
    },
    de: {
      toolbarButtonLabel: 'Datenfeld (Rechnung)',
      title: 'Datenfeld (Rechnung)',
      sectionLabel: 'Bereich (Rechnung)',
      fieldLabel: 'Datenfeld',
    },
  },
})
