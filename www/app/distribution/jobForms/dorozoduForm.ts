/*
 * Lets the user choose the recipient of a job, and asks at the end of a job for one certain
 * recipient whether to go on in the insurer's portal. While a choice is being saved it lies in
 * job._noop, where getRecipient looks first; afterwards the record counts again. Making the form
 * also installs the hooks of the job, which lead to that question.
 */
import type { Option } from '../../shell/types.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { DistributionServices } from '../services.ts'
import { usesPush } from '../usesPush.ts'
import { installHooks } from './jobHooks.ts'
import { runForUser } from './waiting.ts'

export function dorozoduForm(
  services: DistributionServices,
  job: DistributionJob,
  recipients: () => Option[],
  isIOS = !usesPush(),
) {
  const { config, documentViewer, messageService } = services
  // Shared by all calls on this form, so that a second one can see that the question is already
  // open.
  let isAsking = false

  const form = {
    findRecipient: (code: string | undefined): Option | undefined => recipients().find((entry) => entry.code === code),

    /** The one that is being chosen, else the one that the server has. */
    getRecipient: (): Option | undefined =>
      (job._noop.recipient as Option | undefined) ?? form.findRecipient(job.record.distribution_option),

    changeRecipient: (recipient: Option): Promise<unknown> =>
      runForUser(services, async () => {
        // Set before the request, so that the new choice shows at once. The finally below takes it
        // away again, whether the request succeeds or not.
        job._noop.recipient = recipient
        try {
          await job.updateDistributionOption(recipient.code)
          // Written only once the update has gone through, so a failed choice does not change the
          // name on the record.
          job.record.distribution_option_value = recipient.value
        } catch (failure) {
          // A request without an answer may have arrived all the same.
          job.init().catch(console.warn)
          // Thrown on so that runForUser learns of it. The init above is not awaited, and its own
          // failure is merely logged, so it cannot take the place of this one.
          throw failure
        } finally {
          delete job._noop.recipient
        }
      }),

    isDorozoduWithDEVKModuleRecipient: (): boolean => job.record.recipient_id === 'devkmodule',
    openDEVKPortal: (): void => void documentViewer.openInAppBrowser(config.insurerPortal),

    /** Both the answer and the event lead here; the second question must not lie on top of the first. */
    async onFinishingDEVKModuleDorozoduJob(): Promise<void> {
      if (isAsking || !form.isDorozoduWithDEVKModuleRecipient()) return
      // No await lies between the check and this line, so two calls close together cannot both get
      // through.
      isAsking = true
      const buttons = {
        ok: { text: 'distribution.dorozodu.devkmodule.finish_in_portal.devk_portal' },
        cancel: { text: 'distribution.dorozodu.devkmodule.finish_in_portal.not_now' },
      }
      const answer = await messageService.confirm(
        'distribution.dorozodu.devkmodule.finish_in_portal.title',
        'distribution.dorozodu.devkmodule.finish_in_portal.text',
        { buttons },
      )
      isAsking = false
      if (answer === 'USER_OK') form.openDEVKPortal()
    },
  }
  installHooks(job, isIOS, () => void form.onFinishingDEVKModuleDorozoduJob())
  return form
}
