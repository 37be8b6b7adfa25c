/*
 * Issues a user a token for the asked contract, together with the client, user and language of the
 * call.
 */
import { askedContract, onlyFor } from '../call.ts'
import { issueOutsideToken } from '../outsideLogin.ts'

export const outsidePage = onlyFor('user', {
  getToken: (call) =>
    issueOutsideToken(call.store, {
      clientId: call.conversation.clientId,
      contractId: askedContract(call).id,
      userId: call.user!.id,
      language: call.language,
    }),
})
