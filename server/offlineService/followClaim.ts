/** What the contracts of a case learn of its number and claim after they were made. The insurer often gives the claim number later. */
import { isDeepStrictEqual } from 'node:util'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import type { Contract } from '../contracts/contract.ts'
import { changeContract, recalculateContract } from './contracts.ts'
import { contractsOfCase } from '../contracts/startOfContract.ts'
import { excessMembers, excessNamed } from '../contracts/excess.ts'
import { claimOf, opponentPlateOf, ownerDeductsTax, withPlate } from '../contracts/fromCase.ts'
import { contractOfClaim } from '../contracts/toCase.ts'

/** An excess stays until another one is known for the new kind of cover. */
function takeCover({ insurance }: Contract, coverType: string | undefined, record: CaseRecord): void {
  const { coverType: former, deductible } = insurance
  const named = excessNamed(record, coverType)
  const kept = deductible && coverType !== former && { ...deductible, ofCover: deductible.ofCover ?? former }
  Object.assign(insurance, { coverType, deductible: named ?? (kept || undefined) })
}

/** What was typed in the contract stays until the case has another value. Of cover and excess each has its own: the case names those of one. */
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
  const ofClaim = contractOfClaim(store, record)?.id
  for (const { id, result } of contractsOfCase(store, record)) {
    const isCoverEdited = id === ofClaim && (hasOtherCover || hasOtherExcess)
    changeContract(store, id, (contract) => {
      const { insurance } = contract
      Object.assign(insurance, common)
      if (isCoverEdited) takeCover(contract, hasOtherCover ? coverType : insurance.coverType, record)
      else insurance.coverType ??= coverType
      // That of a check position bears its title, too.
      const [first, ...title] = contract.name.split(' · ')
      if (first === oldNumber) contract.name = [number, ...title].join(' · ')
      if (hasOtherPlate) contract.parties.opponent = withPlate(contract.parties.opponent, plate)
      if (hasOtherTax && contract.parties.owner) contract.parties.owner.deductsTax = deductsTax
    })
    if (isCoverEdited && result) recalculateContract(store, id)
  }
}
