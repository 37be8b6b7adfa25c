import { isNumber } from './digits.ts'
import { reportedFailure } from './requests.ts'

export interface InputChecks {
  /** False only when the server says that the two don't fit. When it can't be asked, the user is told so. */
  verifyVinWithChecksum(vVinToVerify: string, vCheckSumFromUser: string, vComponentName: string): Promise<boolean>
  /** A validation method for a date and a construction time, given in either order: they lie at most a year apart. */
  validateReleaseRestriction(val: string | number, el?: unknown, ct?: string | number | Date | null): boolean
  /** Where a page has it, the dates are held against each other only while it says "APPRAISAL". */
  releaseRestriction?(): string
  /** The markup without whatever could run. The cleaner is fetched when it is first needed. */
  checkXSSAttacks(htmlString: string | null | undefined): Promise<string | undefined>
}

/** Construction times count tenths of a month from the start of 1970. */
const constructionYear = (time: number): number => Math.trunc((time - 1) / 120) + 1970

/** Every date format of the pages writes the year, and nothing else, with four digits. */
const yearOf = (date: string | number | Date): number =>
  date instanceof Date ? date.getFullYear() : Number(/\d{4}/.exec(String(date))?.[0])

export const inputChecks: InputChecks = {
  async verifyVinWithChecksum(vin, checksum, componentName) {
    const reply = await zavInstance
      .ajaxCall<{ checksumVerification?: string }>(
        { componentName, action: 'verifyVinWithChecksum', vin, checksum },
        { url: `${zavInstance.serverBasePath}dispatcher--/model`, dataType: 'json', fail() {} },
      )
      .catch(() => null)
    if (!reply || reportedFailure(reply)) zavInstance.showInfo('common.message.vinNotChecked', true)
    return reply?.checksumVerification !== 'nok'
  },

  validateReleaseRestriction(val, _el, ct) {
    const [date, time] = isNumber(String(val)) ? [ct, val] : [val, ct]
    if (!date || !time || !isNumber(String(time))) return true
    if (zavInstance.releaseRestriction && zavInstance.releaseRestriction() !== 'APPRAISAL') return true
    const year = yearOf(date)
    // Whether a text is a date at all is for the field's other rules.
    return Number.isNaN(year) || Math.abs(year - constructionYear(Number(time))) <= 1
  },

  async checkXSSAttacks(htmlString) {
    if (!htmlString) return undefined
    const { cleanMarkup } = await import('./cleanMarkup.ts')
    return cleanMarkup(htmlString, { isShown: false }).toString().trim()
  },
}
