/*
 * Connects the markup of one drawn page with the record: it binds the file choosers, reads
 * elements for storing and fills them with stored values. Attachments live in tables kept by field
 * id, while all other values live in the elements themselves. Chosen files are read
 * asynchronously, so filesRead must be awaited before read() is called, or files still being read
 * would be missing.
 */
import { attachmentTable, type AttachmentTable } from './attachmentTable.ts'
import { readDataUrl, sizeText } from './files.ts'
import { no, yes, type Reading } from './progressFormula.ts'
import type { ValueEntry } from './records.ts'

/** The controls of a page that stands in the dialog. Ids count within it only: they come from the template. */
export class ShownPage {
  readonly #root: Element
  readonly #tables = new Map<string, AttachmentTable>()
  /** Settles when all chosen files stand in the page. */
  filesRead: Promise<unknown> = Promise.resolve()

  constructor(root: Element, pageId: number) {
    this.#root = root
    for (const chooser of root.querySelectorAll<HTMLInputElement>('input.fileUpload')) this.#bindAttachments(chooser)
    for (const chooser of root.querySelectorAll<HTMLInputElement>('input.imageUpload'))
      this.#onFile(chooser, (_file, dataUrl) => this.find(`output${pageId}`)?.setAttribute('src', dataUrl))
    // The page's own markup must not take the browser away from the part selection.
    for (const link of root.querySelectorAll('a')) Object.assign(link, { target: '_blank', rel: 'noopener' })
    // Submitting a form in the page's markup would otherwise navigate away.
    root.addEventListener('submit', (event) => event.preventDefault())
  }

  find<Found extends Element = HTMLElement>(id: string): Found | null {
    // Searches below the root only, since the same id may stand elsewhere in the document. The
    // escaping lets an id hold characters such as quotes.
    return this.#root.querySelector<Found>(`[id="${CSS.escape(id)}"]`)
  }

  read(id: string): Reading {
    const element = this.find(id)
    const table = this.#tables.get(id)
    // The table comes first because its id is also that of the file chooser, which by itself would
    // count as "other".
    if (table) return { kind: 'input', value: table.files() }
    // The attribute gives the address as it was set, and an empty text if there is no picture yet;
    // the src property could give a resolved address.
    if (element instanceof HTMLImageElement) return { kind: 'picture', value: element.getAttribute('src') ?? '' }
    if (element instanceof HTMLInputElement && element.type === 'checkbox')
      return { kind: 'input', value: element.checked ? yes : no }
    return isField(element) ? { kind: 'input', value: element.value } : { kind: 'other' }
  }

  /**
   * Values for ids that the page doesn't have are skipped. Files are added to those already in the
   * table, so filling the same page twice would double them. Of the pictures only those with an
   * "output" id are set, which leaves the page's own images alone.
   */
  fillPage(values: readonly Pick<ValueEntry, 'id' | 'value'>[]): void {
    for (const { id, value } of values) {
      const element = this.find(id)
      if (Array.isArray(value)) this.#tables.get(id)?.add(value)
      else if (element instanceof HTMLImageElement && id.startsWith('output')) element.src = value
      else if (element instanceof HTMLInputElement && element.type === 'checkbox') element.checked = value === yes
      else if (isField(element)) element.value = value
    }
  }

  #bindAttachments(chooser: HTMLInputElement): void {
    const element = this.find<HTMLTableElement>(`${chooser.id}Table`)
    const deleteButton = this.find<HTMLButtonElement>(`${chooser.id}DeleteButton`)
    if (!element || !deleteButton) return
    const table = attachmentTable(element, deleteButton)
    this.#tables.set(chooser.id, table)
    this.#onFile(chooser, ({ name, size }, dataUrl) => table.add([{ name, size: sizeText(size), dataUrl }]))
  }

  #onFile(chooser: HTMLInputElement, take: (file: File, dataUrl: string) => void): void {
    chooser.addEventListener('change', () => {
      // The file must be taken before the value is cleared, because clearing also empties the list
      // of files.
      const file = chooser.files?.[0]
      // Else the same file couldn't be chosen again.
      chooser.value = ''
      if (!file) return
      // Each file waits for the one before, so they are added in the order in which they were
      // chosen, and filesRead covers them all. An unreadable file gives null and is passed over
      // without breaking the chain.
      this.filesRead = this.filesRead.then(() => readDataUrl(file)).then((dataUrl) => dataUrl && take(file, dataUrl))
    })
  }
}

/**
 * File choosers are left out because a script can't set their value. Buttons aren't matched either
 * and so read as "other".
 */
const isField = (element: Element | null): element is HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement =>
  element?.matches('input:not([type="file"]), textarea, select') ?? false
