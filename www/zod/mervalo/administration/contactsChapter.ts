/** The company's contact persons. Each is saved at once, by the editor of its row. */
import { defineActions } from '../../global/actions.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { chapterBody } from '../../global/templates.ts'
import { createGrid, gridOf } from '../../global/widgets/grid.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'
import type { EditorOptions } from '../TableEditorDialog/types.ts'
import { contactRules, follows, formsOfAddress } from './companyFormula.ts'
import type { CompanyContact } from './records.ts'

const gridId = 'tblContacts'
const label = (name: string): string => message(`vehicleRepair.lbl.${name}`)
/**
 * A contact without a form of address gives an empty text instead of a lookup with no key.
 */
const formOfAddress = (name?: string): string => (name ? message(`common.lbl.${name}`) : '')

/**
 * For an existing contact the row is found through the clicked button. For a new one the word
 * 'new' itself serves as the index, there is no contact to read, and the row name becomes empty.
 */
export function btnClickContact(name: 'new' | 'edit' | 'delete', button: Element): Promise<void> {
  const { pageComponentName: componentName } = zavInstance
  const grid = gridOf(gridId)!
  const index = name === 'new' ? name : grid.indexOf(button)
  const contact = index === 'new' ? undefined : grid.rows()[index]
  const options: EditorOptions = {
    rowName: [contact?.vorname, contact?.name].filter(Boolean).join(' '),
    editData: { componentName, action: 'saveContact' },
    delData: { componentName, action: 'deleteContact' },
    // Gives a pair: whether the input may be sent, and the text for when it may not. Deleting
    // needs no valid address, and an empty one passes too, as the rule does not require it.
    beforeSubmit: ({ EMail }) => [name === 'delete' || follows(String(EMail), contactRules.EMail), label('emailVm')],
  }
  return zavInstance.showTableEditorDialog(name === 'delete' ? 'delGridRow' : 'editGridRow', index, options, gridId)
}

// The name comes from the click entries of the columns below, so these may only pass 'new', 'edit'
// or 'delete'.
defineActions({
  'companyData.contact': ([name], { element }) => btnClickContact(name as 'new', element).catch(reportFailure),
})

/**
 * `data` is at once the field of the contact that the column shows and the name handed to the
 * action, so it has to be 'edit' or 'delete'.
 */
const buttonColumn = (data: string, cssClass: string, tooltip: string): GridColumn<CompanyContact> => ({
  data,
  width: '22px',
  className: 'dt-center',
  render: zavInstance.btnFormatterDT,
  formatoptions: { cssClass, titleMsg: label(tooltip), click: ['companyData.contact', data] },
})

/**
 * Accepts only fields that have a rule, from which the editor's maxlength is taken.
 */
const textColumn = (data: keyof typeof contactRules, title: string): GridColumn<CompanyContact> => ({
  data,
  title: label(title),
  className: 'dt-left',
  editable: true,
  editoptions: { maxlength: contactRules[data].maxlength },
})

/**
 * Built at each drawing, since the texts and the button of the heading come from zavInstance. The
 * button for a new contact stands in the heading of the edit column. The select offers the keys of
 * formsOfAddress as values and their texts as captions.
 */
const columns = (): GridColumn<CompanyContact>[] => [
  { data: 'id', visible: false },
  {
    ...buttonColumn('edit', 'modifyEntity', 'modifyUser'),
    title: zavInstance.getChangeBtn(label('newUser'), 'newEntity', ['companyData.contact', 'new']),
  },
  buttonColumn('delete', 'deleteEntity', 'deleteUser'),
  {
    data: 'anrede',
    title: label('title'),
    render: formOfAddress,
    editable: true,
    edittype: 'select',
    editoptions: { required: true, value: formsOfAddress.map((name) => [name, formOfAddress(name)] as const) },
  },
  textColumn('vorname', 'firstName'),
  textColumn('name', 'lastName'),
  textColumn('telGesch', 'phone'),
  textColumn('EMail', 'email'),
]

/**
 * The table must be in the page before createGrid can find it. Its id also links the later clicks
 * to it, as btnClickContact gets the grid by gridId.
 */
export function renderContactsChapter({ contacts }: { contacts: CompanyContact[] }): void {
  setMarkup(chapterBody('contactsChapter')!, markup`<table id="${gridId}"></table>`)
  const options = { columns: columns(), rows: contacts, ordering: false, maxHeight: 260 }
  createGrid(document.querySelector(`#${gridId}`)!, { ...options, emptyText: label('noContacts') })
}
