import { expect, test } from 'vitest'
import { calculatedAmounts } from '../../www/app/results/resultsFormula.ts'
import { resultsOf, type ResultType } from '../calculation/resultTypes.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import { withRates, type Factor } from '../costRates/rates.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { addContract, changeContract, findContract, recalculateContract } from '../offlineService/contracts.ts'
import { startServer } from '../app.ts'
import type { Contract } from '../offlineService/contract.ts'
import { selectedContract } from '../results/amounts.ts'
import { followResults } from '../results/follow.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { editCase } from '../testing/editCase.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

function settlementOf(store: Store, contract: Contract, chosen?: ResultType): string {
  const results = resultsOf(contract)
  const result = results.find(({ type }) => type === chosen)
  return JSON.stringify(
    CompromiseDeclarationPP.content({ store, contract, costs: results[0]!.costs, results, result, language: 'en' }),
  )
}

test('a diminution in value that was worked out for other parts than those settled says so', async () => {
  const server = await startServer()
  const { store } = server.world
  const toldWith = (hasAlternatives: boolean, repairCost: number) => {
    const worked = { selectedAlgorithm: 'RS', result: 500, rs_vwFaktor: 15_000, rs_rkFaktor: repairCost, akFaktor: 24 }
    const contract = addContract(store, {
      clientId: 'nordlicht',
      positions: newDoor,
      chosenAlternatives: ['RK-50510100'],
      insurance: { coverType: '0' },
      depreciation: { ...worked, repairCost, hasAlternatives } as Contract['depreciation'],
    })
    const types = ['common', 'spo'] as const
    return types.map(
      (type) => /Worked out when the repair cost was [^;]*/.exec(settlementOf(store, contract, type))?.[0],
    )
  }
  expect(toldWith(false, 1507.02)).toEqual([undefined, 'Worked out when the repair cost was 1.507,02 EUR'])
  expect(toldWith(true, 1172.73)).toEqual(['Worked out when the repair cost was 1.172,73 EUR', undefined])
  await server.close()
})

test('whoever signs a settlement reads that its repair cost lacks the price of a part', async () => {
  const server = await startServer()
  const { store } = server.world
  const { id } = selectedContract(store, store.collection<CaseRecord>('case').get(sampleCaseId(1))!)!
  const told = (): string => {
    const contract = findContract(store, id)!
    return settlementOf(store, contract)
  }
  const replaceDoorSkin = (more: object) => {
    changeContract(store, id, ({ positions }) => {
      const others = positions.filter(({ processNumber }) => processNumber !== 5230)
      positions.splice(0, Infinity, ...others, { type: 1, processNumber: 5230, repairCode: 'E', ...more })
    })
    recalculateContract(store, id)
  }
  const notice = 'lack the price or the time of at least one part'
  expect(told()).not.toContain(notice)
  // The maker lists it for another model series only.
  replaceDoorSkin({})
  expect(told()).toContain(notice)
  const cases = store.collection<CaseRecord>('case')
  const record = structuredClone(cases.get(sampleCaseId(1))!)
  cases.update(record.id, (own) => {
    own.calculation_values_source = 'MANUAL'
    Object.assign(own.result.calculation, calculatedAmounts(own.result.calculation), { claims_amount_gross: 900 })
    followResults(store, own, record)
  })
  expect(told().split(notice), 'once beside a claim by hand').toHaveLength(2)
  cases.set(record.id, record)
  replaceDoorSkin({ crossSeries: true })
  expect(told()).not.toContain(notice)
  await server.close()
})

test('a car that the body shop charges with the repair is not owed once more, nor the loss of use beside it', async () => {
  const server = await startServer()
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { id } = selectedContract(store, cases.get(sampleCaseId(1))!)!
  cases.update(sampleCaseId(1), ({ result }) => void Object.assign(result.vehicle, { costs_downtime: 43 }))
  const termsWith = (insurance: object, price?: number, processName = 'Courtesy car, 5 days'): string[] => {
    changeContract(store, id, (contract) => {
      contract.insurance = { coverType: '0', ...insurance }
      contract.positions = contract.positions.filter(({ type }) => type !== 2)
      if (price !== undefined) contract.positions.push({ type: 2, processName, repairCode: 'N', price })
    })
    recalculateContract(store, id)
    const contract = findContract(store, id)!
    const text = settlementOf(store, contract)
    return text.match(/(Of this: )?(Replacement car, per day|Loss of use[^"]*)/g) ?? []
  }
  expect(termsWith({ replacementCarPerDay: 35 })).toEqual(['Replacement car, per day'])
  expect(termsWith({ replacementCarPerDay: 35 }, 175)).toEqual(['Of this: Replacement car, per day'])
  expect(termsWith({})).toEqual([expect.stringContaining('Loss of use')])
  expect(termsWith({}, 175)).toEqual([])
  expect(termsWith({}, 60, 'Ersatz-Wagenheber')).toEqual(['Loss of use per day'])
  const withoutCar = ['Loss of use per day, without a rental car']
  expect(termsWith({}, 0, 'Ersatzfahrzeug nicht nötig')).toEqual(withoutCar)
  const record = structuredClone(cases.get(sampleCaseId(1))!)
  const agreeOn = (costs_repair_gross: number) =>
    cases.update(record.id, (own) => {
      Object.assign(own, structuredClone(record), { calculation_values_source: 'MANUAL' })
      Object.assign(own.result.calculation, calculatedAmounts(own.result.calculation), { costs_repair_gross })
      followResults(store, own, record)
    })
  const { gross } = selectedContract(store, record)!.result!
  agreeOn(Math.floor((gross + 208.25) / 10) * 10)
  expect(termsWith({ replacementCarPerDay: 35 }, 175), 'rounded').toEqual(['Of this: Replacement car, per day'])
  agreeOn(gross)
  expect(termsWith({ replacementCarPerDay: 35 }, 175), 'without the car').toEqual(['Replacement car, per day'])
  cases.set(record.id, record)
  cases.update(sampleCaseId(1), ({ result }) => {
    Object.assign(result.vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 1190 })
    Object.assign(result.valuation, { replacement_value_gross: 5950 })
  })
  expect(termsWith({}, 175), 'of a car that is not repaired').toEqual(withoutCar)
  await server.close()
})

test('a settlement for a lost vehicle has the costs of the accident that were entered with its repair', async () => {
  const server = await startServer()
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { id } = selectedContract(store, cases.get(sampleCaseId(1))!)!
  const settlement = (): string => {
    const contract = findContract(store, id)!
    const results = resultsOf(contract)
    const job = { store, contract, costs: results[0]!.costs, results, language: 'de' as const }
    return JSON.stringify(CompromiseDeclarationPP.content(job))
  }
  const toldWith = (total_loss_code: string, coverType: string, ...work: [processName: string, price: number][]) => {
    cases.update(sampleCaseId(1), ({ result }) => {
      Object.assign(result.vehicle, { total_loss_code, price_salvage_gross: 1190 })
      Object.assign(result.valuation, { replacement_value_gross: 5950 })
    })
    changeContract(store, id, (contract) => {
      contract.insurance = { coverType }
      const typed = work.map(([processName, price]) => ({ type: 2, processName, repairCode: 'N', price }) as const)
      contract.positions = [...contract.positions.filter(({ type }) => type !== 2), ...typed]
    })
    recalculateContract(store, id)
    const texts = settlement().match(/(?<="text":")[^"]+/g)!
    return work.flatMap(([name]) => {
      const index = texts.findIndex((text) => text.startsWith(name))
      return index < 0 ? [] : `${texts[index]} ${texts[index + 1]}`
    })
  }
  const costs: [string, number][] = [
    ['Abschleppkosten', 200],
    ['Fahrzeugbergung', 300],
    ['Standgeld, 10 Tage', 100],
    ['Unterstellkosten', 80],
    ['SV-Honorar', 700],
    ['Remorquage', 150],
  ]
  const ofRepair: [string, number][] = [
    ['Abschleppöse', 15],
    ['Abschleppschutz anlernen', 40],
    ['Verbringung zum Lackierer', 90],
  ]
  const told = toldWith('ECONOMIC', '0', ...costs, ...ofRepair)
  expect(told).toEqual([
    'Abschleppkosten mit MwSt. 238,00 EUR',
    'Fahrzeugbergung mit MwSt. 357,00 EUR',
    'Standgeld, 10 Tage mit MwSt. 119,00 EUR',
    'Unterstellkosten mit MwSt. 95,20 EUR',
    'SV-Honorar mit MwSt. 833,00 EUR',
    'Remorquage mit MwSt. 178,50 EUR',
  ])
  expect(toldWith('ECONOMIC', '0', ['Mietwagen, 8 Tage', 400], ['Ersatzwagen, 3 Tage', 90])).toEqual([
    'Mietwagen, 8 Tage mit MwSt. 476,00 EUR',
  ])
  expect(toldWith('NONE', '0', ...costs), 'in the repair cost').toEqual([])

  toldWith('ECONOMIC', '0')
  expect(settlement()).toContain('Besteuerung')
  cases.update(sampleCaseId(1), ({ result }) => void (result.valuation.replacement_value_gross = null))
  expect(settlement(), 'of no value').not.toContain('Besteuerung')

  const claim = (claims_amount_gross: number) =>
    editCase(store, sampleCaseId(1), (record) => {
      record.calculation_values_source = 'MANUAL'
      record.result.vehicle.costs_disposal_gross = 119
      Object.assign(record.result.calculation, { claims_amount_gross })
    })
  const towing: [string, number] = ['Abschleppkosten', 200]
  const disposal = /(Davon )?Entsorgung mit MwSt\./
  toldWith('ECONOMIC', '0', towing, ['SV-Honorar', 700])
  claim(4760 + 119)
  expect(settlement().match(disposal)![0], 'claimed with the vehicle').toBe('Davon Entsorgung mit MwSt.')
  expect(settlement()).not.toContain('Davon Abschleppkosten')
  claim(4760 + 238)
  expect(settlement().match(disposal)![0]).toBe('Entsorgung mit MwSt.')
  expect(settlement()).toContain('Davon Abschleppkosten')
  expect(settlement(), 'which the assessor gets').not.toContain('Davon SV-Honorar')

  toldWith('ECONOMIC', '2', towing)
  cases.update(sampleCaseId(1), ({ result }) => void (result.vehicle.deductible_fullcoverage = 300))
  claim(4760 - 300 + 238)
  expect(settlement(), 'after the excess').toContain('Davon Abschleppkosten')
  expect(settlement()).not.toMatch(/nicht enthalten: [^"]*Abschleppkosten/)
  const excessNotOff = 'Die Selbstbeteiligung von 300,00 EUR ist vom Schadenbetrag nicht abgezogen.'
  expect(settlement()).not.toContain(excessNotOff)
  claim(4760 + 238)
  expect(settlement()).toContain(excessNotOff)
  await server.close()
})

test('whoever settles a repair of the web reads that it costs more than the vehicle is worth, and what flat amounts come to', async () => {
  const server = await startServer()
  const { store } = server.world
  const parts = [...carWork.keys()].filter((dvn) => [1010, 2010, 2011, 3010, 4010, 4011].includes(dvn))
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    positions: parts.map((processNumber) => ({ type: 1, processNumber, repairCode: 'E' })),
    insurance: { coverType: '0', dateOfLoss: '2026-12-10' },
    evalContainer: 'BAS',
  })
  const settle = (change: Partial<Contract>): string => {
    const contract = changeContract(store, id, (own) => Object.assign(own, change))
    return settlementOf(store, contract)
  }
  const dearer = 'The repair costs more than 100 % of the estimated replacement value'
  const flat = 'The flat amounts come to another total'
  const old = { vehicleDetails: { firstRegistration: '2014-03-15', mileage: 189_000 } }
  expect(settle({ vehicleDetails: { firstRegistration: '2022-03-15', mileage: 52_000 } })).not.toContain(dearer)
  expect(settle(old)).toContain(dearer)
  const { costRateFactors } = findContract(store, id)
  const settleWith = (rates: Factor): string =>
    settle({ costRateFactors: withRates(costRateFactors, { CalculationFactor: rates }) })
  expect(settleWith({ preDamageTotal: 2000 }), 'but for earlier damage').not.toContain(dearer)
  expect(settleWith({ vatRate: 0 })).toMatch(/Repair cost without tax.*The repair costs more/)
  settleWith({})
  expect(settle({ insurance: { coverType: '0', flatRateGross: 2500 } }), 'agreed on').not.toContain(dearer)

  const blanket = { sparePartsCosts: 2000, labourCosts: 800, lacquerCosts: 0 }
  expect(settle({ blanket }), 'beside an agreed flat rate').not.toContain(flat)
  expect(settle({ insurance: { coverType: '0' } })).toContain(flat)
  await server.close()
})

test('what is paid by the day is settled with the number of days', async () => {
  const server = await startServer()
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { id } = selectedContract(store, cases.get(sampleCaseId(1))!)!
  const daysWith = (insurance: object, vehicle: object): string[] => {
    cases.update(sampleCaseId(1), ({ result }) => void Object.assign(result.vehicle, vehicle))
    const contract = changeContract(store, id, (own) => void (own.insurance = { coverType: '0', ...insurance }))
    return settlementOf(store, contract).match(/Duration of the repair|Time to find|\d+ days/g) ?? []
  }
  expect(daysWith({}, { duration_repair: 5, duration_replacement: 14 }), 'nothing').toEqual([])
  expect(daysWith({ replacementCarPerDay: 35 }, {}), 'a car').toEqual(['Duration of the repair', '5 days'])
  expect(daysWith({}, { costs_downtime: 43 }), 'loss of use').toEqual(['Duration of the repair', '5 days'])
  expect(daysWith({}, { total_loss_code: 'ECONOMIC' }), 'lost').toEqual(['Time to find', '14 days'])
  await server.close()
})

test('whoever has another car, and has agreed on no rate for it, settles the rent of the case', async () => {
  const server = await startServer()
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const rent = { costs_rental_car: 71.4, costs_downtime: 43 }
  const { id } = selectedContract(store, cases.get(sampleCaseId(1))!)!
  cases.update(sampleCaseId(1), ({ result }) => void Object.assign(result.vehicle, rent))
  const settled = (insurance: Contract['insurance']): string[] => {
    const contract = changeContract(store, id, (own) => void (own.insurance = insurance))
    return settlementOf(store, contract)
      .match(/(Replacement car|Loss of use)|[\d,]+(?= EUR)/g)!
      .slice(1)
  }
  expect(settled({ coverType: '0', hasReplacementCar: true })).toEqual(['Replacement car', '71,40'])
  expect(settled({ coverType: '0', hasReplacementCar: true, replacementCarPerDay: 48 })).toContain('48,00')
  expect(settled({ coverType: '0', hasReplacementCar: false })).toEqual(['Loss of use', '43,00'])
  expect(settled({ coverType: '2', hasReplacementCar: true }), 'own damage').toEqual([])
  await server.close()
})

test('a commitment to the whole repair cost is told without tax for an owner who deducts it', async () => {
  const server = await startServer()
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', positions: newDoor })
  const settled = (commitmentToPay: number, deductsTax = true): string => {
    const change = { parties: { owner: { name: 'Ada', deductsTax } }, insurance: { coverType: '0', commitmentToPay } }
    const contract = changeContract(store, id, (own) => Object.assign(own, change))
    return settlementOf(store, contract)
  }
  const untaxed = /Commitment to pay.*Without tax.*1.266,40 EUR/
  expect(settled(1507.02)).toMatch(untaxed)
  expect(settled(1510), 'rounded').toMatch(untaxed)
  expect(settled(1266.4), 'already without').not.toContain('Without tax')
  expect(settled(1507.02, false)).not.toContain('Without tax')
  await server.close()
})

test('a repair cost by hand is settled and weighed by its own amounts', async () => {
  const server = await startServer()
  const { store } = server.world
  const caseId = sampleCaseId(1)
  const { id } = selectedContract(store, store.collection<CaseRecord>('case').get(caseId)!)!
  const dearer = 'The repair costs more than'
  const settle = (insurance: Contract['insurance']): string =>
    settlementOf(
      store,
      changeContract(store, id, (own) => void (own.insurance = { coverType: '0', ...insurance })),
    )
  const enter = (change: (record: CaseRecord) => void) => editCase(store, caseId, change)
  enter(({ result }) => {
    Object.assign(result.valuation, { replacement_value_gross: 2500, replacement_value_tax_type: 'margin' })
    Object.assign(result.vehicle, { tax_deduction: true, total_loss_code: null })
  })
  expect(settle({})).toContain(dearer)
  enter((record) => {
    record.calculation_values_source = 'MANUAL'
    Object.assign(record.result.calculation, calculatedAmounts(record.result.calculation))
  })
  const repair = { costs_repair_net: 1050, costs_repair_tax: 140, costs_repair_gross: 1190 }
  enter(({ result }) => void Object.assign(result.calculation, repair))
  expect(settle({}), 'cut').not.toContain(dearer)
  const commitment = { commitmentToPay: 1190, agreedForCost: 1190 }
  expect(settle(commitment)).toMatch(/Commitment to pay.*Without tax.*1\.050,00 EUR/)
  enter(({ result }) => void Object.assign(result.calculation, { costs_repair_gross: 4165 }))
  expect(settle(commitment), 'as agreed for the former cost').toMatch(/Commitment to pay.*Without tax.*1\.000,00 EUR/)
  expect(settle({})).toContain(dearer)
  enter(({ result }) => void Object.assign(result.calculation, { costs_previous_damage: 2000 }))
  expect(settle({}), 'mostly for earlier damage').not.toContain(dearer)
  await server.close()
})
