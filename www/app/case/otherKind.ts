import type { Services } from '../services.ts'
import type { CaseRecord } from './caseRecord.ts'

export interface KindNeeds {
  i18nService: Pick<Services['i18nService'], 'translate'>
  messageService: Pick<Services['messageService'], 'success'>
  settingsService: Pick<Services['settingsService'], 'CONST' | 'view'>
}

/**
 * Each calculation has a kind of claim, which is that of the case while it is selected. `changes`: what the server says of the case after the
 * choice. Who has corrected the kind for another calculation reads that this one has its own.
 */
export async function takeKind(needs: KindNeeds, record: CaseRecord, changes?: Partial<CaseRecord>): Promise<void> {
  const { claim_type_id: former } = record.admin_data
  Object.assign(record.admin_data, changes?.admin_data)
  const { claim_type, claim_type_id: code } = record.admin_data
  if (code === former) return
  const { settingsService, messageService } = needs
  // The calculation is chosen, also where the line breaks before its kind has a name in the user's language.
  const names = await settingsService.view(settingsService.CONST.CLAIM_TYPES).catch(console.warn)
  const kind = names?.settingsDataList.find((entry) => entry.code === code)?.value ?? claim_type
  messageService.success('case.claimType', needs.i18nService.translate('case.countsAs', { kind }))
}
