/*
 * Holds the state of the search dialog: the filter, the lists of load and speed indices, the
 * results and the selection. A change of size or maker reloads the indices, while results come
 * from search, which also runs once at the start if the axle has a size or maker. addTire hands
 * the first selected tyre to the opener's scope and closes the dialog once it is stored.
 */
import { reactive, watch } from 'vue'
import type { AxleKind } from '../../../case/caseService/vehicle.ts'
import { isSuccess, type StatusEnvelope } from '../../../shell/types.ts'
import type { CaseEditService, CatalogueTyre } from '../../caseEditService.ts'
import type { Tyres } from '../types.ts'

export interface TyreSearchParameters {
  title: string
  text?: string
  scope: Pick<Tyres, 'tiresData' | 'tirePopulateDetails'>
  axleType: AxleKind
  axleIndex: number
}

/** Nothing for a request that failed. */
async function listOf<Entry>(request: Promise<StatusEnvelope<Entry[]>>): Promise<Entry[] | undefined> {
  // A rejected request is logged and then counts like an answer without success. A success without
  // data is an empty list, not a failure.
  const answer = await request.catch(console.warn)
  return answer && isSuccess(answer) ? (answer.data ?? []) : undefined
}

/** Behind the dialog in which the user looks for the tyre of one axle. */
export function LipkoTiresSearchModalController(
  catalogue: CaseEditService,
  { scope, axleType, axleIndex }: TyreSearchParameters,
  close: () => void,
) {
  const { dimension, manufacturer } = scope.tiresData[axleType]?.[axleIndex] ?? {}
  // A copy, so changing the filter leaves the axle alone.
  const tire = reactive({ dimension, manufacturer, loadIndex: '', speedIndex: '' })
  // Number of the latest request of each sort. If a second search starts before the first has
  // answered, the first finds 1 against 2 and is ignored.
  const newest = { indices: 0, search: 0 }

  const vm = reactive({
    tire,
    loadIndices: [] as string[],
    speedIndices: [] as string[],
    indiciesLoading: false,
    /** Nothing before the first search has answered. */
    searchResults: undefined as CatalogueTyre[] | undefined,
    resultsLoading: false,
    hasSearchFailed: false,
    selectedItems: [] as CatalogueTyre[],
    isAdding: false,
    search,
    addTire,
  })
  const filter = () => ({ dimension: tire.dimension || undefined, manufacturer: tire.manufacturer || undefined })

  async function loadIndices(): Promise<void> {
    const number = ++newest.indices
    vm.indiciesLoading = true
    const [loads, speeds] = await Promise.all([
      listOf(catalogue.getLipkoTireLoadIndices(filter())),
      listOf(catalogue.getLipkoTireSpeedIndices(filter())),
    ])
    // The loading flag is left alone here, as it belongs to the newer request.
    if (number !== newest.indices) return
    // A list that failed to load keeps its former entries.
    vm.loadIndices = loads ?? vm.loadIndices
    vm.speedIndices = speeds ?? vm.speedIndices
    vm.indiciesLoading = false
  }

  async function search(): Promise<void> {
    const number = ++newest.search
    vm.resultsLoading = true
    const indices = { load_index: tire.loadIndex || undefined, speed_index: tire.speedIndex || undefined }
    const found = await listOf(catalogue.getLipkoTires({ ...filter(), ...indices }))
    if (number !== newest.search) return
    vm.resultsLoading = false
    vm.hasSearchFailed = !found
    // The results before stay on the screen next to the mark of failure.
    if (!found) return
    vm.searchResults = found
    // Compared by id, since a new answer brings new objects for the same tyres.
    vm.selectedItems = found.filter(({ id }) => vm.selectedItems.some((selected) => selected.id === id))
  }

  /** The dialog stays for another try when the tyre could not be stored. */
  async function addTire(): Promise<void> {
    const [tyre] = vm.selectedItems
    // A second click while the first is being stored does nothing.
    if (!tyre || vm.isAdding) return
    vm.isAdding = true
    // isAdding is released after a rejection too, which then goes on to the caller.
    if (await scope.tirePopulateDetails(axleType, tyre).finally(() => (vm.isAdding = false))) close()
  }

  watch([() => tire.dimension, () => tire.manufacturer], loadIndices)
  // Blanks alone are enough to load the indices, but not to start a search.
  if (dimension || manufacturer) void loadIndices()
  if (dimension?.trim() || manufacturer?.trim()) void search()
  return vm
}
