import type { AppVariantService } from '../shell/clientSettings.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { Option, OptionLists, ResultCodeEnvelope } from '../shell/types.ts'
import { menuEntries, type MenuEntry } from './menuEntries.ts'
import { CONST, listIds } from './optionListIds.ts'
import { allTyreOptions, tyreOptions, type FrontEndSettings } from './tyreOptions.ts'

/** Option lists by their ids. The two named like a group of lists come only from a device's store. */
interface OptionListsAnswer extends ResultCodeEnvelope {
  settingsDataMap: OptionLists
  vehicleEditBoxes?: OptionLists
  valuationEditBoxes?: OptionLists
}
export interface AllOptions {
  options: Record<'settingsDataMap' | 'vehicleEditBoxes' | 'valuationEditBoxes', OptionLists>
}
interface ContentAnswer<Content> extends ResultCodeEnvelope {
  content: Content
}

interface Needs {
  server: ServerRequests
  i18nService: Pick<I18nService, 'getLocale' | 'translate'>
  appVariantService: Pick<AppVariantService, 'isVariant' | 'VARIANT_BRENNA'>
  config: { vehicleEditBoxes: string; valuationEditBoxes: string }
}

/** Gives the service its list ids as members: `settingsService.CLAIM_TYPES`. */
const ListIds = function (this: object) {
  Object.assign(this, listIds)
} as unknown as new () => typeof listIds

/** The client's settings on the server, above all the option lists of the fields. */
export class SettingsService extends ListIds {
  readonly CONST = CONST
  readonly FE_SETTINGS: FrontEndSettings
  readonly #needs: Needs
  /** Single lists and settings stay in the locale of the app's start. */
  readonly #startLocale: string

  constructor(needs: Needs) {
    super()
    this.#needs = needs
    this.#startLocale = needs.i18nService.getLocale()
    this.FE_SETTINGS = allTyreOptions(needs.i18nService.translate)
  }

  list(): Promise<unknown[]> {
    return this.#needs.server.get('settings')
  }

  view(id: string): Promise<{ settingsDataList: Option[] }> {
    return this.#needs.server.get('settings', { id, locale: this.#startLocale })
  }

  getSingle(id: string): Promise<{ content: { value: unknown } }> {
    return this.#needs.server.get('setting', { id, locale: this.#startLocale })
  }

  /** One list or several, their ids joined by ",". */
  comboList(sections: string): Promise<OptionListsAnswer> {
    return this.#needs.server.get('multisettings', { sections, locale: this.#needs.i18nService.getLocale() })
  }

  /** Everything that pages need of the lists without a connection. */
  async getAll(): Promise<AllOptions> {
    const { config } = this.#needs
    const [general, vehicle, valuation] = await Promise.all([
      this.comboList(Object.values(CONST).join(',')),
      this.comboList(config.vehicleEditBoxes),
      this.comboList(config.valuationEditBoxes),
    ])
    return {
      options: {
        settingsDataMap: general.settingsDataMap,
        vehicleEditBoxes: vehicle.vehicleEditBoxes ?? vehicle.settingsDataMap,
        valuationEditBoxes: valuation.valuationEditBoxes ?? valuation.settingsDataMap,
      },
    }
  }

  async mapPaintBoxesOptions(ids: string): Promise<{ comboBoxes: OptionLists }> {
    const { settingsDataMap } = await this.comboList(ids)
    return { comboBoxes: settingsDataMap }
  }

  getPaintMethods(caseId: string, signal?: AbortSignal): Promise<ContentAnswer<unknown>> {
    return this.#needs.server.get('paintMethods', { caseId }, { signal })
  }

  getPaintMethodsPhantom(caseId: string, signal?: AbortSignal): Promise<ContentAnswer<unknown>> {
    return this.#needs.server.get('paintMethodsPhantom', { caseId }, { signal })
  }

  getAvailablePaintMethods(caseId: string): Promise<ContentAnswer<unknown>> {
    return this.#needs.server.get('lacquerMethods', { caseId })
  }

  getUsersForOffice(officeId: string): Promise<ContentAnswer<Option[]>> {
    return this.#needs.server.get('officeUsers', { officeId })
  }

  /** The users of the case's office. */
  getCaseUsersForOffice(caseId: string, signal?: AbortSignal): Promise<ContentAnswer<Option[]>> {
    return this.#needs.server.get('caseOfficeUsers', { caseId }, { signal })
  }

  /** Position of the last option with this number as its code, or false. */
  getComboIndexByCode(options: { code: string | number }[], code: string | number): number | false {
    const wanted = wholeNumber(code)
    const index = options.findLastIndex((option) => wholeNumber(option.code) === wanted)
    return index === -1 ? false : index
  }

  getFESettings(): FrontEndSettings {
    return tyreOptions(this.#needs.i18nService.translate)
  }

  getMenuOptions(): MenuEntry[] {
    const { appVariantService } = this.#needs
    if (appVariantService.isVariant(appVariantService.VARIANT_BRENNA)) return []
    return [menuEntries.dashboard, menuEntries.settings, menuEntries.information, menuEntries.logout]
  }
}

/** Not a number stays unequal to everything, also to itself. */
const wholeNumber = (code: string | number): number => Number.parseInt(String(code), 10)
