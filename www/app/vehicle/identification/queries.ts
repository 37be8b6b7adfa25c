/** Identifying the case's vehicle from one code that the user has entered. The code is stored first: the server reads it from the case. */
import { IDENTIFICATION_METHOD } from './constants.ts'
import { choiceOf } from './dialogs/kbaDialogController.ts'
import type { VehicleIdentification } from './identification.ts'
import type { VinQueryResult } from './types.ts'

/**
 * The tuple type from `as const` lets the pair be spread into `messageService.error` as title and
 * text. Both the VIN and the KBA query use it.
 */
const noCredentials = ['case.edit.errors.NoCredentialsTitle', 'case.edit.errors.NoCredentialsText'] as const

/**
 * Stores the upper-cased VIN, has it checked under `changeLock`, and then picks one way to go on
 * by result code and additional code. Ways that ask the user something or walk the search tree are
 * detached, so the returned promise doesn't wait for them, while `isBusy` still counts them.
 */
export async function identifyByVin(identification: VehicleIdentification): Promise<void> {
  const { helper, messageService } = identification.setMethod(IDENTIFICATION_METHOD.VIN).$needs
  await helper.storeVIN(identification.getCaseId(), identification.getVIN().toUpperCase())
  const answer = await identification.changeLock(helper.checkVIN(identification.getCaseId()))
  // Without an answer there is no result code to go by, so only the identification is refreshed.
  if (!answer) return identification.refreshIdentification()
  const { resultCode, additional_code, content } = answer

  // This has to come before the next check: a locked VIN is also a `NoVinResult` and would
  // otherwise end in a plain error message with no chance to ask for the unlock.
  if (resultCode === 'NoVinResult' && additional_code === 'vin.locked')
    return identification.runDetached(handleVINLocked(identification, answer))
  if (resultCode === 'NoVinResult') return messageService.error(content?.title ?? '', content?.message ?? '', answer)
  if (resultCode === 'NoCredentials') return messageService.error(...noCredentials, answer)
  if (additional_code === 'vin.multiple.results')
    return identification.runDetached(identification.stories().MULTI_DOSSIERS('OPEN_DIFFERENCES_MODAL', content))
  if (additional_code === 'vin.ecode.missing.used.additional.information')
    return identification.runDetached(handOverToSearchTree(identification))
  return identification.refreshIdentification()
}

/**
 * Requests the unlock only if the dialog resolves to something truthy; otherwise it ends without a
 * message. A status other than 200 is reported as an error.
 */
async function handleVINLocked(identification: VehicleIdentification, { content }: VinQueryResult): Promise<void> {
  const { modals, messageService } = identification.$needs
  const { title = '', message = '' } = content ?? {}
  if (!(await modals.openVINLockedModal(identification.getCaseId(), title, message))) return
  const answer = await identification.requestVINUnlock()
  if (answer.responseStatus !== 200) return messageService.error('common.Error', answer.message ?? '')
  messageService.success('case.edit.unlockVINRequestSent.Title', 'case.edit.unlockVINRequestSent.Text')
}

/** The VIN has told only a part; the user chooses the rest. */
async function handOverToSearchTree(identification: VehicleIdentification): Promise<void> {
  await identification.$needs.messageService.error(
    'case.identification.modals.NotClearlyIdentified.Title',
    'case.identification.modals.NotClearlyIdentified.Text',
  )
  await identification.refreshIdentification()
  // The method is set again after the refresh, so the tree is filled under VIN whatever the
  // refresh has left. Filling selects stored choices and sole options, and only then can
  // `storeSelected` send them.
  await identification.setMethod(IDENTIFICATION_METHOD.VIN).populateSearchTreeFullData()
  identification.takeOver(await identification.getFieldsCollection().storeSelected(true))
}

const notFound = ['case.KBANotFoundTitle', 'case.KBANotFoundText'] as const
const kbaRefusals = new Map<string, readonly [title: string, text: string]>([
  ['KBANumberMissing', ['case.KBANumberMissingTitle', 'case.KBANumberMissingText']],
  ['NoCredentials', noCredentials],
  ['NotFound', notFound],
])

export async function identifyByKba(identification: VehicleIdentification): Promise<void> {
  const { helper, messageService } = identification.setMethod(IDENTIFICATION_METHOD.KBA).$needs
  await helper.storeKBA(identification.getCaseId(), identification.getKBA().toUpperCase())
  const { resultCode, content } = await helper.queryKBA(identification.getCaseId())
  const refusal = kbaRefusals.get(resultCode)
  // A listed code refuses even if content came with it. A code outside the map passes if it has
  // content, and counts as not found if it has none.
  if (refusal || !content) return messageService.error(...(refusal ?? notFound))

  const { vehicleTypes, manufacturers, models, submodels } = content
  // One type, manufacturer and model but two submodels is not clear, so the user has to compare.
  // An empty list isn't clear either, which guarantees that `models[0]` and `submodels[0]` exist
  // where they are read.
  const isClear = [vehicleTypes, manufacturers, models, submodels].every(({ length }) => length === 1)
  identification.runDetached(
    isClear
      ? identification.handleSingleDossier(choiceOf(content, models[0], submodels[0]))
      : identification.stories().MULTI_DOSSIERS('OPEN_DIFFERENCES_MODAL', content),
  )
}

/**
 * Each step waits for the one before, so a failure rejects to the caller and the market indexes
 * are not asked for. Unlike the VIN and the KBA number, the code is stored without upper-casing.
 */
export async function identifyByECode(identification: VehicleIdentification): Promise<void> {
  const { helper } = identification.setMethod(IDENTIFICATION_METHOD.ECODE).$needs
  await helper.storeECode(identification.getCaseId(), identification.getECode())
  await identification.queryECode()
  await identification.refreshIdentification()
  await identification.stories().SINGLE_DOSSIER('RETRIEVE_MARKET_INDEXES')
}
