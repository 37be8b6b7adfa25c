/*
 * Holds what the form of a mail needs: whether it has an address, storing the addresses,
 * suggestions for them, and editing the body in a dialog. Addresses are separated by commas in the
 * field but by semicolons when stored, so 'a,b' is saved as 'a;b'. Making the form also installs
 * the hooks of the job.
 */
import type { StatusEnvelope } from '../../shell/types.ts'
import { accepted } from '../accepted.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { DistributionServices } from '../services.ts'
import { usesPush } from '../usesPush.ts'
import { savedUnder } from '../../fields/useEdit.ts'
import { installHooks } from './jobHooks.ts'
import { saveOf } from './jobSteps.ts'
import { withEditor } from '../../editor/services.ts'

export function emailForm(services: DistributionServices, job: DistributionJob, isIOS = !usesPush()) {
  const { textEditModalService } = withEditor(services)
  const saveEmailBody = async (html: string) => accepted(await job.storeProperty<StatusEnvelope>('email_body', html))
  installHooks(job, isIOS)
  return {
    isValid: (): boolean => job.email_to !== '',
    storeEmailTo: savedUnder('email_to', (addresses: string) =>
      saveOf(job, 'email_to')(addresses.replaceAll(',', ';')),
    ),
    getEmailSuggestionsFromAddressBook: (search: string) => services.addressBookService.getEmailsSuggestions(search),
    editBody: () =>
      textEditModalService.openTextEditModal(
        job.record.email_body,
        { title: 'distribution.email.body' },
        saveEmailBody,
      ),
    // Asked without an id, unlike the text of a document, which is looked up by the id of that
    // document.
    hasUnsavedBody: (): boolean => textEditModalService.hasKeptText(),
  }
}
