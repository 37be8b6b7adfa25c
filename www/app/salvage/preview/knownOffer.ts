import dayjs from 'dayjs'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { offerFrom } from '../offerFormula.ts'
import type { Offer, SalvageRecord } from '../records.ts'

/** The offer as far as the device has it: a server may tell only whether something is missing. */
export function knownOffer(caseData: CaseRecord, salvage: SalvageRecord, photos?: number): Partial<Offer> {
  const { valid_for_hours: hours, valid_until } = salvage
  return {
    ...offerFrom(caseData, salvage),
    valid_until: hours ? dayjs().add(Number(hours), 'hour').toISOString() : valid_until,
    photos,
  }
}
