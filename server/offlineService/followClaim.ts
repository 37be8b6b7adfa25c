/** What the contracts of a case learn of its number and claim after they were made. The insurer often gives the claim number later. */
import { isDeepStrictEqual } from 'node:util'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { changesBetween } from './changesBetween.ts'
import type { Contract, Insurance } from './contract.ts'
import { changeContract, contractsOfCase, recalculateContract } from './contracts.ts'
import { claimOf, opponentPlateOf, ownerDeductsTax, withPlate } from './fromCase.ts'
import { contractOfClaim } from './toCase.ts'

type Cover = Pick<Insurance, 'coverType' | 'deductible'>

/** An excess stays until another one is known for the new kind of cover. */
function takeCover({ insurance }: Contract, changes: Cover): void {
  const { coverType: former, deductible } = insurance
  Object.assign(insurance, changes)
  if ('coverType' in changes && deductible && !changes.deductible)
    insurance.deductible = { ...deductible, ofCover: deductible.ofCover ?? former }
}

/** What was typed in the contract stays until the case has another value. Of cover and excess each has its own: the case names those of one. */
export function followClaim(store: Store, before: CaseRecord, record: CaseRecord): void {
  const changes = changesBetween(claimOf(before), claimOf(record))
  const [oldNumber, number] = [before, record].map(({ admin_data }) => admin_data.case_no)
  const plate = opponentPlateOf(record)
  const hasOtherPlate = plate !== opponentPlateOf(before)
  const deductsTax = ownerDeductsTax(record)
  const hasOtherTax = deductsTax !== ownerDeductsTax(before)
  if (isDeepStrictEqual(changes, {}) && number === oldNumber && !hasOtherPlate && !hasOtherTax) return
  const { coverType: _cover, deductible: _excess, ...common } = changes
  const { coverType, deductible } = claimOf(record)
  const isOtherCover = 'coverType' in changes
  const cover = { ...(isOtherCover && { coverType }), ...((isOtherCover || 'deductible' in changes) && { deductible }) }
  const ofClaim = contractOfClaim(store, record)?.id
  for (const { id, result } of contractsOfCase(store, record)) {
    changeContract(store, id, (contract) => {
      Object.assign(contract.insurance, common)
      if (id === ofClaim) takeCover(contract, cover)
      else contract.insurance.coverType ??= coverType
      // That of a check position bears its title, too.
      const [first, ...title] = contract.name.split(' · ')
      if (first === oldNumber) contract.name = [number, ...title].join(' · ')
      if (hasOtherPlate) contract.parties.opponent = withPlate(contract.parties.opponent, plate)
      if (hasOtherTax && contract.parties.owner) contract.parties.owner.deductsTax = deductsTax
    })
    if (id === ofClaim && result && Object.keys(cover).length > 0) recalculateContract(store, id)
  }
}
