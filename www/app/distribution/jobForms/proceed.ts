import { QvLongPoller } from '../../entities/longPoller.ts'
import type { CaseDocumentsService } from '../caseDocumentsService.ts'
import type { JobState } from '../codes.ts'
import type { JobIds } from '../jobRequests.ts'

const steps: Partial<Record<JobState, ['prepareDistribution' | 'processDistribution', JobState]>> = {
  INITIAL: ['prepareDistribution', 'PREPARING'],
  PREPARING: ['processDistribution', 'READY'],
}

/** Asks for the step that follows this state, if there is one, and then reads the job until it has got there. */
export async function proceed(
  service: CaseDocumentsService,
  ids: JobIds,
  currentState: JobState,
): Promise<QvLongPoller | undefined> {
  const [request, target] = steps[currentState] ?? []
  if (!request) return undefined
  await service[request](...ids)
  let latest: JobState | undefined
  const read = async () => (latest = (await service.getDistribution(...ids)).data?.state)
  const stateRequestPoller = new QvLongPoller(read, () => latest === target || latest === 'ERROR', 1000, 20)
  stateRequestPoller.activate()
  return stateRequestPoller
}
