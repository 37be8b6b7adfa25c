import type { AddressBookEntry } from '../../case/addressBookService.ts'
import type { ParticipantData } from '../../entities/participant.ts'
import type { Services } from '../../services.ts'
import { canFormatAddress, fullName } from '../addressText.ts'

/** An entry of the address book takes the place of the party's name and address. Asks when there is either. */
export async function mayReplace(
  { i18nService, messageService }: Pick<Services, 'i18nService' | 'messageService'>,
  party: ParticipantData,
  entry: AddressBookEntry,
): Promise<boolean> {
  if (!fullName(party) && !canFormatAddress(party.address)) return true
  const text = i18nService.translate('case.participants.confirm.replace.Text', { name: fullName(entry) })
  const buttons = { ok: { text: 'case.participants.confirm.replace.ok' } }
  return (await messageService.confirm('case.participants.confirm.replace.Title', text, { buttons })) === 'USER_OK'
}
