import { dataAddressOf } from '../../global/dataAddress.ts'
import { markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'

const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']

export function sizeText(bytes: number): string {
  const power = bytes === 0 ? 0 : Math.floor(Math.log2(bytes) / 10)
  return `${Number((bytes / 1024 ** power).toFixed(2))} ${units[power]}`
}

export const isPicture = (dataUrl: string): boolean => dataUrl.startsWith('data:image')

/** Stored progress may name any address; only a file's own content is offered. */
export const downloadLink = (dataUrl: string, name = ''): Markup | false =>
  dataUrl.startsWith('data:') &&
  markup`<a class="dwFileLink" href="${dataUrl}" download="${name}">${message('decisionWizard.lbl.fileDownload')}</a>`

/** Null when the file can't be read, of which the user has been told. */
export const readDataUrl = (file: File): Promise<string | null> =>
  dataAddressOf(file).catch(() => {
    zavInstance.showExceptions(message('decisionWizard.lbl.fileUnreadable'), file.name)
    return null
  })
