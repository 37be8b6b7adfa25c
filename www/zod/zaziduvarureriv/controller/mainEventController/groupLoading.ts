/*
 * Fetches the parts, entries, positions and drawing of a group, puts them into the shared models
 * and shows the group. What is in memory is drawn at once; otherwise a wait screen appears, memory
 * is freed, and the group is read from the device or the server. Requests for the same place share
 * one promise. The caller must have made the group the current one beforehand, because a group
 * that arrives is compared with the current one and is stored but not shown when the user has
 * moved on.
 */
import { loaded, use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { editorGalleryData, type ManufacturerGraphic } from '../../model/editorGalleryData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type {
  Dvn,
  EntriesOfGroup,
  GroupKey,
  LocationsOfGroup,
  Lookup,
  Maybe,
  SelectablePart,
} from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { offerRetry } from '../../util/svgHelper/waitingPanel.ts'
import type { FileCallback } from '../../view/mainLayout/types.ts'
import { REMOTE_HELPER } from '../calculationController/controller.ts'
import { mainEventController } from './types.ts'

export interface InlineGroup {
  selectablePartsData: SelectablePart[]
  entriesByGroup: Lookup<EntriesOfGroup>
  positionsByGroup: Lookup<LocationsOfGroup>
  groupGraphic: string
}
/** Addresses of files on another site. */
interface GroupFiles {
  /**
   * Null or absent marks an answer that names files. An empty array still counts as an inline
   * answer, since the check is for truthiness.
   */
  selectablePartsData?: null
  entriesByGroup: string
  positionsByGroup: string
  groupGraphic: string
  /** Changes to parts that are known already. */
  delta?: Maybe<Lookup<SelectablePart>>
}
type GroupAnswer = (InlineGroup | GroupFiles) & { manufacturerGraphics?: Maybe<ManufacturerGraphic[]> }

const layout = () => use('zod.view.mainLayout')

const readFile = (request: (callback: FileCallback) => void): Promise<string> =>
  new Promise((resolve, reject) => {
    // Empty contents count as a failure just like an error, which is kept as the cause.
    request((contents, error) => (contents ? resolve(contents) : reject(new Error('Not loaded', { cause: error }))))
  })

async function readJson<Data>(id: string, address: string): Promise<Data> {
  const json = await readFile((callback) => layout().loadCdnData(id, address, callback))
  // Translation works on the raw text before parsing: with translation 5 set to "Lampe", the text
  // "{5|Lamp}" becomes "Lampe".
  return JSON.parse(selectablePartsData.translateJsonString(json)) as Data
}

async function readFiles(group: GroupKey, files: GroupFiles): Promise<void> {
  selectablePartsData.mergeDeltaPartInformation(files.delta)
  // A stored drawing that starts with "<" is markup already and saves the request for the image;
  // any other value leads to loading it.
  const stored = graphicsData.drawingOf(group)
  // Answers are told apart by these ids only, and several groups may be on their way.
  const [entries, positions, graphic] = await Promise.all([
    readJson<EntriesOfGroup>(`read_entries_${group}`, files.entriesByGroup),
    readJson<LocationsOfGroup>(`read_positions_${group}`, files.positionsByGroup),
    stored?.startsWith('<') ? stored : readFile((callback) => layout().loadImage(group, files.groupGraphic, callback)),
  ])
  // Reached after all three reads have succeeded, so a failed file leaves neither locations nor a
  // drawing of this group behind.
  selectablePartsData.addLocationData({ [group]: entries }, { [group]: positions })
  graphicsData.addGroup(group, graphic)
}

async function loadFromServer(group: GroupKey): Promise<void> {
  const answer = await zavInstance.ajaxCall<GroupAnswer>(
    { componentName: REMOTE_HELPER, action: 'getGroupData', group, minimized: browserData.crappyRam },
    { dataType: 'json', cache: false },
  )
  // There is one place for these drawings, whatever the group. An answer that comes after the user
  // has chosen another group must not overwrite it.
  if (layoutData.currentGroup === group) editorGalleryData.manufacturerGraphics = answer.manufacturerGraphics ?? null
  if (!answer.selectablePartsData) return readFiles(group, answer)
  selectablePartsData.addParts(answer.selectablePartsData, [group])
  selectablePartsData.addLocationData(answer.entriesByGroup, answer.positionsByGroup)
  graphicsData.addGroup(group, answer.groupGraphic)
}

function folderOnDevice(): string {
  const { getGraphicsId, vehicleKey } = use('zod.controller.mobileController')
  return `graphics_${getGraphicsId(vehicleKey)}`
}

async function loadFromDevice(group: GroupKey, folder: string): Promise<void> {
  const { getGroupData } = use('zod.controller.mobileController')
  const { parts, entries, positions, graphics } = await getGroupData(folder, group)
  // A device may return no parts; an empty list is added then.
  selectablePartsData.addParts(parts ?? [], [group])
  selectablePartsData.addLocationData({ [group]: entries }, { [group]: positions })
  graphicsData.addGroup(group, graphics)
}

/** The groups on their way; none is asked for twice. */
const pending = new Map<string, Promise<void>>()

/**
 * Returns the running request when the same place is asked for again. The place joins folder and
 * group, such as "graphics_1-2_en/10", or "/10" on the web, so group 10 of another vehicle gets a
 * request of its own.
 */
export function loadGroup(group: GroupKey): Promise<void> {
  // In the app the user may open another vehicle meanwhile.
  const folder = browserData.mobileMode ? folderOnDevice() : ''
  const place = `${folder}/${group}`
  const running = pending.get(place)
  if (running) return running
  // The pending entry goes on success and on failure, so a later attempt starts a new request.
  const request = (folder ? loadFromDevice(group, folder) : loadFromServer(group))
    .then(() => {
      // An answer without a drawing is turned into a failure, which lets showGroup offer a retry.
      if (!graphicsData.drawingOf(group)) throw new Error('No drawing')
    })
    .finally(() => pending.delete(place))
  // The removal above runs asynchronously, hence after this entry has been set, even if the
  // request settles at once.
  pending.set(place, request)
  return request
}

/** The parts of the older hail drawing come only with the start, and the user may go there later. */
export const keptHailGroup = (): GroupKey => layoutData.currentHailGroup || configurationData.firstHailGroup

/** Makes room on devices with little memory. What has positions is needed for them. */
function dropOtherGroups(): void {
  if (!browserData.crappyRam && !browserData.mobileMode) return
  const [currentGroup, currentHailGroup] = [layoutData.currentGroup, keptHailGroup()]
  graphicsData.purgeData(currentGroup, currentHailGroup)
  // The opposite side of a part with positions is kept as well: with a position on 1234, part 1235
  // stays too.
  const marked = selectablePartsData.withOtherSides(positionsData.getSelectedProcessNumbers())
  selectablePartsData.purgeData(currentGroup, currentHailGroup, marked)
}

/** The manufacturer's drawings of a group come with it; of a group that is in memory they are asked for alone. */
function loadManufacturerGraphics(group: GroupKey): void {
  if (browserData.mobileMode || !editorGalleryData.hasManufacturerGraphics) return
  zavInstance
    .ajaxCall<Lookup<ManufacturerGraphic[]>>(
      { componentName: REMOTE_HELPER, action: 'getManufacturerGraphicsForGroup', constructionGroup: group },
      { dataType: 'json', cache: true },
    )
    .done((answer) => {
      // The user may have chosen another group while the request was running.
      if (layoutData.currentGroup !== group) return
      editorGalleryData.manufacturerGraphics = answer[group] ?? null
      layout().resizePanels()
    })
}

/** Shows a group that was made the current one, and runs the callback then. */
export function showGroup(group: GroupKey, animatePartDvn: Maybe<Dvn>, callback?: () => void): void {
  const { hailGroupIds, getNameForGroup } = vehicleDependentData
  const { firstHailGroup, lastHailGroup } = configurationData
  const isHail = hailGroupIds.includes(group)
  // The hail presenter may not be loaded, which is why the calls on it below are optional.
  const graphics = isHail ? loaded('zod.presenter.hailGraphics') : use('zod.presenter.groupGraphics')
  const show = (): void => {
    if (isHail) graphics?.display(group)
    else mainEventController._selectConstructionGroup(group, animatePartDvn)
    callback?.()
  }
  // Hail groups in this range need no entry in graphicsData and are shown without a request.
  const cameWithStart = isHail && group >= firstHailGroup && group <= lastHailGroup
  if (cameWithStart || graphicsData.groups[group]) {
    if (!isHail) loadManufacturerGraphics(group)
    show()
    return
  }
  graphics?.showWaitScreen(group)
  // Brings the drawing into view, so that the user sees that something happens.
  if (!isHail) layout().showConstructionGroup(group, getNameForGroup(group))
  // The new group is current by now, so the group shown before it is among those that may be
  // dropped.
  dropOtherGroups()
  const panel = graphics?.element
  // The element is compared as well as the group. If the drawing area was replaced meanwhile, for
  // instance for another vehicle with the same group number, the old request must neither draw nor
  // offer a retry.
  const isWanted = (): boolean =>
    panel === graphics?.element && group === (isHail ? layoutData.currentHailGroup : layoutData.currentGroup)
  // The wait screen goes on success and on failure, before the drawing or the retry button
  // appears.
  loadGroup(group)
    .finally(() => layout().hideWaitScreen())
    .then(() => {
      // The callback is skipped for a group that is no longer wanted, and also when the user is on
      // another tab.
      if (!isWanted()) return
      if (layoutData.selectedTab === 'group' || layoutData.selectedTab === 'hail') show()
      // The user has gone to another tab and finds the drawing when coming back.
      else graphics?.display(group, animatePartDvn)
    })
    .catch((error: unknown) => {
      // Errors thrown while showing the group end up here too, not just failed requests.
      console.error(`Group ${group} could not be loaded`, error)
      if (!isWanted() || !graphics?.element) return
      // The retry takes the whole way through the selection again, which makes the group current
      // once more. The null leaves the zone as it is.
      offerRetry(graphics.element, () =>
        mainEventController.constructionGroupSelected(group, animatePartDvn, null, callback),
      )
    })
  // Runs right after the request has started, without waiting for it.
  mainEventController.updateButtons()
}
