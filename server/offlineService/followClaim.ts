/** What the contracts of a case learn of its number and claim after they were made. The insurer often gives the claim number later. */
import { isDeepStrictEqual } from 'node:util'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import { changeContract, recalculateContract } from './contracts.ts'
import { contractsOfCase } from '../contracts/startOfContract.ts'
import { excessMembers, isSameExcess, takeExcess } from '../contracts/excess.ts'
import { claimOf, opponentPlateOf, ownerDeductsTax, withPlate } from '../contracts/fromCase.ts'
import { selectedCalculation, selectedContract } from '../contracts/toCase.ts'

/** A calculation without damage has no contract yet, and must find its kind of cover again when another one was selected meanwhile. */
const noteCover = (store: Store, { id }: CaseRecord, coverType: string | undefined): void =>
  void store.collection<CaseRecord>('case').update(id, (record) => {
    const calculation = selectedCalculation(record)
    if (calculation) calculation.cover_type = coverType
  })

/** What was typed in the contract stays until the case has another value. Each has its own kind of cover, and the excess of the case for that. */
export function followClaim(store: Store, before: CaseRecord, record: CaseRecord): void {
  const { deductible: _, ...changes } = changesBetween(claimOf(before), claimOf(record))
  const [oldNumber, number] = [before, record].map(({ admin_data }) => admin_data.case_no)
  const plate = opponentPlateOf(record)
  const hasOtherPlate = plate !== opponentPlateOf(before)
  const deductsTax = ownerDeductsTax(record)
  const hasOtherTax = deductsTax !== ownerDeductsTax(before)
  const [excesses, former] = [record, before].map(({ result }) =>
    excessMembers.map((name) => result.vehicle[name] ?? null),
  )
  const hasOtherExcess = !isDeepStrictEqual(excesses, former)
  const isSame = isDeepStrictEqual(changes, {}) && number === oldNumber
  if (isSame && !hasOtherPlate && !hasOtherTax && !hasOtherExcess) return
  const { coverType, ...common } = changes
  const hasOtherCover = 'coverType' in changes
  const selected = selectedContract(store, record)?.id
  if (hasOtherCover && !selected) noteCover(store, record, coverType)
  for (const { id, insurance: before, result } of contractsOfCase(store, record)) {
    const { insurance: after } = changeContract(store, id, (contract) => {
      const { insurance } = contract
      Object.assign(insurance, common)
      if (id === selected && hasOtherCover) insurance.coverType = coverType
      else insurance.coverType ??= coverType
      takeExcess(insurance, record)
      // That of a check position bears its title, too.
      const [first, ...title] = contract.name.split(' · ')
      if (first === oldNumber) contract.name = [number, ...title].join(' · ')
      if (hasOtherPlate) contract.parties.opponent = withPlate(contract.parties.opponent, plate)
      if (hasOtherTax && contract.parties.owner) contract.parties.owner.deductsTax = deductsTax
    })
    const isSame = before.coverType === after.coverType && isSameExcess(before.deductible, after.deductible)
    if (result && !isSame) recalculateContract(store, id)
  }
}
