/** What the contracts of a case learn of its number and claim after they were made. The insurer often gives the claim number later. */
import { isDeepStrictEqual } from 'node:util'
import { followOwnersTax, renewClaim } from '../results/claimByHand.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { changesBetween } from './changesBetween.ts'
import type { Contract, Insurance } from './contract.ts'
import { changeContract, contractsOfCase } from './contracts.ts'
import { canHaveDeductible } from './deductible.ts'
import { claimOf, opponentPlateOf, ownerDeductsTax, withPlate } from './fromCase.ts'

/** The excess stays with another kind of cover, which mostly has another. */
function takeClaim(contract: Contract, changes: Partial<Insurance>): void {
  const { deductible, coverType } = contract.insurance
  const ofCover = deductible?.ofCover ?? (canHaveDeductible(contract) ? coverType : undefined)
  Object.assign(contract.insurance, changes)
  if (deductible && ofCover && 'coverType' in changes) contract.insurance.deductible = { ...deductible, ofCover }
}

/** What was typed in the contract stays until the case has another value. */
export function followClaim(store: Store, before: CaseRecord, record: CaseRecord): void {
  const changes = changesBetween(claimOf(before), claimOf(record))
  const [oldNumber, number] = [before, record].map(({ admin_data }) => admin_data.case_no)
  const plate = opponentPlateOf(record)
  const hasOtherPlate = plate !== opponentPlateOf(before)
  const deductsTax = ownerDeductsTax(record)
  const hasOtherTax = deductsTax !== ownerDeductsTax(before)
  if (isDeepStrictEqual(changes, {}) && number === oldNumber && !hasOtherPlate && !hasOtherTax) return
  for (const { id } of contractsOfCase(store, record)) {
    changeContract(store, id, (contract) => {
      takeClaim(contract, changes)
      // That of a check position bears its title, too.
      const [first, ...title] = contract.name.split(' · ')
      if (first === oldNumber) contract.name = [number, ...title].join(' · ')
      if (hasOtherPlate) contract.parties.opponent = withPlate(contract.parties.opponent, plate)
      if (hasOtherTax && contract.parties.owner) contract.parties.owner.deductsTax = deductsTax
    })
  }
  if (hasOtherTax) store.collection<CaseRecord>('case').update(record.id, (stored) => followOwnersTax(store, stored))
  // The excess hangs on the kind of cover.
  if ('coverType' in changes)
    store.collection<CaseRecord>('case').update(record.id, (stored) => void renewClaim(store, stored))
}
