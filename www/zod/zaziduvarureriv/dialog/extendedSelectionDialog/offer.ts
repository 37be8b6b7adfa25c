/** Which repair codes and groups a part offers. */
import { use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { activityRelatedData, type LacquerMethod } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { isPlastic } from '../../model/commonFieldData/lacquerScales.ts'
import { hasLevels } from '../../model/commonFieldData/paintScalesFormula.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, GraphicEntry, Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { findPanel } from '../detailPanels.ts'
import { copiesOf, partOf } from './parts.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

function isGroupOffered(group: CodeOrGroup, dvn: Dvn, codes: readonly CodeOrGroup[]): boolean {
  if (group === 'hail') {
    const hasMethods = (findPanel('hailPosDetails')?.getHailMethods() ?? null) !== null
    return (
      hasMethods && codes.includes('I') && ['L', 'M'].some((code) => codes.includes(code)) && !dialog.isPlastic(dvn)
    )
  }
  if (group !== 'goodwill' || browserData.mobileMode || !findPanel('opelGoodwillPosDetails')) return false
  const isInUse = activityRelatedData.getLacquerMethod() === 'manufacturer' || Boolean(copiesOf(dvn).goodwill)
  return isInUse && Boolean(configurationData.goodwillDVNs?.includes(`,${dvn},`))
}

/** With the new extensions, risk work is entered as a repair. */
function withRepairForRisk(codes: readonly CodeOrGroup[]): CodeOrGroup[] {
  const isRiskOnly = codes.includes('R') && !['E', 'I', '/'].some((code) => codes.includes(code))
  return configurationData.newRiskExtension && isRiskOnly ? [...codes, '/'] : [...codes]
}

/** In display order; "-" stands for a gap between tabs. */
export function offeredTabs(dvn: Dvn, codes: readonly CodeOrGroup[]): CodeOrGroup[] {
  const open = new Set(withRepairForRisk(codes))
  // The others know neither a second way of painting nor the spot repair.
  const isByLevel = hasLevels(activityRelatedData.getLacquerMethod())
  const tabs: CodeOrGroup[] = []
  for (const entry of use('zod.util.inputHelper').rcOrder) {
    if (entry === '-') {
      if (tabs.length > 0 && tabs.at(-1) !== '-') tabs.push(entry)
    } else if (entry.length > 1) {
      if (isGroupOffered(entry, dvn, codes)) tabs.push(entry)
    } else if (open.delete(entry) && (isByLevel || !['M', 'C'].includes(entry))) tabs.push(entry)
  }
  if (tabs.at(-1) === '-') tabs.pop()
  return tabs
}

/** For the code list: the same choice as the tabs, in the order of the part's own list. */
export function offeredCodes(dvn: Dvn, codes: readonly CodeOrGroup[]): CodeOrGroup[] {
  const tabs = offeredTabs(dvn, codes)
  return [...new Set(withRepairForRisk(codes))].filter((code) => tabs.includes(code))
}

function lacksData(entry: Maybe<GraphicEntry>, methods: readonly LacquerMethod[], letter: string): boolean {
  if (!entry || !methods.includes(activityRelatedData.getLacquerMethod())) return false
  const known = entry.lacquerMethods || (entry.dvn && selectablePartsData.partsByDvn[entry.dvn]?.lacquerMethods)
  return Boolean(known) && !String(known).includes(letter)
}

export const offer = {
  isPlastic: (dvn) => isPlastic(partOf(dvn)?.lacquerPartType),
  isInvalidEuro: (entry) => lacksData(entry, ['euro', 'azt'], 'e'),
  isInvalidManuf: (entry) => lacksData(entry, ['manufacturer'], 'h'),
  isInvalidLacquerMethod: (entry) => dialog.isInvalidEuro(entry) || dialog.isInvalidManuf(entry),
} satisfies Partial<ExtendedSelectionDialog>

/** What can't be painted by the calculation's method can't be selected, and neither can anything that may only be viewed. */
export const isLocked = (): boolean =>
  configurationData.readOnly || dialog.isInvalidLacquerMethod(dialog.entries[dialog.entryIdx])
