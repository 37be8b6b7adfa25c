/*
 * Shows attached files as grid rows that the user can select by click or Enter and then delete.
 * The grid is the only store: files() reads its rows, add() appends to them, and the delete button
 * removes those that carry the class "selected". The same class decides whether that button is
 * enabled, so it is looked up again after each toggle and each deletion.
 */
import { markup } from '../../global/markup.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'
import { downloadLink, isPicture } from './files.ts'
import type { AttachedFile } from './records.ts'

export interface AttachmentTable {
  files(): AttachedFile[]
  add(files: AttachedFile[]): void
}

const className = 'dt-body-right'

const columns = (): GridColumn<AttachedFile>[] => [
  { data: 'name', title: message('decisionWizard.lbl.fileName'), width: '30%', className },
  { data: 'size', title: message('decisionWizard.lbl.fileSize'), width: '10%', className },
  {
    title: message('decisionWizard.lbl.preview'),
    className,
    render: (_data, _purpose, { name, dataUrl }) =>
      isPicture(dataUrl)
        ? markup`<img id="imgPreview" src="${dataUrl}" width="100" height="100" alt="">`
        : markup`${downloadLink(dataUrl, name)}`,
  },
]

/** The files of one field. The button deletes those whose rows the user has selected. */
export function attachmentTable(table: HTMLTableElement, deleteButton: HTMLButtonElement): AttachmentTable {
  const grid = createGrid<AttachedFile>(table, {
    columns: columns(),
    ordering: false,
    // Makes the row focusable, so that the keydown listener below can get Enter from it.
    createdRow: (row) => Object.assign(row, { tabIndex: 0 }),
  })
  const updateButton = () => (deleteButton.disabled = !table.querySelector('.selected'))

  function toggle(target: Element): void {
    // Using a download link must not change the selection. An index below zero means that the
    // target belongs to no row of the grid.
    if (target.closest('a') || grid.indexOf(target) < 0) return
    const row = target.closest('tr')!
    row.ariaSelected = String(row.classList.toggle('selected'))
    updateButton()
  }
  table.addEventListener('click', ({ target }) => toggle(target as Element))
  table.addEventListener('keydown', ({ key, target }) => key === 'Enter' && toggle(target as Element))
  deleteButton.addEventListener('click', () => {
    grid.api.rows('.selected').remove().draw()
    updateButton()
  })
  return { files: grid.rows, add: (files) => void grid.api.rows.add(files).draw() }
}
