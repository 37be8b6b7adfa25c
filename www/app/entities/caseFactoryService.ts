import { Case, type CaseCollaborators, type CaseData, type CaseOptions } from './case.ts'

/** The one place where case entities are made. */
export class CaseFactoryService<Vehicle = unknown> {
  private readonly collaborators: CaseCollaborators<Vehicle>

  constructor(collaborators: CaseCollaborators<Vehicle>) {
    this.collaborators = collaborators
  }

  /** A case that is not loaded yet; the caller goes on with `init`. */
  getCase(caseId: string, options?: CaseOptions<Vehicle>): Case<Vehicle> {
    return new Case(this.collaborators, caseId, options)
  }

  /** A case over the very record that a page already holds, at once. */
  generateCaseEntityFromCaseData(record: CaseData): Case<Vehicle> {
    const caseInstance = this.getCase(record.id ?? '').setData(record)
    return caseInstance.setVehicle(this.collaborators.createVehicle(caseInstance))
  }
}
