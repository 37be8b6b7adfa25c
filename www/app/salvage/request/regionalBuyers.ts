/*
 * Reads and changes what the regional market holds: the template of the letter, the mail and the
 * chosen buyer groups. The market is computed from the held salvage, and without one the saving
 * methods do nothing. Both dialogs go through askUntilSaved, which gets one function that asks and
 * one that saves.
 */
import { computed, ref } from 'vue'
import type { TemplateRecord } from '../../distribution/records.ts'
import { keptDraft } from '../../fields/keptDraft.ts'
import type { Option } from '../../shell/types.ts'
import { SalvageMarket } from '../entities/salvageMarket.ts'
import type { SalvageServices } from '../services.ts'
import type { AskUntilSaved } from '../tab/dialogEntries.ts'
import type { HeldSalvage } from '../tab/salvageRecord.ts'
import type { EnteredMail, MailHead, SalvageSteps } from '../tab/steps.ts'

const category = 'CORRESPONDENCE'

const mailMembers = ({ cc, bcc, subject, body }: EnteredMail) => ({
  mail_cc: cc,
  mail_bcc: bcc,
  mail_subject: subject,
  mail_body: body,
})

interface Needs extends Pick<SalvageSteps, 'askForMail'> {
  salvageBuyerGroups: Option[]
  askUntilSaved: AskUntilSaved
}

/** Who gets the mail to the regional buyers, what it says, and which letter goes with it. */
export function createRegionalBuyers(services: SalvageServices, held: HeldSalvage, needs: Needs) {
  const { documentsService, documentViewer, messageService, salvageService, server } = services
  const { caseId, salvage, salvageData } = held
  const { askForMail, askUntilSaved, salvageBuyerGroups } = needs
  const regionalMarket = computed(() => salvage.getMarkets()?.getRegionalMarket())
  const attachmentTemplates = ref<TemplateRecord[]>([])

  async function populateAttachmentTemplates(): Promise<void> {
    // Only the first group of the answer is used. If there is none, the present list stays.
    const [first] = (await documentsService.getTemplatesFromCategory(category)).content
    if (first) attachmentTemplates.value = first.entries
  }

  /** Without a template the mail goes without a letter. */
  const saveRegionalBuyerTemplate = async (template: TemplateRecord | undefined) =>
    regionalMarket.value?.patchProperties({
      template_code: template?.key ?? '',
      template_value: template?.display_name ?? '',
    })

  async function editRegionalBuyerSettings(): Promise<void> {
    // Taken once, so that the dialog, saveFn and the final patch all concern the same market, even
    // if the computed one changes meanwhile.
    const market = regionalMarket.value
    if (!market) return
    const saveFn = (mail_body: string) => market.patchProperties({ mail_body })
    const kept = keptDraft<MailHead>(services, 'mail', 'salvage.regional')
    // When asked again, the form gets the typed mail laid over the market's data in a new
    // SalvageMarket, so the market itself does not take on values that were not saved.
    const showing = (mail?: EnteredMail): SalvageMarket =>
      mail ? new SalvageMarket(salvageService, { ...market.data, ...mailMembers(mail) }, caseId) : market
    await askUntilSaved<EnteredMail>(
      (again) => askForMail({ regionalMarket: showing(again), salvageData, saveFn, kept }),
      (mail) => market.patchProperties(mailMembers(mail)).then(kept.drop),
    )
  }

  async function openSalvageBuyerModal(): Promise<void> {
    const market = regionalMarket.value
    if (!market) return
    // The first time, the ticks come from the stored groups, afterwards from the choice passed in.
    // They are matched by code, so a group's wording may differ.
    async function ask(chosen = market!.data.selected_buyers ?? []): Promise<Option[] | undefined> {
      const groups = salvageBuyerGroups.map((group) => ({
        ...group,
        selected: chosen.some(({ code }) => code === group.code),
      }))
      const answer = await messageService.openCheckboxedOptionsDialog(
        'case.edit.salvage.SalvageBuyerList',
        '',
        groups,
        'value',
        true,
      )
      // Cancelling gives undefined, unticking every group gives [], which is a choice of its own.
      // The selected flag is taken off again: with regional unticked and national ticked,
      // [national] without the flag is saved.
      return answer === 'USER_CANCEL' ? undefined : answer.flatMap(({ selected, ...group }) => (selected ? group : []))
    }
    await askUntilSaved<Option[]>(ask, (choice) => market.patchProperty('selected_buyers', choice))
  }

  const rb_preview = (templateKey: string): void =>
    void documentViewer.openFileByUrl(
      server.resolve(salvageService.getDocumentPreviewUrl(caseId, category, templateKey)),
    )

  return {
    regionalMarket,
    attachmentTemplates,
    populateAttachmentTemplates,
    saveRegionalBuyerTemplate,
    editRegionalBuyerSettings,
    openSalvageBuyerModal,
    rb_preview,
  }
}
