/** What the panel asks the server about its part. The answers stay on the part, for later panels too. */
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import type { RequestData } from '../../../../global/requests.ts'
import { use } from '../../../../modules.ts'
import { controller, REMOTE_HELPER } from '../../../controller/calculationController/controller.ts'
import { releaseLock } from '../../../controller/calculationController/pendingSave.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { workIdOf } from '../../../model/commonFieldData/workNumbers.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'
import type { Members, PositionDetailPanel } from './types.ts'

export interface ReplacementCosts {
  parts: number
  work: number
}

export interface WorkInformation {
  workState: 'ok' | 'invalid' | 'redirect' | 'noTime'
  /** In the vehicle's units. */
  workTime?: Maybe<number>
  workNumber?: Maybe<string>
  withUnderbodyProtection?: boolean
  withCavityProtection?: boolean
}

/**
 * Stands in both cost fields of the part while a comparison runs, so that old figures can't be
 * taken for its answer.
 */
const pending = -1
/** Milliseconds until a comparison looks again whether the server is free. */
const lockPause = 500

/**
 * The fields are spread last, so one called action or componentName would replace the value set
 * before it.
 */
const ask = <Reply>(action: string, fields: RequestData): Promise<Reply> =>
  postAction<Reply>({ componentName: REMOTE_HELPER, action, ...fields }, { global: false })

/** The panel that has taken its place has fields with the same ids. */
const isShown = ({ firstBlock }: PositionDetailPanel): boolean => Boolean(firstBlock?.isConnected)

/**
 * Does nothing once the panel has left the page: by id, the update would reach the fields of its
 * successor.
 */
function refresh(panel: PositionDetailPanel, ...fields: string[]): void {
  if (!isShown(panel)) return
  const { inputPrefix, position, part } = panel
  for (const field of fields) use('zod.util.inputHelper').updateMessageField(field, inputPrefix, position, { part })
}

/**
 * If the request fails, both costs stay at -1 and the rejection goes on to the caller, which
 * reports it.
 */
async function compareCosts(panel: PositionDetailPanel, part: SelectablePart): Promise<void> {
  // Earlier figures may rest on other cost rates.
  Object.assign(part, { replaceParts: pending, replaceWork: pending })
  refresh(panel, 'workTimeWarning')
  const replacement = {
    type: inputTypes.GRAPHICAL,
    processNumber: Number(panel.position.processNumber),
    repairCode: 'E',
  }
  // Makes other comparisons wait. Nothing is awaited between the check in requestCostComparision
  // and this line, so two calls can't both find the server free.
  controller.activeBackendCall = true
  const { parts, work } = await ask<ReplacementCosts>('costComparePrePress', {
    prepressWorkPos: JSON.stringify(replacement),
  }).finally(releaseLock)
  Object.assign(part, { replaceParts: parts, replaceWork: work })
  refresh(panel, 'workTimeWarning')
}

/**
 * Files an answer under the work id in maps that are created on first use. A flag is stored only
 * when it is true, so a missing entry means no.
 */
function keep(part: SelectablePart, workId: string, information: WorkInformation): void {
  ;(part.workStates ??= {})[workId] = information.workState
  ;(part.workTimes ??= {})[workId] = information.workTime ?? undefined
  ;(part.workNumbers ??= {})[workId] = information.workNumber ?? undefined
  for (const flag of ['withUnderbodyProtection', 'withCavityProtection'] as const) {
    const flags = (part[flag] ??= {})
    if (information[flag]) flags[workId] = true
  }
}

/**
 * Any stored state counts as known, "invalid" included. A failed request stores nothing, so the
 * next call asks again.
 */
const isWorkKnown = (position: RepairPosition, part: SelectablePart): boolean =>
  Boolean(part.workStates?.[workIdOf(position, part)])

/** Has the part know what the catalogue says about the work of the position. */
export async function learnWork(position: RepairPosition, part: SelectablePart): Promise<void> {
  if (isWorkKnown(position, part)) return
  const { processNumber: dvn, repairCode: rc } = position
  // The id is worked out before the await, so the answer is filed under the work that was asked
  // about, even if the position changes meanwhile.
  keep(part, workIdOf(position, part), await ask<WorkInformation>('getWorkInformation', { dvn, rc }))
}

export const lookUps: Members<'requestCostComparision' | 'requestWorkInformation'> = {
  requestCostComparision() {
    if (!this.part) return
    // If the server becomes free after 1200 ms, the looks at 500 and 1000 ms fail and the one at
    // 1500 ms starts the comparison. A panel that is gone stops looking.
    if (controller.activeBackendCall) setTimeout(() => isShown(this) && this.requestCostComparision(), lockPause)
    else compareCosts(this, this.part).catch(reportFailure)
  },

  requestWorkInformation() {
    const { part, position } = this
    if (!part || isWorkKnown(position, part)) return
    learnWork(position, part)
      .then(() => {
        // refresh checks for itself whether the panel is still shown; the button's update is
        // guarded separately.
        refresh(this, 'defaultWorkNumber', 'defaultWorkTime', 'noDefaultWorkTime')
        if (isShown(this)) this.updateCavityUndercoatButton()
      })
      .catch(reportFailure)
  },
}
