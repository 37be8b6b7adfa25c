/** Flat amounts for parts, labour and paint. The server keeps them and adds them up at every change. */
import type { BlanketValues } from '../../../../calcResult/model/records.ts'
import { cleanOnDemand } from '../../../../global/cleanOnDemand.ts'
import { markup } from '../../../../global/markup.ts'
import { postAction } from '../../../../global/postAction.ts'
import { fieldProblem } from '../../../../global/validation/rules.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { noticeRemover } from '../../../../global/statusPanel.ts'
import { originOf } from '../../../../global/webAddress.ts'
import {
  fieldRow,
  fillChapter,
  halfTable,
  toBlanketCalculationValueInput,
  toBlanketCalculationValueInputDisabled,
} from '../cells.ts'
import { resultData } from '../page.ts'
import { offerKeyboards, readAmount } from '../typing.ts'

const amounts = ['sparePartsCosts', 'labourCosts', 'lacquerCosts'] as const
const totals = ['totalNet', 'totalGross'] as const

type Field = keyof BlanketValues
type Texts = Partial<Record<Field, string>>

const idOf = (field: Field): string => `blanketCalculation${field[0]!.toUpperCase()}${field.slice(1)}`
const inputOf = (field: Field) => document.querySelector<HTMLInputElement>(`#${idOf(field)}`)

/** Also writes it into the input. */
const show = (amount: number | null | undefined, input?: Element | null): string =>
  zavInstance.formatNumber(amount ?? Number.NaN, input, { withGrouping: true })

/** What the server does not have yet. It outlives a redraw. */
let unsent: Texts | null = null
let lastRequest = Promise.resolve()

/** The cursor is still in the field, so it has not reported its change. */
const isBeingTyped = (): boolean => amounts.map(inputOf).some((input) => input?.value !== input?.defaultValue)

/** Says why a text is no amount. It stays in its field, and the server keeps the amount from before. */
function refuses(input: HTMLInputElement): boolean {
  const problem = fieldProblem(input)
  input.classList.toggle('error', problem !== null)
  if (problem) zavInstance.showValidationErrors(null, [problem])
  else zavInstance.hideValidationPanel()
  return problem !== null
}

function askBeforeLeaving(event: Event): void {
  if (unsent || isBeingTyped()) event.preventDefault()
}

/** Page data that are asked for before this settles may hold older amounts. Nothing when the server has the newest. */
export const blanketOnItsWay = (): Promise<void> | null => unsent && lastRequest

export function renderBlanketCalculation(): void {
  const record = resultData().blanketCalculation!
  const rowOf = (field: Field, toCell: typeof toBlanketCalculationValueInput) =>
    fieldRow(
      `vehicleRepair.lbl.blanketCalculation.${field}`,
      idOf(field),
      toCell(idOf(field), unsent?.[field] ?? show(record[field])),
    )
  const table = halfTable('blanketCalculationTable', [
    ...amounts.map((field) => rowOf(field, toBlanketCalculationValueInput)),
    ...totals.map((field) => rowOf(field, toBlanketCalculationValueInputDisabled)),
  ])
  const note = cleanOnDemand(record.currencyInformation ?? '')
  fillChapter('pnlBlanketCalculation', markup`${table}<br><b class="lblSpan">${note}</b>`)
  offerKeyboards()
  // The same listener counts once.
  addEventListener('beforeunload', askBeforeLeaving)
}

function tellHost(answer: BlanketValues): void {
  const host = zavInstance.lastCallData?.clientLocation
  parent.postMessage({ type: 'updBlanketCalculationEvent', message: answer }, host ? originOf(host) : '*')
}

async function sendUnsent(): Promise<void> {
  const texts = unsent
  if (!texts) return
  const removeOldFailure = noticeRemover()
  const fields = { spareParts: texts.sparePartsCosts, labour: texts.labourCosts, paintwork: texts.lacquerCosts }
  // The busy overlay would swallow the very tap that has taken the cursor out of the field.
  const answer = await postAction<BlanketValues | null>(
    { componentName: 'vehicleRepair.calculationResultPage', action: 'executeBlanketCalculation', ...fields },
    { global: false },
  )
  if (unsent !== texts) return
  unsent = null
  removeOldFailure()
  if (!answer || typeof answer !== 'object') return
  for (const field of totals) show(answer[field], inputOf(field))
  tellHost(answer)
}

/** Requests take turns, so that the server ends with the newest amounts. */
const sendInTurn = (): Promise<void> => (lastRequest = lastRequest.then(sendUnsent).catch(reportFailure))

export const blanket = {
  /** Settles when the totals are shown, or the user knows why not. */
  updateBlanketCalculationValues(input?: HTMLInputElement): Promise<void> {
    if (input && refuses(input)) return Promise.resolve()
    if (input) input.defaultValue = show(Math.abs(Number(readAmount(input.value))), input)
    unsent = Object.fromEntries(amounts.map((field) => [field, inputOf(field)!.defaultValue]))
    return sendInTurn()
  },

  /** Before a menu step. If the amounts can't be sent, the browser asks whether to leave without them. */
  async submit(goOn: () => void): Promise<void> {
    await sendInTurn()
    goOn()
  },
}
