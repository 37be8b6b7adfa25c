/** What a calculation has entered about its paint, and another paint method does not know. */
import type { Services } from '../../services.ts'
import type { Option } from '../../shell/types.ts'
import { hasChosenPaintMethod } from '../bodyShopPaintFormula.ts'
import { repair, valueAt, type Field } from './fields.ts'
import { factorFields, isMaterialLumpSum, materialFields, type Painting } from './paintFields.ts'

/** With this one the material costs what it does in the list. */
const usualIndex = 100

function isEntered({ calculation }: Painting, { kind, path, disabled }: Field): boolean {
  if (disabled || calculation.idle_fields?.includes(path)) return false
  const value = valueAt(calculation, path)
  const isUsual = path === repair('lacquerMaterialIndex') && value === usualIndex
  return ['number', 'switch', 'slider'].includes(kind) && Boolean(value) && !isUsual
}

/** The maker's method has one lead time, which is that of sheet metal elsewhere. */
const nameOf = ({ path }: Field): string =>
  path === repair('lacquerLeadTimePercentage') ? repair('lacquerLeadTimeMetal') : path

/** By their labels. A lump sum for material stays one under the other method. */
export function ratesMissingUnder(other: Painting, present: Painting): string[] {
  const isLumpSum = isMaterialLumpSum(present)
  const fieldsOf = (painting: Painting): Field[] => [...materialFields(painting, isLumpSum), ...factorFields(painting)]
  const known = new Set(fieldsOf(other).map(nameOf))
  return fieldsOf(present)
    .filter((field) => !known.has(nameOf(field)) && isEntered(present, field))
    .map(({ label }) => label)
}

interface Losses {
  method: string
  rates: string[]
  /** Painted parts for whose level the method has none of its own. */
  parts: string[]
}

/** Asks only where something would change that the user can't see here. */
export async function mayLose(
  { i18nService, messageService }: Pick<Services, 'i18nService' | 'messageService'>,
  { method, rates, parts }: Losses,
): Promise<boolean> {
  const { translate } = i18nService
  const listed = (key: string, items: string[]): string[] =>
    items.length > 0
      ? [translate(`calculation.rates.otherMethod.${key}`, { method, list: [...new Set(items)].join('; ') })]
      : []
  const losses = [
    ...listed(
      'rates',
      rates.map((label) => translate(label)),
    ),
    ...listed('levels', parts),
  ]
  if (losses.length === 0) return true
  const buttons = { ok: { text: 'calculation.rates.otherMethod.take' }, cancel: { text: 'common.Cancel' } }
  const answer = await messageService.confirm('calculation.rates.otherMethod.Title', losses.join('\n'), { buttons })
  return answer === 'USER_OK'
}

/** The rates of a body shop can bring another paint method along. */
export async function mayTakeMethodOf(
  shop: Record<string, unknown>,
  caseId: string,
  services: Pick<Services, 'i18nService' | 'messageService' | 'settingsService'>,
): Promise<boolean> {
  if (!hasChosenPaintMethod(shop)) return true
  // Without an answer nobody knows, and the rates are wanted all the same.
  const { content } = await services.settingsService.getPaintMethods(caseId).catch(() => ({ content: [] }))
  const methods = Array.isArray(content) ? (content as (Option & { parts_at_other_level?: string[] })[]) : []
  const method = methods.find(({ code }) => code === shop.paint_method)
  return !method || mayLose(services, { method: method.value, rates: [], parts: method.parts_at_other_level ?? [] })
}
