/*
 * Finds the part for a DVN among the parts already loaded, or else loads its group from the server
 * into the shared models, and reports through success or fail. A failed request rejects the
 * promise and calls neither.
 */
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import type { InlineGroup } from '../../controller/mainEventController/groupLoading.ts'
import { browserData } from '../../model/browserData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import type { GroupKey, Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import type { PositionAddDialog } from './types.ts'

type GroupOfDvn = Partial<InlineGroup> & { group?: Maybe<GroupKey> }

function addGroup({ group, selectablePartsData: parts, ...drawing }: GroupOfDvn): void {
  if (!parts?.length) return
  // Without a group the parts are filed under 0, and their locations and drawing are left out.
  const key = group ?? 0
  selectablePartsData.addParts(parts, [key])
  if (key <= 0) return
  selectablePartsData.addLocationData(drawing.entriesByGroup, drawing.positionsByGroup)
  if (drawing.groupGraphic) graphicsData.addGroup(key, drawing.groupGraphic)
}

export const loadDvnInfo: PositionAddDialog['loadDvnInfo'] = async (dvn, dvnField, success, fail) => {
  if (!browserData.mobileMode && !selectablePartsData.partsByDvn[dvn]) {
    const answer = await zavInstance.ajaxCall<Maybe<GroupOfDvn>>(
      { componentName: REMOTE_HELPER, action: 'getGroupDataForDvn', dvn },
      { dataType: 'json', global: false, cache: false },
    )
    // The user has typed another number meanwhile: the answer is dropped unsaved, and neither
    // callback runs.
    if (dvnField && Number(dvnField.value) !== dvn) return
    addGroup(answer ?? {})
  }
  const part = selectablePartsData.partsByDvn[dvn]
  if (part) success(dvn, part)
  else fail(dvn)
}
