import type { Case } from './case.ts'
import type { Constructor } from './mixin.ts'

/** Lets an object know the case that it belongs to. */
export function CaseEntity<Base extends Constructor>(base: Base) {
  return class extends base {
    $caseInstance: Case | null = null

    setCase(caseInstance: Case | null): this {
      this.$caseInstance = caseInstance
      return this
    }

    getCase(): Case | null {
      return this.$caseInstance
    }
  }
}

export type CaseEntity = InstanceType<ReturnType<typeof CaseEntity<Constructor>>>
