/*
 * Keeps the state of the dialog in which the user picks templates and files of a case. `load`
 * fetches both kinds and sorts them into one list per category; the page then draws sections and
 * rows from these lists, and `toggle` collects the marked entries until `getSelection` hands them
 * out by category. Lists, marks and opened folders are shallowly reactive: the page follows their
 * changes, but the entries themselves stay plain objects, which lets a mark be found again by
 * identity.
 */
import { shallowReactive } from 'vue'
import { Document, DocumentsList } from '../../entities/document.ts'
import { FileEntry, FilesList } from '../../entities/fileEntry.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { DistributionServices } from '../services.ts'

type Entry = Document | FileEntry
/** The marked entries by category. */
export type Selection = Record<string, Entry[]>
export type PickerAnswer = Selection | 'USER_CANCEL' | 'USER_CLOSE'

export interface PickerOptions {
  caseId: string
  category?: string | false
  filter?: string | false
  hideEmpty?: boolean
  /** Templates of `selectedList` can't be picked again. */
  disableDuplicates?: boolean
  /** The documents that the job has already. */
  selectedList?: DocumentsList | false
  openLonelyFolder?: boolean
  /** Leaves out the records for which it gives true. */
  filesBlackList?: ((category: string, record: DataRecord) => boolean) | false
  applyWorkflowRestrictions?: boolean
}

/** In the order shown, each with the end of the workflow's name for adding it. */
const sections = [
  { category: 'ASSESSMENT', title: 'case.edit.documents.modal.SelectFiles.Categories.MainDocuments', kind: 'MAIN' },
  {
    category: 'CORRESPONDENCE',
    title: 'case.edit.documents.modal.SelectFiles.Categories.Correspondence',
    kind: 'CORRESPONDENCE',
  },
  { category: 'OTHER', title: 'case.edit.documents.modal.SelectFiles.Categories.Additional', kind: 'ADDITIONAL' },
  { category: 'PHOTO', title: 'case.edit.documents.modal.SelectFiles.Categories.Photo', kind: 'IMAGE' },
]
/**
 * PHOTO is left out, so photos beside a single folder of documents don't keep that folder from
 * counting as the lonely one.
 */
const LOOKUP_CATEGORIES = ['ASSESSMENT', 'CORRESPONDENCE', 'OTHER']

/**
 * Searches the values at any depth, but not the member names. `text` has to be in lower case
 * already, since only the values are lowered here.
 */
const holds = (value: unknown, text: string): boolean =>
  value !== null && typeof value === 'object'
    ? Object.values(value).some((member) => holds(member, text))
    : String(value ?? '')
        .toLowerCase()
        .includes(text)

type Needs = Pick<DistributionServices, 'caseDocumentsService' | 'disabledByWorkflowService'>

export function CaseFilesPickerModalController(needs: Needs, options: PickerOptions) {
  const { caseDocumentsService, disabledByWorkflowService } = needs
  const { selectedList, filesBlackList } = options
  const categories = Object.values<string>(caseDocumentsService.TEMPLATE_CATEGORY)
  const lists = shallowReactive(new Map<string, DocumentsList | FilesList>())
  const marked = shallowReactive(new Set<Entry>())

  // Without `applyWorkflowRestrictions` nothing is blocked, and the workflow isn't asked. MAIN,
  // for example, asks for `CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_MAIN`.
  const isBlocked = (kind: string): boolean =>
    Boolean(options.applyWorkflowRestrictions) &&
    disabledByWorkflowService.endPointIsDisabled(`CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_${kind}`, 'case')
  const isShown = (category: string): boolean =>
    lists.has(category) && !(options.hideEmpty && picker.entriesOf(category).length === 0)
  // Compares by key, because the job's documents are other objects than those loaded here. Files
  // never count as being in the job.
  const isInJob = (entry: Entry): boolean =>
    entry instanceof Document &&
    selectedList instanceof DocumentsList &&
    selectedList.hasDocumentByKey(entry.getProperty('key')!)
  const allowed = (category: string, records: DataRecord[]): DataRecord[] =>
    records.filter((record) => !(filesBlackList && filesBlackList(category, record)))

  // The methods go through `picker` instead of `this`: writes reach the reactive object, and a
  // method also works when it is passed on alone.
  const picker = shallowReactive({
    state: 'loading' as 'loading' | 'loaded' | 'failed',
    search: '',
    opened: shallowReactive(new Set<string>()),

    async load(): Promise<void> {
      picker.state = 'loading'
      try {
        const { caseId, category, filter } = options
        const { templates = [], files = [] } = await caseDocumentsService.getDistributionTemplates(
          caseId,
          category,
          filter,
        )
        for (const { name: type, entries } of templates)
          lists.set(
            type,
            new DocumentsList().setList(allowed(type, entries).map((record) => new Document(record, { type }))),
          )
        for (const { name: type, filesMetadata } of files)
          lists.set(
            type,
            new FilesList().setList(allowed(type, filesMetadata).map((record) => new FileEntry(record, { type }))),
          )
        // Counts only the lookup categories but opens whatever is shown: with CORRESPONDENCE and
        // PHOTO loaded, both open. It has to run after the lists are filled, as `isShown` reads
        // them.
        if (options.openLonelyFolder && LOOKUP_CATEGORIES.filter(isShown).length === 1)
          for (const shown of categories.filter(isShown)) picker.opened.add(shown)
        picker.state = 'loaded'
      } catch (failure) {
        // The failure ends here, so callers of `load` learn of it from `state` and not from a
        // rejection.
        console.warn('The templates and files were not loaded', failure)
        picker.state = 'failed'
      }
    },

    getSections: () => sections.filter(({ category, kind }) => isShown(category) && !isBlocked(kind)),
    // `delete` gives true when the category was open, and then `add` is skipped.
    toggleSection: (category: string): void => void (picker.opened.delete(category) || picker.opened.add(category)),

    entriesOf: (category: string): Entry[] => lists.get(category)?.getList() ?? [],
    // Photos are listed whatever the search says.
    foundIn: (category: string): Entry[] =>
      picker
        .entriesOf(category)
        .filter((entry) => category === 'PHOTO' || holds(entry.getJSON(), picker.search.trim().toLowerCase())),
    markedIn: (category: string): Entry[] => picker.entriesOf(category).filter((entry) => marked.has(entry)),

    // An entry can be ticked without being marked, when the job has it already. Such an entry is
    // not part of the count or the selection.
    isTicked: (entry: Entry): boolean => marked.has(entry) || isInJob(entry),
    isLocked: (entry: Entry): boolean => Boolean(options.disableDuplicates) && isInJob(entry),
    toggle(entry: Entry): void {
      if (!picker.isLocked(entry) && !marked.delete(entry)) marked.add(entry)
    },

    getSelectedCount: (): number => marked.size,
    // Each loaded category gets a member, even with nothing marked: `{ ASSESSMENT: [],
    // CORRESPONDENCE: [beta] }`. Categories that the server didn't send are missing, so readers
    // have to expect undefined.
    getSelection: (): Selection =>
      Object.fromEntries(
        categories.filter((category) => lists.has(category)).map((category) => [category, picker.markedIn(category)]),
      ),
  })
  return picker
}

export type Picker = ReturnType<typeof CaseFilesPickerModalController>
