import { textBlocksWidgetName, type CaseImageSettings } from '../../richText/config.ts'
import type { TextBlocksService } from '../case/textBlocks/textBlocksService.ts'
import { accepted } from '../distribution/accepted.ts'
import type { DistributionTextBlock, DocumentIds, DocumentsService } from '../distribution/documentsService.ts'
import { clone } from '../entities/paths.ts'
import type { MediaServices } from '../media/services.ts'
import type { Services } from '../services.ts'
import { waitFor } from '../shell/waitFor.ts'
import { keptText } from './keptText.ts'
import type { createRichTextConfigService } from './qvRichTextConfigService.ts'
import type { createRichTextConfigFactory } from './richTextConfigFactory.ts'

type Needs = Pick<Services, 'messageService' | 'navigation' | 'state' | 'storage'> &
  Pick<MediaServices, 'caseMediaService' | 'mediaHelper'> & {
    documentsService: DocumentsService
    textBlocksService: TextBlocksService
    qvRichTextConfigService: ReturnType<typeof createRichTextConfigService>
    richTextConfigFactory: ReturnType<typeof createRichTextConfigFactory>
  }

interface TextEditOptions {
  /** Message key or finished text. */
  title?: string
  /** Tells several texts of one page apart on the device. */
  keptAs?: string
}

const onlyText = 'text'

/**
 * Opens texts in the editor. OK stores through `saveFn`, as the editor's save button does, and closes only when that has worked; so
 * `saveFn` gives the server's answer or rejects, and the opener has nothing left to store.
 */
export class TextEditModalService {
  readonly #needs: Needs

  constructor(needs: Needs) {
    this.#needs = needs
  }

  /** Whether the device holds a text of this page that the server lacks; a document's text goes by the document's id. */
  hasKeptText(name = onlyText): boolean {
    return keptText(this.#needs, name).find() !== undefined
  }

  /** Resolves with the text after OK, else with nothing. */
  openTextEditModal(
    text: string | null | undefined,
    options: TextEditOptions | undefined,
    saveFn: (html: string) => unknown,
  ): Promise<string | undefined> {
    const { title = 'editor.title.text', keptAs = onlyText } = options ?? {}
    return this.#needs.messageService.editRichText({
      title,
      text: text ?? '',
      editorOptions: this.#needs.richTextConfigFactory.create().disableSpellChecker().make(),
      kept: keptText(this.#needs, keptAs, title),
      store: (html) => saveFn(html),
    })
  }

  /** Resolves with the edited record after OK, and rejects when it can't be loaded. After Cancel it never settles. */
  async openTextBlockEditModal(
    ...[caseId, participantId, jobId, documentId, saveFn]: [...DocumentIds, (block: DistributionTextBlock) => unknown]
  ): Promise<DistributionTextBlock> {
    const { documentsService, messageService, state } = this.#needs
    const title = 'editor.title.letter'
    const kept = keptText(this.#needs, documentId, title)
    const [{ data: block }, editorOptions] = await waitFor(state, () =>
      Promise.all([
        documentsService.getDistributionTextBlocks(caseId, participantId, jobId, documentId).then(accepted),
        this.#letterOptions(caseId),
      ]),
    )
    const edited = (content: string): DistributionTextBlock => ({ ...clone(block), content })
    const html = await messageService.editRichText({
      title,
      text: block?.content ?? '',
      editorOptions,
      kept,
      store: (content, isFinal) => saveFn(isFinal ? edited(content) : { content }),
    })
    return html === undefined ? new Promise(() => {}) : edited(html)
  }

  async #letterOptions(caseId: string) {
    const { textBlocksService, richTextConfigFactory, qvRichTextConfigService: plugins } = this.#needs
    const [caseData, freeTextBlocks, photos] = await Promise.all([
      textBlocksService.getTextBlocksFieldsTranslated(),
      textBlocksService.getFreeTextBlocks(),
      // A letter can be written without them.
      this.#photosOf(caseId).catch((error: unknown) => void console.warn('No photos for the letter', error)),
    ])
    const known = plugins.CONST.EXTERNAL_RESOURCE
    const blocks = plugins.preparePluginSettings_CaseDistributionTextBlocksCombo(freeTextBlocks.data)
    const builder = richTextConfigFactory
      .create()
      .disableSpellChecker()
      .addPlugin(known.CASE_DATA_VAR_WIDGET, plugins.preparePluginSettings_CaseDataVarWidget(caseData))
      .addPlugin(known.CASE_TEXT_BLOCKS, blocks)
      .addPlugin(textBlocksWidgetName, '', blocks)
      .addPlugin(known.HORIZONTAL_SEPARATOR)
    if (photos) builder.addPlugin(known.CASE_IMAGE_WIDGET, photos)
    return builder.make()
  }

  async #photosOf(caseId: string): Promise<CaseImageSettings> {
    const { caseMediaService, mediaHelper } = this.#needs
    const listing = await caseMediaService.getFiles(caseId)
    const photos = listing.find(({ name }) => name === 'PHOTO')?.filesMetadata.filter(({ link }) => link) ?? []
    return {
      thumbnails: photos.map((photo) => mediaHelper.getFileThumbnailUrl(photo, 640, 480)!),
      fullsize: photos.map(({ link }) => link!),
      description: photos.map(({ description }) => description ?? ''),
    }
  }
}
