import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { mobileCommentData } from '../../model/mobileCommentData.ts'
import type { Maybe, ModificationsRecord } from '../../model/records.ts'
import { onPresentScale } from '../paintMethod.ts'
import { controller } from './controller.ts'
import { acceptWork, draftsFollow, keepDrafts } from './draft.ts'
import { calculation, coordinator, positions } from './neighbours.ts'
import { saveDataForOffline } from './storedFiles.ts'
import type { Modifications } from './types.ts'

export const hasPositionsData = (record: Maybe<ModificationsRecord>): boolean =>
  Object.values(record ?? {}).some((list: readonly unknown[]) => list.length > 0)

/** An empty text counts: the user has removed a comment. */
export const isPresent = (value: unknown): boolean =>
  typeof value === 'object' && value !== null ? Object.keys(value).length > 0 : value !== null && value !== undefined

export const hasMoreThanPositions = (work: Modifications): boolean =>
  [work.orderComment, work.processComments, work.lacquerExtWorkNumber, work.contractInfo].some(isPresent)

/** Whether there is something that the server lacks. */
export const hasModifications = (work: Modifications): boolean =>
  hasPositionsData(work.positionsData) || hasMoreThanPositions(work)

function changedWorkNumber(): Modifications {
  const { lacquerExtWorkNumber, lacquerExtWorkNumberSaved } = configurationData
  return lacquerExtWorkNumber === lacquerExtWorkNumberSaved ? {} : { lacquerExtWorkNumber }
}

/** The positions, and how the server is to take them. */
export const retrievePositions = (): Modifications => ({
  positionsData: calculation().getSaveDataForOffline(),
  lacquerMethod: activityRelatedData.getLacquerMethod(),
  ...(configurationData.lacquerAutomatics && { lacquerAutomatics: true }),
})

export const retrieveModifications = (): Modifications => ({
  ...retrievePositions(),
  orderComment: mobileCommentData.isOrderCommentModified() ? (mobileCommentData.getOrderComment() ?? '') : null,
  processComments: mobileCommentData.isProcessCommentsModified() ? mobileCommentData.getProcessComments() : null,
  ...changedWorkNumber(),
})

export async function saveModificationsForOffline(folder: string): Promise<void> {
  // Stored work is not put back on a contract that can only be viewed, and must not be lost by that.
  if (configurationData.readOnly) return
  const work = controller.retrieveModifications()
  const text = JSON.stringify(work)
  await saveDataForOffline(folder, 'modifications', work)
  draftsFollow(text)
  acceptWork()
}

/** Saves the work together with information about the contract. */
export async function saveModifications(folder: string, contractInfo: unknown = null): Promise<void> {
  // The equipment dialog may stay open for long, and the positions go on changing.
  const record = JSON.parse(JSON.stringify({ ...controller.retrieveModifications(), contractInfo })) as Modifications
  if (hasPositionsData(record.positionsData)) {
    coordinator().showWaitScreen()
    await new Promise<void>((resolve) => calculation().handleModificationsOffline(() => resolve()))
  }
  await saveDataForOffline(folder, 'modifications', record).finally(coordinator().hideWaitScreen)
}

/** Puts the stored work back on a contract that has just been read. */
export function applyModifications(content: Modifications): void {
  if (configurationData.readOnly) return
  const { positionsData, lacquerMethod, orderComment, processComments, lacquerExtWorkNumber } = content
  if (isPresent(positionsData))
    positions().restoreSavedData(lacquerMethod ? onPresentScale(positionsData!, lacquerMethod) : positionsData!)
  if (isPresent(orderComment)) mobileCommentData.saveOrderComment(orderComment!, true)
  for (const comment of Object.values(processComments ?? {})) {
    const { dvn, dvnText, textNumber, commentText } = comment!
    mobileCommentData.addProcessComment(dvn, dvnText, textNumber, commentText)
  }
  if (isPresent(lacquerExtWorkNumber)) configurationData.lacquerExtWorkNumber = lacquerExtWorkNumber!
  if ([positionsData, orderComment, processComments, lacquerExtWorkNumber].some(isPresent))
    calculation().unsavedModifications = true
  keepDrafts(JSON.stringify(content))
}
