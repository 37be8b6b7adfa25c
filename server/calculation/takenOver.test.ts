/**
 * Somebody types into a calculation what it shows elsewhere, and then changes his mind about what that was worked out from. Either he comes to the
 * amounts of who had it right from the beginning, or the figure is named. What somebody has agreed on, and so stays without a word, is listed.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { lacquerFactorName, withRates, type Factor } from '../costRates/rates.ts'
import { changeContract, createContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { doubtsAboutParts } from '../results/repairDoubts.ts'
import { tyreDvns, tyreSizes } from '../sampleCar/tyres.ts'
import { heatedWindscreen, windscreenDvn } from '../sampleCar/windscreens.ts'
import { Store } from '../store.ts'
import type { CostLine } from './costs.ts'
import { door } from './testing/testContract.ts'

const [wing, rim, tyre, bonnet] = [4010, 12010, tyreDvns.LO_0, 3010]
const newPart = (processNumber: number, isPainted = true): RepairPosition[] =>
  (isPainted ? ['E', 'L'] : ['E']).map((code) => door(code, { processNumber }))
const damage = [
  ...[...newPart(wing), door('I', { manualWorkTime: 1, time: 2 }), door('L', { lacquerLevel: 3 })],
  ...[windscreenDvn, rim, tyre].flatMap((dvn) => newPart(dvn, false)),
]

const cases = new Store(':memory:')
let count = 0
function open() {
  const id = String((count += 1))
  createContract(cases, id, { equipment: [501], tires: { 0: { mreiLnr: tyreSizes[2]!.lnr } } })
  const change = (edit: (contract: Contract) => unknown): void => {
    changeContract(cases, id, (contract) => void edit(contract))
    recalculateContract(cases, id)
  }
  const result = () => recalculateContract(cases, id).result
  const mark = (positions: RepairPosition[]): void =>
    change((contract) =>
      contract.positions.push(...positions.map((own) => ({ ...own, lnr: (contract.lastNumber += 1) }))),
    )
  mark(damage)
  return {
    change,
    mark,
    result,
    line: (dvn: number, code: string): CostLine | undefined =>
      result().lines.find(({ position }) => position.processNumber === dvn && position.repairCode === code),
    alter: (dvn: number, code: string, members: Partial<RepairPosition>): void =>
      change(({ positions }) => {
        const own = positions.find((one) => one.processNumber === dvn && one.repairCode === code)
        if (own) Object.assign(own, members)
      }),
    paintBy: (rates: Factor): void =>
      change((contract) => {
        const name = lacquerFactorName(contract.costRateFactors)
        contract.costRateFactors = withRates(contract.costRateFactors, { [name]: rates })
      }),
    doubts: () => doubtsAboutParts(recalculateContract(cases, id), 'en').map(({ kind }) => kind),
  }
}
type Own = ReturnType<typeof open>

const to = (unit: number, amount: number): number => Math.round(amount / unit) * unit
const typePrice = (dvn: number) => (own: Own) => own.alter(dvn, 'E', { price: own.line(dvn, 'E')?.unitPrice })

const entries: Record<string, (own: Own) => void> = {
  'the price of the wing': typePrice(wing),
  'the price of the pane': typePrice(windscreenDvn),
  'the price of the rim': typePrice(rim),
  'the price of the tyre': typePrice(tyre),
  'the time of the wing': (own) => own.alter(wing, 'E', { manualWorkTime: 1, time: own.line(wing, 'E')?.hours }),
  'a lump sum for the painter': (own) => own.paintBy({ wageMode: 1, wageFlatRate: to(10, own.result().paintLabor) }),
  'a lump sum for paint': (own) =>
    own.paintBy({ materialMode: 2, materialFlatRateAbsolute: to(10, own.result().paintMaterial) }),
}

const takeOut = (dvn: number) => (own: Own) =>
  own.change((contract) => {
    contract.positions = contract.positions.filter(({ processNumber }) => processNumber !== dvn)
  })

const changes: Record<string, (own: Own) => void> = {
  'a new bonnet': (own) => own.mark(newPart(bonnet)),
  'no wing': takeOut(wing),
  'no door': takeOut(5010),
  'no pane': takeOut(windscreenDvn),
  'the wing of the other side': (own) =>
    own.change(({ positions }) => {
      for (const one of positions) if (one.processNumber === wing) one.processNumber = wing + 1
    }),
  'a heated pane': (own) => own.change(({ equipment }) => equipment.push(heatedWindscreen.av)),
  'larger rims': (own) => own.change((contract) => (contract.equipment = [502])),
  'tyres of another size': (own) => own.change((contract) => (contract.tires = { 0: { mreiLnr: tyreSizes[5]!.lnr } })),
  'pearl paint': (own) => own.paintBy({ type: '3' }),
  'another paint wage': (own) => own.paintBy({ wage: { value: 99, mode: 1 } }),
}

/** The painter has said what he wants for these parts. */
const agreed = ['a lump sum for the painter, another paint wage', 'a lump sum for paint, pearl paint']

test.each(Object.entries(entries))('%s follows, or is named, when what it came from changes', (entry, enter) => {
  const wrong = Object.entries(changes).flatMap(([name, change]) => {
    const [late, early] = [open(), open()]
    enter(late)
    change(late)
    change(early)
    enter(early)
    const isSame = Math.abs(late.result().net - early.result().net) < 0.02
    const isNamed = late.doubts().some((kind) => !early.doubts().includes(kind))
    return isSame === isNamed ? [`${entry}, ${name}`] : []
  })
  expect(wrong).toEqual(agreed.filter((own) => own.startsWith(`${entry},`)))
})
