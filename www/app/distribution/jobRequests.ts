/*
 * Turns calls about distribution jobs into requests to the server. Where the arguments go into the
 * address or the body just as they are, a row in a table describes the request and
 * `requestOperations` makes the function from it. The others are written out in `jobRequests`,
 * because they drop empty filters or build their own body. Both kinds end up in one object with a
 * common type.
 */
import { requestOperations, type RequestRecord } from '../case/requestTable.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { PatchOperation, StatusEnvelope } from '../shell/types.ts'
import type { JobDocumentRecord, JobRecord, NewJob, TemplateListing } from './records.ts'

/**
 * The order matters: the tuple is spread into the calls, as in `getDistribution(...ids)`, and all
 * three are strings, so the compiler would not notice a swap.
 */
export type JobIds = [caseId: string, participantId: string, jobId: string]
type Answer<Data = unknown> = Promise<StatusEnvelope<Data>>

/**
 * The requests that the table below can describe, each argument being either a part of the address
 * or the whole body.
 */
interface PlainRequests {
  getDistribution(...job: JobIds): Answer<JobRecord>
  createNewDistribution(caseId: string, participantId: string, job: NewJob): Answer<JobRecord>
  /** Answers with what has changed. */
  updateDistributionJob(...call: [...JobIds, operations: PatchOperation[]]): Answer<Partial<JobRecord>>
  deleteDistribution(...job: JobIds): Answer
  addDistributionTemplate(...call: [...JobIds, category: string, template: DataRecord]): Answer<JobDocumentRecord>
  updateDistributionTemplate(...call: [...JobIds, documentId: string, operations: PatchOperation[]]): Answer
  deleteDistributionTemplate(...call: [...JobIds, documentId: string]): Answer
  deleteAdditionalDistributionTemplate(...call: [...JobIds, category: string]): Answer
  /** Has the documents generated. A refusal carries at most the `state` of the job. */
  prepareDistribution(...job: JobIds): Answer<JobRecord>
  /** Has them sent. */
  processDistribution(...job: JobIds): Answer<JobRecord>
}

/**
 * Names the ids in the order of `JobIds`; the two have to be changed together.
 */
const job = ['caseId', 'participantId', 'jobId']

/**
 * The mapped type demands a row for each method of `PlainRequests` and allows no other. `takes`
 * follows the order of the arguments: in `updateDistributionTemplate` the fourth is the
 * `documentId` and the fifth the `body`. The names are those of the request, so `category` can
 * appear as `documentCategory` or `fileCategory`.
 */
const requests: { [Name in keyof PlainRequests]: RequestRecord } = {
  getDistribution: { method: 'GET', resource: 'caseDistributionJobs', takes: job },
  createNewDistribution: {
    method: 'POST',
    resource: 'caseDistributionJobs',
    takes: ['caseId', 'participantId', 'body'],
  },
  updateDistributionJob: { method: 'PATCH', resource: 'caseDistributionJobs', takes: [...job, 'body'] },
  deleteDistribution: { method: 'DELETE', resource: 'caseDistributionJobs', takes: job },
  addDistributionTemplate: {
    method: 'POST',
    resource: 'caseDistributionJobDocsAdd',
    takes: [...job, 'documentCategory', 'body'],
  },
  updateDistributionTemplate: {
    method: 'PATCH',
    resource: 'caseDistributionJobDocs',
    takes: [...job, 'documentId', 'body'],
  },
  deleteDistributionTemplate: { method: 'DELETE', resource: 'caseDistributionJobDocs', takes: [...job, 'documentId'] },
  deleteAdditionalDistributionTemplate: {
    method: 'DELETE',
    resource: 'caseDistributionJobFile',
    takes: [...job, 'fileCategory'],
  },
  prepareDistribution: { method: 'PUT', resource: 'caseDistributionPrepare', takes: job },
  processDistribution: { method: 'PUT', resource: 'caseDistributionProcess', takes: job },
}

/**
 * Adds the requests whose arguments need some treatment before they are sent.
 */
interface JobRequests extends PlainRequests {
  /**
   * `false` and an empty string both mean no restriction, for the category as for the filter: each
   * is turned into `undefined`.
   */
  getDistributionTemplates(caseId: string, category?: string | false, filter?: string | false): Promise<TemplateListing>
  getDistributions(caseId: string, participantId: string, filter?: string | false): Answer<JobRecord[]>
  copyDistribution(...job: JobIds): Answer<JobRecord>
  updateDistributionJobOption(...call: [...JobIds, optionId: string]): Answer<Partial<JobRecord>>
  addAdditionalDistributionTemplate(
    ...call: [...JobIds, category: string, files: DataRecord | DataRecord[]]
  ): Answer<JobDocumentRecord[]>
}

export const jobRequests = (server: ServerRequests): JobRequests => ({
  ...requestOperations<PlainRequests>(server, requests),

  getDistributionTemplates: (caseId, category, filter) =>
    server.get('caseDistributionTemplates', {
      caseId,
      templateCategory: category || undefined,
      document_typefilter: filter || undefined,
    }),
  // Unlike the request for a single job, this one passes no `jobId` to the same resource and so
  // gets the list of the participant.
  getDistributions: (caseId, participantId, filter) =>
    server.get('caseDistributionJobs', { caseId, participantId, document_typefilter: filter || undefined }),
  copyDistribution: (caseId, participantId, copyFrom) =>
    server.post('caseDistributionJobs', { copy_from: copyFrom }, { caseId, participantId, copyFrom }),
  // The choice lies wholly in the `optionId` of the address, so the body is empty.
  updateDistributionJobOption: (caseId, participantId, jobId, optionId) =>
    server.put('caseDistributionJobOptions', { caseId, participantId, jobId, optionId }, {}),
  // One file or several, the body is a list: `a` becomes `[a]`, and `[a, b]` stays `[a, b]`, since
  // `flat` takes away just the one level added here.
  addAdditionalDistributionTemplate: (caseId, participantId, jobId, fileCategory, files) =>
    server.post('caseDistributionJobFile', { caseId, participantId, jobId, fileCategory }, [files].flat()),
})
