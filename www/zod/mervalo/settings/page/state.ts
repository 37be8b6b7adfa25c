/** What the files of the settings page share. */
import { pageData } from '../../../global/pageFrame.ts'
import type { Field } from '../../../global/validation.ts'
import type { ZavInstance } from '../../../global/zavInstance.ts'
import type { CustomerChapterId, PageSettingValues, SettingsPageData } from '../records.ts'

export interface SettingsPage extends ZavInstance {
  /** Something was changed since the page was drawn or saved. */
  formChanged: boolean
  activeCountry?: string
  /** False for an invalid form; a failure is shown, and rejects. */
  doSave<Parameters>(
    button: HTMLElement | null,
    chapterId: string | null,
    callback: ((parameters: Parameters) => unknown) | null,
    parameters: Parameters,
    componentName: string,
  ): Promise<boolean>
  toggleEditRight(chapterId: CustomerChapterId, button: HTMLElement): Promise<void>
}

export const componentName = 'vehicleRepair.settingsPage'

export const page = () => zavInstance as SettingsPage
export const data = () => pageData<SettingsPageData>()
export const settings = (): PageSettingValues => data().settings

export const fieldsOf = <Found extends Element = Field>(selector: string): Found[] => [
  ...document.querySelectorAll<Found>(`#settingsForm ${selector}`),
]
export const inputOf = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)

export const isCustomerChapter = (id: string): id is CustomerChapterId => id.startsWith('customer_')

/** For this user. */
export const isLocked = (id: CustomerChapterId): boolean => !settings().isAdmin && settings()[id] === true
