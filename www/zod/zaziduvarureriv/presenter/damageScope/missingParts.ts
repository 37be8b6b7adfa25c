/** Parts come with the drawing of their group. Of those that were marked on an earlier day nothing is known yet. */
import { use } from '../../../modules.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import { browserData } from '../../model/browserData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GroupKey, Maybe, RepairPosition, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { hasDvn } from './rows.ts'

/**
 * A position without a number, or with number 0, has nothing to look up, so it is not asked for
 * and does not count as unknown.
 */
const isUnknown = (position: RepairPosition): boolean =>
  hasDvn(position) && !selectablePartsData.partsByDvn[position.processNumber!]

async function readFromDevice(positions: RepairPosition[]): Promise<SelectablePart[]> {
  const { getGroupData, getGraphicsId, vehicleKey } = use('zod.controller.mobileController')
  // Positions of one group share a single read. Empty keys are dropped, since no group can be read
  // by them.
  const groups = new Set(positions.map(({ constructionGroupKey }) => constructionGroupKey).filter(Boolean))
  const folder = `graphics_${getGraphicsId(vehicleKey)}`
  const stored = await Promise.all([...groups].map((group) => getGroupData(folder, group as GroupKey)))
  // Both sides are turned into numbers, so '1234' matches 1234. A part has one number for the left
  // and one for the right, and either is enough.
  const dvns = new Set(positions.map(({ processNumber }) => Number(processNumber)))
  return stored
    .flatMap(({ parts }) => parts ?? [])
    .filter(({ dvnLeft, dvnRight }) => dvns.has(Number(dvnLeft)) || dvns.has(Number(dvnRight)))
}

export async function requestPartsOf(dvns: Dvn[]): Promise<SelectablePart[]> {
  const answer = await zavInstance.ajaxCall<{ parts?: Maybe<SelectablePart[]> }>(
    { componentName: REMOTE_HELPER, action: 'getFullPartDataForDvns', dvns },
    { dataType: 'json', cache: false },
  )
  // The answer may come without parts or with null; callers get a list in either case, if only an
  // empty one.
  return answer.parts ?? []
}

/** Without them the list still shows what is stored with the positions. */
export async function loadMissingParts(): Promise<void> {
  // Parts that are already known are left out, so when nothing is missing neither the device nor
  // the server is asked.
  const positions = positionsData.currentPositions.filter(isUnknown)
  if (positions.length === 0) return
  const dvns = positions.map(({ processNumber }) => processNumber!)
  try {
    // The await has to stay inside the try: a failed read or request then ends in the warning
    // below, and the returned promise still resolves.
    selectablePartsData.addParts(await (browserData.mobileMode ? readFromDevice(positions) : requestPartsOf(dvns)))
  } catch (error) {
    console.warn('Some parts are shown without the data of the catalogue', error)
  }
}
