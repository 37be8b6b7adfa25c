/** The chapters of a result, which are either tabs or the sections of one page. */
import { contractBlocks } from '../../model/calculationResultLayoutData/protocol.ts'
import type { ResultData } from '../../model/records.ts'
import { renderBlanketCalculation } from './blanket.ts'
import { renderDepreciationResult } from './depreciation.ts'
import { appendCalculation } from './messages.ts'
import { renderResult } from './walk.ts'

export interface Chapter {
  /**
   * A message key, not the shown text.
   */
  title: string
  /** Always, without it. */
  isPresent?(data: ResultData): boolean
  /**
   * The prefix goes before the ids of a chapter's own fields; the chapters made by ofProtocol have
   * no use for it.
   */
  draw(element: HTMLElement, prefix: string, data: ResultData): void
}

/**
 * The fixed 'protocol' makes these chapters read the protocol's tree, whichever result type the
 * user chose.
 */
const ofProtocol = (title: string, ...blocks: string[]): Chapter => ({
  title,
  draw: (element, _prefix, data) => renderResult(element, data, blocks, 'protocol'),
})

const depreciation: Chapter = {
  title: 'vehicleRepair.lbl.depreciation.settings',
  // Null and missing data both leave the chapter out.
  isPresent: (data) => Boolean(data.depreciationData),
  draw: renderDepreciationResult,
}

/**
 * With satisfies the literal keys survive, so ChapterKey rejects a misspelt name in the lists
 * below.
 */
const chapters = {
  calculation: { title: 'vehicleRepair.lbl.calculationResultPage', draw: appendCalculation },
  blanket: {
    title: 'vehicleRepair.lbl.blanketCalculation',
    isPresent: (data) => Boolean(data.blanketCalculation),
    draw: renderBlanketCalculation,
  },
  depreciation,
  /** Its key on the single page. */
  deprecation: depreciation,
  protocol: ofProtocol('vehicleRepair.lbl.protocol', 'Protocol'),
  vehicle: ofProtocol('vehicleRepair.lbl.vehiclelabel', 'Vehicle'),
  contract: ofProtocol('vehicleRepair.lbl.contract', ...contractBlocks),
  legend: ofProtocol('vehicleRepair.lbl.legend', 'Legende'),
} satisfies Record<string, Chapter>

type ChapterKey = keyof typeof chapters

/**
 * The keys are fixed once, the data is checked at each call. A chapter without isPresent yields
 * undefined and so counts as present, while false stays false. The key is added here because one
 * chapter object stands under two keys.
 */
const presentOf =
  (...keys: ChapterKey[]) =>
  (data: ResultData): (Chapter & { key: ChapterKey })[] =>
    keys.map((key) => ({ ...(chapters[key] as Chapter), key })).filter(({ isPresent }) => isPresent?.(data) ?? true)

/**
 * With neither blanket nor depreciation data this gives calculation, protocol, vehicle, contract
 * and legend, in that order.
 */
export const tabsOf = presentOf('calculation', 'blanket', 'depreciation', 'protocol', 'vehicle', 'contract', 'legend')
/**
 * The single page has an order of its own and opens with the contract.
 */
export const sectionsOf = presentOf(
  'contract',
  'vehicle',
  'calculation',
  'protocol',
  'legend',
  'blanket',
  'deprecation',
)
