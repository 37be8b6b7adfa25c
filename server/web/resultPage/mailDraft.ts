interface AttachedFile {
  filename: string
  type: string
  bytes: Uint8Array
}

/** Base64 has no hyphens, so no content can be taken for it. */
const boundary = 'next-part'

const base64Lines = (content: Uint8Array | string): string[] =>
  Buffer.from(content)
    .toString('base64')
    .match(/.{1,76}/g) ?? []

/** In words short enough for a header. Encoded, a line break in the text starts no header of its own. */
const headerText = (text: string): string =>
  (text.match(/.{1,11}/gsu) ?? []).map((piece) => `=?UTF-8?B?${Buffer.from(piece).toString('base64')}?=`).join('\r\n ')

/** A mail file that a mail program opens for writing. */
export const mailDraft = (subject: string, html: string, { filename, type, bytes }: AttachedFile): string =>
  [
    'X-Unsent: 1',
    `Subject: ${headerText(subject)}`,
    'MIME-Version: 1.0',
    `Content-Type: multipart/mixed; boundary="${boundary}"`,
    '',
    `--${boundary}`,
    'Content-Type: text/html; charset=UTF-8',
    'Content-Transfer-Encoding: base64',
    '',
    ...base64Lines(html || '<p></p>'),
    `--${boundary}`,
    `Content-Type: ${type}`,
    'Content-Transfer-Encoding: base64',
    `Content-Disposition: attachment; filename*=UTF-8''${encodeURIComponent(filename)}`,
    '',
    ...base64Lines(bytes),
    `--${boundary}--`,
    '',
  ].join('\r\n')
