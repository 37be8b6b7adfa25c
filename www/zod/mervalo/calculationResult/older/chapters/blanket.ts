/** Flat amounts for parts, labour and paint. The server keeps them and adds them up at every change. */
import type { BlanketValues } from '../../../../calcResult/model/records.ts'
import { cleanMarkup } from '../../../../global/cleanMarkup.ts'
import { markup } from '../../../../global/markup.ts'
import { postAction } from '../../../../global/postAction.ts'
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

const askBeforeLeaving = (event: Event): void => event.preventDefault()

function setUnsent(texts: Texts | null): void {
  unsent = texts
  if (texts) addEventListener('beforeunload', askBeforeLeaving)
  else removeEventListener('beforeunload', askBeforeLeaving)
}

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
  const note = cleanMarkup(record.currencyInformation ?? '')
  fillChapter('pnlBlanketCalculation', markup`${table}<br><b class="lblSpan">${note}</b>`)
  offerKeyboards()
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
  setUnsent(null)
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
    if (input) show(Math.abs(Number(readAmount(input.value))), input)
    setUnsent(Object.fromEntries(amounts.map((field) => [field, inputOf(field)!.value])))
    return sendInTurn()
  },

  /** Before a menu step. If the amounts can't be sent, the browser asks whether to leave without them. */
  async submit(goOn: () => void): Promise<void> {
    await sendInTurn()
    goOn()
  },
}
