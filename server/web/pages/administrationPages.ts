/*
 * Defines the five administration pages: rate sets, insurances, company data, delta update and
 * print layouts. All spread `forAssessors`, so they share the menu, the audience and one save
 * button. Their `data` functions start from the company of the call, its home country or its home
 * set and shape this for the page's component; the last two pages leave that to functions of other
 * modules.
 */
import type { CompanyData, RateSetsData } from '../../../www/zod/mervalo/administration/records.ts'
import { setRateData, setRows } from '../../costRates/setRecords.ts'
import { insurances } from '../../samples/companies.ts'
import { countries } from '../../samples/profiles.ts'
import { companyOf, homeCountryOf, homeSetOf } from '../company.ts'
import { deltaComponent, deltaUpdateData } from '../components/deltaUpdateTaskConfigPage.ts'
import { layoutAdminDataOf } from '../printLayouts.ts'
import type { WebPage } from '../webPage.ts'

/**
 * Each page spreads this first, so a key that a page states itself would win over the one here.
 */
const forAssessors = {
  menu: 'administration',
  audience: 'assessor',
  buttons: () => [
    { id: 'saveButton', classes: 'webButtonMain', title: 'common.btn.save', click: ['administration.save'] },
  ],
} satisfies Partial<WebPage>

export const administrationPage: WebPage = {
  ...forAssessors,
  title: 'mervalo.lbl.menu.rateSets',
  component: 'vehicleRepair.administrationPage',
  // `jsFactor` goes to the page along with the chapter, while the rows of the chapter come from
  // `costRateContexts` below.
  chapters: () => [{ id: 'costRatesContextChapter', title: 'vehicleRepair.lbl.setsOfCountry', jsFactor: 'context' }],
  data(call): RateSetsData & { costRateFactors: object } {
    const home = homeCountryOf(call)
    const names = new Intl.DisplayNames(call.language, { type: 'region' })
    // The home country leads the list. It is taken out of the rest by identity, so it must be the
    // very object from `countries`; an equal copy would show up twice.
    const offered = [home, ...Object.values(countries).filter((country) => country !== home)]
    return {
      costRateFactors: {},
      costRateContexts: setRows(call, call.conversation.clientId, home.iso),
      licensedCountries: offered.map(({ code, iso }) => ({ key: code.trim(), value: names.of(iso)! })),
      isSwitzerland: home.iso === 'CH',
    }
  },
}

export const adminPage: WebPage = {
  ...forAssessors,
  title: 'mervalo.lbl.menu.insurances',
  component: 'vehicleRepair.adminPage',
  chapters: () => [{ id: 'pnlDefaultGDVSettings' }],
  data(call) {
    const { sendsToGdv } = companyOf(call)
    // Each row is copied before `kzGdv` is set, because `insurances` is shared by all companies
    // while the flag depends on the company of this call.
    return { insuranceData: insurances.map((row) => ({ ...row, kzGdv: sendsToGdv.includes(row.lnr) })) }
  },
}

export const companyDataPage: WebPage = {
  ...forAssessors,
  title: 'mervalo.lbl.menu.companyData',
  component: 'vehicleRepair.companyDataPage',
  // The third chapter depends on the home set just as `data` below does. Both conditions must stay
  // the same, or the chapter would appear without its rates.
  chapters: (call) => [
    { id: 'companyDataChapter', title: 'vehicleRepair.lbl.companyChapter' },
    { id: 'contactsChapter', title: 'vehicleRepair.lbl.contactsChapter' },
    ...(homeSetOf(call)
      ? [{ id: 'costRatesCalculationChapter', title: 'vehicleRepair.lbl.defaultCalculationChapter' }]
      : []),
  ],
  data(call): CompanyData {
    const { fields, contacts } = companyOf(call)
    const set = homeSetOf(call)
    // Without a home set the page still gets fields and contacts. The factors are an empty object
    // then, and `additionalData` is missing.
    if (!set) return { ...fields, contacts, costRateFactors: {} }
    const { costRateFactors, additionalData } = setRateData(call, set)
    // Of the set's factors only `CalculationFactor` is passed on. `hierarchyLevel` has to come
    // after the spread, since it overwrites the value from the set.
    return {
      ...fields,
      contacts,
      costRateFactors: { CalculationFactor: costRateFactors.CalculationFactor },
      // What is inherited and locked is decided on the page of the sets.
      additionalData: { ...additionalData, hierarchyLevel: undefined },
    }
  },
}

export const deltaUpdateTaskConfigPage: WebPage = {
  ...forAssessors,
  title: 'vehicleRepair.lbl.deltaupdate.title',
  component: deltaComponent,
  chapters: () => [{ id: 'pnlDeltaUpdate', title: 'vehicleRepair.lbl.deltaupdate.chapter' }],
  data: deltaUpdateData,
}

export const layoutAdminPage: WebPage = {
  ...forAssessors,
  title: 'mervalo.lbl.menu.printLayouts',
  component: 'vehicleRepair.layoutAdminPage',
  chapters: () => [
    { id: 'printProducts', title: 'printSrv.lbl.layouts.products' },
    { id: 'printLayouts', title: 'printSrv.lbl.layouts.ofCalculation' },
  ],
  data: layoutAdminDataOf,
}
