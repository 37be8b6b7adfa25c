/*
 * Checks how a record becomes a job: which class its channel picks, how init takes over the
 * documents, which steps a signing job offers in each state, and how templates are ticked. One
 * factory on a test platform serves all the tests, while each test makes its own jobs.
 */
import { expect, test } from 'vitest'
import { Document } from '../../entities/document.ts'
import { createServices } from '../../services.ts'
import { testPlatform } from '../../testing/platform.ts'
import type { JobRecord } from '../records.ts'
import { withDistribution } from '../services.ts'
import { InSignDistributionJob } from './inSignDistributionJob.ts'
import { EmailDistributionJob } from './jobFactory.ts'

const factory = withDistribution(createServices(testPlatform([]))).caseDistributionJobFactory
const make = (record: object) => factory.getNewDistributionJob(record as JobRecord)
/**
 * The factory gets just the channel, which is enough to pick the class and makes the cast hold.
 * The fields under test arrive through init, so the tests have to await the result.
 */
const signing = (record: object) =>
  (make({ channel: 'inSign' }) as InSignDistributionJob).init({ channel: 'inSign', ...record })

test('the exact code of the channel decides the type of a job', () => {
  expect(make({ channel: 'EMail' })).toBeInstanceOf(EmailDistributionJob)
  expect(make({ channel: 'inSign' })).toBeInstanceOf(InSignDistributionJob)
  // 'Email' differs from the real code in one letter. 'constructor' is a name that plain objects
  // inherit, so a lookup that did not ask for own keys would find a function there.
  for (const channel of ['Email', 'constructor', undefined]) expect(make({ channel })).toBeUndefined()
})

test('a job takes a copy of its record, with the documents in order and in the same list as before', async () => {
  const documents = [{ id: 'none' }, { id: 'two', sort_order: 2 }, { id: 'zero', sort_order: 0 }]
  const record = { channel: 'EMail', email_to: 'a@x.example;b@x.example;c@x.example', documents } as JobRecord
  const job = make(record)!
  // Taken before init, so that the lines below prove that init fills this very list and does not
  // put another in its place.
  const list = job.documents
  await job.init(record)
  // A sort_order of 0 is a real place and comes first; the document without one goes last.
  expect(list.items.map((document) => document.getId())).toEqual(['zero', 'two', 'none'])
  expect(job.email_to).toBe('a@x.example,b@x.example,c@x.example')
  // The document 'zero' is now first in the list but third in the input. The new state must show
  // in the job's record and must not reach the object that was passed in.
  list.items[0]!.setState('READY')
  expect(job.record.documents[0]!.state).toBe('READY')
  expect(documents[2]).not.toHaveProperty('state')
})

const ready = [{ state: 'READY' }]
const tests = [
  'prepareAvailable',
  'prepareEnabled',
  'finishAvailable',
  'finishEnabled',
  'signAvailable',
  'isExpired',
] as const
// Each row names everything that is offered, in the order of the tests above, because the result
// is filtered from that array.
test.each([
  [{ state: 'INITIAL' }, ['prepareAvailable']],
  [{ state: 'INITIAL', documents: ready }, ['prepareAvailable', 'prepareEnabled']],
  [{ state: 'PREPARING', documents: [...ready, { state: 'MERGING' }] }, ['finishAvailable']],
  [{ state: 'PREPARING', documents: ready }, ['finishAvailable', 'finishEnabled']],
  [{ state: 'PROCESSING', documents: ready, insign_state: 'EXPIRED' }, ['finishAvailable']],
  [{ state: 'READY', insign_state: 'SIGNING', insign_link: 'https://sign.example' }, ['signAvailable']],
  [{ state: 'READY', insign_state: 'SIGNING', insign_link: '' }, []],
  [{ state: 'READY', insign_state: 'EXPIRED' }, ['isExpired']],
  [{ state: 'ERROR', documents: ready }, []],
])('the signing job %j offers %j', async (record, offered) => {
  const job = await signing(record)
  expect(tests.filter((name) => job[name]())).toEqual(offered)
})

test('templates are ticked by category and key, starting from the documents of the job', async () => {
  const job = await signing({ documents: [{ key: 'a', template_category: 'ASSESSMENT' }] })
  const template = new Document({ key: 'a' })
  // This tick is there to be dropped by initTemplateMappings, which leaves ASSESSMENT alone. The
  // next line adds ASSESSMENT a second time, the first toggle adds CORRESPONDENCE, and the last
  // one removes both entries of ASSESSMENT.
  job.addTemplateToMappingList('OTHER', template)
  job.initTemplateMappings()
  job.addTemplateToMappingList('ASSESSMENT', template)
  job.toggleTemplateToMappingList('CORRESPONDENCE', template)
  job.toggleTemplateToMappingList('ASSESSMENT', template)
  expect(job.templateMappingList).toEqual([{ key: 'a', category: 'CORRESPONDENCE' }])
})
