/*
 * Checks when replacing a party needs a question and that a refusal is respected. The rows cover
 * an empty party, a name alone and an address alone.
 */
import { expect, test, vi } from 'vitest'
import type { ParticipantData } from '../../entities/participant.ts'
import type { Services } from '../../services.ts'
import { mayReplace } from './mayReplace.ts'

test.each([
  ['an empty party', {}, {}, 0],
  ['a name', { name1: 'Weidmann' }, {}, 1],
  ['an address', {}, { street: 'Lindenallee', city: 'Hamburg' }, 1],
])(
  'an entry of the address book takes the place of %s, and asks unless nothing is lost',
  async (_, party, address, questions) => {
    // The answer is a refusal each time, so true can only come from the path that asks nothing: 0
    // questions give true, 1 gives false.
    const confirm = vi.fn(async () => 'USER_CANCEL' as const)
    const services = {
      i18nService: { translate: (key: string) => key },
      messageService: { confirm },
    } as unknown as Services
    const participant = { ...party, address } as ParticipantData
    const isAllowed = await mayReplace(services, participant, { id: '1', name1: 'Osei' })
    expect([confirm.mock.calls.length, isAllowed]).toEqual([questions, questions === 0])
  },
)
