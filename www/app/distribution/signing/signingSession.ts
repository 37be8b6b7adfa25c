/** What the signing tab and the form of a signing job share. */
import type { InSignDistributionJob } from '../job/inSignDistributionJob.ts'
import type { JobRecord } from '../records.ts'
import type { DistributionServices } from '../services.ts'

export const signingEvents = ['distribution.signing.finished', 'distribution.signing.expired'] as const

/** So many reads in a row may fail before the polling on iOS gives up. */
export const failuresAllowed = 3

/** The signing events carry no state of the job, and what they lack stays as it is. */
export function takeSigningState(job: InSignDistributionJob, data: Partial<JobRecord>): void {
  if (data.state) job.setDistributionState(data.state)
  if (data.insign_state) job.setInsignState(data.insign_state)
  if (data.insign_link !== undefined) job.setInsignLink(data.insign_link)
}

/** Nobody signs over an open line; a server on the device itself needs none. */
function isSecure(link: string): boolean {
  if (!URL.canParse(link)) return false
  const { protocol, hostname } = new URL(link)
  return protocol === 'https:' || (protocol === 'http:' && ['localhost', '127.0.0.1', '[::1]'].includes(hostname))
}

export function openInsignLink(
  { documentViewer, messageService, state }: DistributionServices,
  link: string | null | undefined,
  onClosed: () => void,
) {
  if (!link) return false
  state.loading = false
  if (isSecure(link)) return documentViewer.openInAppBrowser(link, onClosed, '_blank')
  void messageService.error('common.Error', 'distribution.insign.unsafeLink')
  return false
}
