/*
 * Wires the editor area: its two configuration services need just the translations, while the
 * modal service also draws on distribution, media and text blocks.
 */
import { withTextBlocks } from '../case/textBlocks/services.ts'
import { withDistribution } from '../distribution/services.ts'
import { withMedia } from '../media/services.ts'
import { areaServices } from '../shell/areaServices.ts'
import { createRichTextConfigService } from './qvRichTextConfigService.ts'
import { createRichTextConfigFactory } from './richTextConfigFactory.ts'
import { TextEditModalService } from './textEditModalService.ts'

export const withEditor = areaServices((common) => {
  const { i18nService } = common
  const own = {
    qvRichTextConfigService: createRichTextConfigService(i18nService),
    richTextConfigFactory: createRichTextConfigFactory(i18nService),
  }
  const others = withDistribution(withMedia(withTextBlocks(common)))
  // `own` is spread last, so its members win over equal names from the other areas.
  return { ...own, textEditModalService: new TextEditModalService({ ...others, ...own }) }
})
