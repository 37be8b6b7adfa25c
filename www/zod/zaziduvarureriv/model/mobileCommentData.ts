import { dataHelper } from './dataHelper.ts'
import { processCommentData } from './processCommentData.ts'
import type { Dvn, Lookup, Maybe } from './records.ts'

/** A comment on a part. The names are the server's: `dvnText` is what the user typed, `commentText` describes the part. */
export interface Comment {
  dvn: Dvn | string
  dvnText: string
  textNumber: Maybe<number>
  commentText: Maybe<string>
}

/** What the user wrote on the phone, until it is saved with the other changes of the contract. */
export const mobileCommentData = dataHelper.addReset({
  orderComment: { comment: null as string | null, modified: false },
  processComments: {} as Lookup<Comment>,

  saveOrderComment(comment: string | null, modified: boolean): void {
    mobileCommentData.orderComment = { comment, modified }
  },
  getOrderComment: (): string | null => mobileCommentData.orderComment.comment,
  isOrderCommentModified: (): boolean => mobileCommentData.orderComment.modified,

  addProcessComment(dvn: Dvn | string, comment: string, textNumber: Maybe<number>, description: Maybe<string>): void {
    mobileCommentData.processComments[dvn] = { dvn, dvnText: comment, textNumber, commentText: description }
    // Dialogs read comments there.
    processCommentData.comments[dvn] = comment
  },
  getProcessComments: (): Lookup<Comment> => mobileCommentData.processComments,
  isProcessCommentsModified: (): boolean => Object.keys(mobileCommentData.processComments).length > 0,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.mobileCommentData': typeof mobileCommentData
  }
}
