/*
 * Keeps the comments on parts in a map by part number and gives an empty text for a part without
 * one.
 */
import { dataHelper } from './dataHelper.ts'
import type { Dvn, Lookup } from './records.ts'

/** The comments on parts that the server has. */
export const processCommentData = dataHelper.addInitializeData({
  comments: {} as Lookup<string>,
  getByDvn: (dvn: Dvn | string): string => processCommentData.comments[dvn] ?? '',
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.processCommentData': typeof processCommentData
  }
}
