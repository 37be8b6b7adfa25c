/** The texts that explain equipment packages. They are markup, and descriptions come from the server or a user. */
import type { MessageService } from '../../dialogs/messageService.ts'
import type { I18nService } from '../../shell/i18nService.ts'

/** The app's services will do. */
export interface PackageInfoNeeds {
  messageService: Pick<MessageService, 'error'>
  i18nService: Pick<I18nService, 'translate'>
}

const escaped = (text: string): string => text.replaceAll(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

export function packageInfoRow(isTitle: boolean, isSeparated: boolean, text: string): string {
  const classes = ['equipment-package-info-row', isTitle && 'title', isSeparated && 'separated', 'margin-left-15']
  return `<div class="${classes.filter(Boolean).join(' ')}">${escaped(text)}</div>`
}

/** Sections without rows are left out. A section's `title` is a message key. */
export function showPackageDialog(
  { messageService, i18nService }: PackageInfoNeeds,
  title: string,
  sections: { title: string; rows: string[] }[],
): void {
  const text = sections
    .filter(({ rows }) => rows.length > 0)
    .map(
      (section) =>
        packageInfoRow(true, true, i18nService.translate(section.title) + i18nService.translate('common.colon')) +
        section.rows.join(''),
    )
    .join('<br>')
  void messageService.error(title, text, undefined, { bindHtml: true })
}
