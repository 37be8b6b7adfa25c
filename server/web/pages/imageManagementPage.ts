/*
 * Describes a bare page for a contract's images, which hands on the `group` of the address if
 * there is one.
 */
import type { ImagePageData } from '../../../www/zod/zaziduvarureriv/page/imageManagementPage.ts'
import type { WebPage } from '../webPage.ts'

export const imageManagementPage: WebPage = {
  title: 'imageeditor.title',
  component: 'images.imageManagementPage',
  needsContract: true,
  isBare: true,
  data: ({ parameters }): ImagePageData => ({ group: parameters.get('group') ?? undefined }),
}
