import { shallowRef, type Ref } from 'vue'
import { withTextBlocks } from '../../case/textBlocks/services.ts'
import type { Services } from '../../services.ts'

export interface DamageTextBlock {
  id?: string
  title: string
  /** The heading under which it is listed. */
  optgroup?: string
  content?: string
}

/** An empty entry, the case's own blocks, then the company's. None for a case that lies on the device. */
export async function loadDamageTextBlocks(services: Services, caseId: string): Promise<DamageTextBlock[]> {
  const { caseAnywhere, i18nService, textBlocksService } = withTextBlocks(services)
  if (caseAnywhere.toOffline(caseId)) return []
  const [master, own] = await Promise.all([
    textBlocksService.getTextBlocksDamage('D,V,N,F'),
    textBlocksService.getCaseTextBlocksDamage(caseId),
  ])
  const under = (heading: string, blocks: DamageTextBlock[] = []): DamageTextBlock[] =>
    blocks.map((block) => ({ ...block, optgroup: i18nService.translate(heading) }))
  return [
    { title: '' },
    ...under('shared.module.damageDescription.optgroup.CASE', own.data),
    ...(master.data ?? []).flatMap(({ entries }) => under('shared.module.damageDescription.optgroup.MASTER', entries)),
  ]
}

/** The blocks for the `QvDamageDescriptionSelector`s of a page. The list stays empty when they can't be read; typing works without. */
export function useDamageTextBlocks(services: Services, caseId: string): Readonly<Ref<DamageTextBlock[]>> {
  const textBlocks = shallowRef<DamageTextBlock[]>([])
  loadDamageTextBlocks(services, caseId).then((blocks) => (textBlocks.value = blocks), console.warn)
  return textBlocks
}
