/** What the address panels do. Ids and row classes begin with the panel's prefix; a panel that is not drawn is no error. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { selectMenu } from '../../../global/widgets/selectMenu.ts'
import { all, byId, setValue, show } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { ContractOpeningData } from '../records.ts'

type CountryMap = ContractOpeningData['countriesIsoMap']

const valueOf = (id: string): string => byId(id)?.value ?? ''

/** The code by which an address names a data country. */
export const addressCountryOf = (dataCountry: string): string =>
  page().shouldGetCountryCodeFromZAV(dataCountry) ? dataCountry : (page().getISOCountryFromZAV(dataCountry) ?? '')

const nameFields = [
  ['txtFirstName', 'txtName1'],
  ['txtLastName', 'txtName2'],
] as const

/**
 * Whatever the target fields hold is overwritten, even by empty text, so this may run only when
 * the title really crosses between person and company. To a company, "Ann" in `txtFirstName` goes
 * to `txtName1`, and `txtFirstName` is left empty.
 */
function moveNames(prefix: string, isToCompany: boolean): void {
  for (const [person, company] of nameFields) {
    const [from, to] = isToCompany ? [person, company] : [company, person]
    setValue(prefix + to, valueOf(prefix + from))
    setValue(prefix + from, '')
  }
}

const zipAfterCity = ['RUS', 'USA', 'IRL', 'GB', 'P']

/** For a panel that has a field for the postcode on either side of the city. */
function alignZip(prefix: string, formerCountry: string): void {
  // The field in use under the former country is the source. Coming from "GB", `txtZip2` is copied
  // to `txtZip1`; coming from "D", `txtZip1` is copied to `txtZip2`. Afterwards both agree,
  // whichever the new country uses.
  const [from, to] = zipAfterCity.includes(formerCountry) ? [2, 1] : [1, 2]
  const [source] = all(`.${prefix}txtZip${from}`)
  if (source) for (const field of all(`.${prefix}txtZip${to}`)) field.value = source.value
}

/**
 * The members are copied into `rules` by spreading, so they reach one another and the shared maps
 * through `page()`. A map assigned to this object later would not reach that copy.
 */
export const addressPanels = {
  /** The print titles by prefix, which each panel enters when it is drawn. */
  titlesCompany: {} as Record<string, string[] | undefined>,
  titlesPersonMr: {} as Record<string, string[] | undefined>,
  titlesPersonMrs: {} as Record<string, string[] | undefined>,
  isoCountryCodes: {} as CountryMap,

  initNameLabels(): void {
    for (const prefix of ['owner', 'opponent'])
      page().changeLabels(byId<HTMLSelectElement>(`${prefix}cboTitle`), prefix)
  },

  changeLabels(select: HTMLSelectElement | null, prefix: string): void {
    // A panel without the select counts as that of a person.
    const isCompany = select?.value === 'titleCompany'
    show(`#${prefix}txtName1Label1, #${prefix}txtName2Label1`, !isCompany)
    show(`#${prefix}txtName1Label2, #${prefix}txtName2Label2`, isCompany)
  },

  onChangeAddressType(prefix: string, isCompany: boolean): void {
    show(`.${prefix}company`, isCompany)
    show(`.${prefix}person`, !isCompany)
    // What is stored and printed can be seen and corrected.
    if (valueOf(`${prefix}txtPhoneOffice`)) show(`.${prefix}officePhone`, true)
  },

  onChangeTitle(prefix: string, selection: string, isManual: boolean, lastValue?: string, onLoad = false): void {
    const isCompany = valueOf(`${prefix}cboTitle`) === 'titleCompany'
    const isInsurer = prefix === 'insurance'
    page().onChangeAddressType(prefix, isCompany)
    show(`.${prefix}insurance`, isInsurer)
    // Must follow `onChangeAddressType`, which shows the company rows when the title is a company;
    // for the insurer they are hidden again. Its names are not moved either.
    if (isInsurer) show(`.${prefix}company`, false)
    else if (isManual && isCompany !== (lastValue === 'titleCompany')) moveNames(prefix, isCompany)
    // Any other title finds no list, and so empties the print title. "titleMr" for "owner" takes
    // the first entry of `titlesPersonMr.owner`, or nothing if that panel entered none.
    const titles = { titleMr: page().titlesPersonMr, titleMrs: page().titlesPersonMrs }[selection]
    if (!onLoad) setValue(`${prefix}cboTitlePrint`, titles?.[prefix]?.[0] ?? '')
  },

  onClickPOBox(prefix: string): void {
    const box = byId(`${prefix}cbPOBox`)
    if (!box) return
    box.value = box.checked ? 'on' : 'off'
    show(`.${prefix}POBox`, box.checked)
    show(`.${prefix}noPOBox, .${prefix}Street`, !box.checked)
    const city = `${prefix}txtCityPOBox`
    // A city already given for the box is kept; only an empty one is filled from the street
    // address.
    if (box.checked) setValue(city, valueOf(city) || valueOf(`${prefix}txtCity`))
    // The country is the same as before; the call is made to copy the postcode to its other field
    // again.
    page().onChangeAddressCountry(prefix, valueOf(`${prefix}cboCountryClient`))
  },

  onChangeAddressCountry(prefix: string, country: string): void {
    // At this point `txtCountryClient` still names the former country, which `alignZip` needs.
    // Written first, the new one could make the wrong postcode field the source.
    alignZip(prefix, valueOf(`${prefix}txtCountryClient`))
    setValue(`${prefix}txtCountryClient`, country)
  },

  initAddressCountries(data: ContractOpeningData): void {
    for (const prefix of ['owner', 'opponent', 'insurance', 'insurant', ...data.allContacts])
      page().initAddressCountry(prefix, data[`${prefix}CpanAdrLkz`])
  },

  initAddressCountry(prefix: string, stored: string | undefined): void {
    const select = byId<HTMLSelectElement>(`${prefix}cboCountryClient`)
    if (!select) return
    select.value = stored || (select.options[0]?.value ?? '')
    selectMenu(select, { change: () => page().onChangeAddressCountry(prefix, select.value) })
    // A value set by script fires no change event, so the handler is called by hand.
    page().onChangeAddressCountry(prefix, select.value)
    const title = valueOf(`${prefix}cboTitle`)
    // Not manual and on load: the rows follow the title, while the names and the stored print
    // title stay as they are.
    page().onChangeTitle(prefix, title, false, title, true)
  },

  initCountriesIsoMap: (map: CountryMap): void => void (page().isoCountryCodes = map),

  /** From the code of a data country to that of an address. */
  getISOCountryFromZAV(country: string): string | undefined {
    // The map is taken from the page data at the first code it lacks. A code that is unknown there
    // too gives undefined, which `addressCountryOf` turns into an empty text.
    if (!page().isoCountryCodes[country]) page().initCountriesIsoMap(contractData().countriesIsoMap ?? {})
    return page().isoCountryCodes[country]
  },

  /** Whether an address names the data country by its own code. */
  shouldGetCountryCodeFromZAV: (country: string): boolean => !['DE', 'ES', 'IT', 'FR'].includes(country),

  // The dialog's module is loaded on demand; a failure to load or to open it is reported.
  doSearchAddress(prefix: string): void {
    import('../addressSearch/dialog.ts').then(({ openAddressSearch }) => openAddressSearch(prefix)).catch(reportFailure)
  },
}
