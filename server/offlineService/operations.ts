/*
 * Answers the calls of the phone by name, each with the request, the world and the account. The
 * handlers look up the contract by the id in the request, let the modules for work, rates,
 * equipment or preview do the work, and shape the result into the answer. Those that save read the
 * contract beforehand where the answer or the upload record depends on what has changed. Texts
 * follow the language that the request names.
 */
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { type World, languageNamed } from '../handler.ts'
import type { Language } from '../sampleCar/sampleCar.ts'
import { changedFacts } from '../calculation/contractParts.ts'
import { previewOf } from '../calculation/preview.ts'
import { contractRateData, saveFormRates } from './contractRates.ts'
import { paintMethodOf } from '../costRates/rates.ts'
import { rimPicture } from '../sampleCar/rimPicture.ts'
import type { Store } from '../store.ts'
import { rimOf, rimsIn } from '../vehicleCatalogue/rims.ts'
import { settingsOfUser } from './userSettings.ts'
import type { CompanyAccount } from './accounts.ts'
import { withCompanyData } from './companyData.ts'
import { carIn, contractInfo, initialData, paintDataOf } from './contractData.ts'
import { hasDrawings } from '../contracts/otherModel.ts'
import { findContract, listContracts, type Contract } from './contracts.ts'
import { equipmentQuestions, updateEquipment } from './equipmentCheck.ts'
import { findParts } from './partSearch.ts'
import { inPlaceOfEarlier, isOvertaken, noteUpload, type Upload } from './uploads.ts'
import { saveWork, takeOver, withoutRepeated, type SentWork } from './work.ts'

/**
 * Members without a declared type are unknown, so each operation casts or converts those that it
 * reads.
 */
interface Request extends Upload {
  locale?: { language?: string }
  contractId?: number | string
  [member: string]: unknown
}
type Operation = (request: Request, world: World, account: CompanyAccount) => unknown

const languageOf = ({ locale }: Request): Language => languageNamed(locale?.language)

/** The device marks the rim that it finds in the equipment, where the standard one is not listed. */
const withItsRim = (contract: Contract): Contract => ({
  ...contract,
  equipment: [...new Set([...contract.equipment, rimOf(contract)])],
})

/** What the user has chosen on the web holds on the device too. */
function withUserSettings(data: InitialData, store: Store, { userId }: CompanyAccount): InitialData {
  const { chkLacquerAutomatics: lacquerAutomatics } = settingsOfUser(store, userId)
  return { ...data, configurationData: { ...data.configurationData, lacquerAutomatics } }
}

/**
 * Puts together just the sections that the request names. A condition that is false spreads to
 * nothing, so a section that was not asked for is absent from the answer instead of empty.
 */
function contractAnswer(request: Request, store: Store, account: CompanyAccount): Record<string, unknown> {
  const contract = findContract(store, request.contractId)
  // The names come as one text, such as "info,costRates". If it is missing, the set holds only the
  // word "undefined", which matches no section.
  const wanted = new Set(String(request.data).split(','))
  const language = languageOf(request)
  return {
    ...(wanted.has('info') && { info: contractInfo(withItsRim(contract)) }),
    ...(wanted.has('global') && {
      global: withUserSettings(
        withCompanyData(initialData(contract, language), store, contract.clientId),
        store,
        account,
      ),
    }),
    ...(wanted.has('costRates') && { costRatesData: contractRateData(store, contract, language) }),
    ...(wanted.has('contractData') && { contractData: { contractId: Number(contract.id), name: contract.name } }),
    ...(wanted.has('vehicledata') && {
      vehicleDependentData: initialData(contract, language).vehicleDependentData,
    }),
    ...(request.group === 'all' && {
      byGroup: hasDrawings(contract) ? carIn(language, contract.vehicleKey).groups : {},
    }),
  }
}

/** The calls of the phone's part selection by name. */
export const operations: Record<string, Operation> = {
  getProductVersion: () => 'Stand-in 1.0',

  getZidAdOfflineData: (request, { store }, account) => contractAnswer(request, store, account),

  getContractInfoList: (request, { store }, { clientId }) => {
    // The offset counts pages, not contracts: with 20 per page, offset 2 gives the contracts at
    // indexes 40 to 59. A page past the end is an empty list.
    const { numberOfContractsReturned: count = 20, offset: page = 0 } =
      (request.request as { settings?: Record<string, number> } | undefined)?.settings ?? {}
    const contracts = listContracts(store, clientId)
    return contracts.slice(page * count, (page + 1) * count).map(contractInfo)
  },

  saveOfflineModifications: (request, { store }) => {
    // An overtaken upload changes nothing, yet gets the same answer as one that was saved.
    if (isOvertaken(request)) return { success: true }
    const work = request.modifications as SentWork
    // Has to be read ahead of saveWork: repeated positions are told by this state, and noteUpload
    // needs the contract from both sides of the change.
    const before = findContract(store, request.contractId)
    // The positions first take the place of those from an earlier upload, and only then are
    // repeated ones dropped. Work without positions stays without them.
    const positionsData = work.positionsData && withoutRepeated(before, inPlaceOfEarlier(work.positionsData, request))
    // A whole form of rates has a call of its own, which checks it.
    const after = saveWork(store, request.contractId, { ...work, positionsData, costRateFactors: null })
    noteUpload(request, before, after)
    return { success: true }
  },

  saveZidadOfflineCostRates: (request, { store }) => {
    // Read before the rates are saved, for the comparison of paint methods and part facts below.
    const before = findContract(store, request.contractId)
    const language = languageOf(request)
    const contract = saveFormRates(store, request.contractId, request.costRateFactors, language)
    // Paint data goes into the answer only if the saved rates select another paint method.
    const hasOtherMethod = paintMethodOf(before.costRateFactors) !== paintMethodOf(contract.costRateFactors)
    return {
      success: true,
      // The rates name the price list.
      extendedPartInformation: changedFacts(contract, before),
      ...(hasOtherMethod && paintDataOf(contract, language)),
    }
  },

  getCalculationPreview: (request, { store }) => {
    const contract = findContract(store, request.contractId)
    // Enters the unsaved work into the contract in place, so it must come before previewOf, which
    // calculates from that same object.
    takeOver(contract, request.modifications as SentWork)
    return previewOf(contract, languageOf(request))
  },

  getSparePartByEtn: (request, { store }) =>
    findParts(findContract(store, request.contractId), languageOf(request), '2', String(request.searchText ?? '')),

  checkEquipmentOffline: (request, { store }) => ({
    equipmentSelection: equipmentQuestions(
      findContract(store, request.contractId),
      request.processes as string[],
      languageOf(request),
    ),
  }),

  // The equipment comes as JSON text. Anything that cannot be parsed throws here, before
  // updateEquipment is called.
  updateEquipmentOffline: (request, { store }) =>
    updateEquipment(store, request.contractId, JSON.parse(String(request.equipment)), languageOf(request)),

  // Here the locale lies in the nested request, not at the top level where the other operations
  // find it.
  async getVehicleRimImages({ request }) {
    // The pictures are made concurrently, with 0, 5, 10 and so on passed to rimPicture by place in
    // the list.
    const rimImages = rimsIn(languageOf(request as Request)).map(async ({ id, name }, index) => ({
      equipmentNumber: id,
      name,
      imageBase64: await rimPicture(5 * index),
    }))
    // Keeps the order of the rims whichever picture is ready first. If one fails, the whole call
    // fails.
    return { rimImages: await Promise.all(rimImages) }
  },
}
