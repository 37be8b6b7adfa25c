import { reactive } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { BulkOperation } from '../grid/bulkButtons.ts'
import { createBulkMode } from '../grid/bulkMode.ts'
import { fileCategory, type FileBlock, type FileCategory, type FileRecord, type ListEntry } from '../store/types.ts'
import { filterPhotosForCategory, type PhotoTab } from './photoTabs.ts'
import type { MediaTabServices } from './services.ts'

interface MediaView {
  case: CaseRecord | undefined
  /** How the first reading of the files went. */
  listing: 'loading' | 'read' | 'failed'
  files: Record<FileCategory, ListEntry[]>
  photosCategory: PhotoTab
  /** The photos of the shown tab in their order. */
  filteredList: ListEntry[]
  /** The one that was tapped last, or that the position slider points at. */
  selectedPhotos: ListEntry[]
  /** Copies that are being made. */
  copying: number
  /** Names of new files that the shown tab does not list. */
  storedElsewhere: string[]
}

export type MediaLists = ReturnType<typeof createLists>

export const idOf = ({ envelope }: ListEntry): string => envelope.id

/** The files of the case as the page holds them, and how they are kept in step with the server. */
export function createLists(services: MediaTabServices, caseId: string) {
  const { caseAnywhere, caseMediaService, caseService, events, messageService } = services
  const view = reactive({
    case: undefined,
    listing: 'loading',
    files: { PHOTO: [], VIDEO: [], AUDIO: [], MISC: [] },
    photosCategory: 'assessment',
    filteredList: [],
    selectedPhotos: [],
    copying: 0,
    storedElsewhere: [],
  }) as MediaView
  const outgoing = services.outgoingFilesOf(caseId)
  const bulkMode = createBulkMode<BulkOperation>(() => view.filteredList)
  const isOffline = (): boolean => caseAnywhere.toOffline(caseId)
  const running = new Set<Promise<unknown>>()
  let changes = 0

  function filterList(): void {
    view.selectedPhotos = []
    view.filteredList = filterPhotosForCategory(view.files.PHOTO, view.photosCategory)
  }

  function refreshPhotoCategory(tab = view.photosCategory): void {
    if (tab !== view.photosCategory) {
      bulkMode.selectAll(false)
      view.storedElsewhere = []
    }
    view.photosCategory = tab
    filterList()
  }

  /** A listing may have brought the file before its own answer did. */
  function add(envelope: FileRecord): void {
    const list = (view.files[envelope.category] ??= [])
    outgoing.noteFile(envelope)
    if (!list.some((entry) => idOf(entry) === envelope.id)) list.push({ envelope, isLoaded: isOffline() })
    filterList()
  }

  /** Notes a change that is on its way to the server. */
  function track<Result>(change: Promise<Result>): Promise<Result> {
    changes++
    const end: Promise<unknown> = Promise.allSettled([change]).then(() => running.delete(end))
    running.add(end)
    return change
  }

  async function settled(): Promise<void> {
    while (running.size > 0) await Promise.all(running)
  }

  /** Files that were added since `asked` stay, whether the listing has them or not. */
  function take(listing: FileBlock[], asked: ReadonlySet<string>): void {
    for (const category of Object.values(fileCategory)) {
      const list = view.files[category]
      const records = listing.filter(({ name }) => name === category).flatMap(({ filesMetadata }) => filesMetadata)
      const listed = new Set(records.map(({ id }) => id))
      const newer = list.filter((entry) => !asked.has(idOf(entry)) && !listed.has(idOf(entry)))
      // The same list: an anonymisation under way holds it.
      list.splice(0, list.length, ...records.map((envelope) => ({ envelope, isLoaded: isOffline() })), ...newer)
    }
    view.listing = 'read'
    void outgoing.noteListing(listing.flatMap(({ filesMetadata }) => filesMetadata))
    filterList()
  }

  /** A listing that has crossed a change of the user's would undo it on screen, and is asked for again. */
  async function readFiles(): Promise<void> {
    await settled()
    const changesBefore = changes
    const asked = new Set(Object.values(view.files).flat().map(idOf))
    const listing = await caseMediaService.getFiles(caseId)
    if (changes === changesBefore) take(listing, asked)
    else await readFiles()
  }

  /** The reading that the user waits for, who is told when it fails. Resolves with whether the files are there. */
  async function listFiles(): Promise<boolean> {
    view.listing = 'loading'
    try {
      await readFiles()
    } catch (failure) {
      view.listing = 'failed'
      await messageService.error('case.media.error.RetrieveFiles.Title', 'case.media.error.RetrieveFiles.Text', failure)
      return false
    }
    events.broadcast('files:loaded')
    return true
  }

  let reading: Promise<void> | undefined
  /** After a failure: the server may have made the change all the same, or know more than the page. */
  const readAgain = (): Promise<void> =>
    (reading ??= readFiles()
      .catch((error: unknown) => console.warn('The files could not be read again', error))
      .finally(() => (reading = undefined)))

  return {
    caseId,
    view,
    outgoing,
    bulkMode,
    isOffline,
    canEdit: (): boolean => caseService.getCanIEditTheCase(),
    /** Of each file that is on its way, the part that is sent. */
    coming: (): number[] => [
      ...outgoing.sending.map(({ sentPart }) => sentPart),
      ...Array.from({ length: view.copying }, () => 0),
    ],
    filterList,
    refreshPhotoCategory,
    add,
    track,
    settled,
    listFiles,
    readAgain,
  }
}
