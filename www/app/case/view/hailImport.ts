import type { MediaServices } from '../../media/services.ts'
import type { Services } from '../../services.ts'
import { isSuccess } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'

export interface HailImportNeeds {
  importService: Pick<MediaServices['importService'], 'IMPORT_SERVICES' | 'importToCaseForService'>
  messageService: Pick<Services['messageService'], 'confirm' | 'error'>
  navigation: Pick<Services['navigation'], 'reload'>
  state: Pick<Services['state'], 'loading'>
}

/** Reasons for which there is a text. */
const toldAsTheyAre = ['hast.import.vehicle-already-locked', 'hast.import.no-positions']

/** Hands a file of hail positions to the server, and shows what it made of the case. */
export async function importHailPositions(
  needs: HailImportNeeds,
  caseId: string,
  file: File,
  force?: boolean,
): Promise<void> {
  const { importService, messageService, navigation, state } = needs
  const refuse = (text = 'common.AnErrorHasOccured', error?: unknown) =>
    messageService.error('common.Error', text, error)
  try {
    const { HAST } = importService.IMPORT_SERVICES
    const answer = await waitFor(state, () => importService.importToCaseForService(caseId, HAST, file, force))
    if (isSuccess(answer)) {
      await messageService.confirm('common.Success', 'hast.import.success', { onlyOk: true })
      return await navigation.reload()
    }
    const { additional_code } = answer
    if (additional_code && toldAsTheyAre.includes(additional_code)) return await refuse(additional_code)
    if (additional_code !== 'hast.import.file-already-exists') return await refuse()
    // The page may not know it yet: the answer to the first import can have been lost.
    if ((await messageService.confirm('common.Warning', additional_code)) !== 'USER_OK')
      return await navigation.reload()
  } catch (error) {
    return refuse(undefined, error)
  }
  await importHailPositions(needs, caseId, file, true)
}
