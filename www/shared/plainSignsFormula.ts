/** Text copied from a mail, PDF or table has signs that look like others or like nothing, and by which no search finds it. */
export const withPlainSigns = (text: string): string =>
  text
    .replaceAll(/\p{Cf}/gu, '')
    .replaceAll(/[\p{Pd}\u2212]/gu, '-')
    .replaceAll(/^\s+|[^\S ]+$/g, '')
    .replaceAll(/\s/g, ' ')
