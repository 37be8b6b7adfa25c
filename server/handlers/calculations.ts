/*
 * Calculates a case and serves what goes with the result: PDF report and protocol, their links,
 * the contract number, account data for a device and notes on repairs. An amount takes its way
 * through the contract in the store: calculateCase brings the contract up to the rates of the
 * calculation, has it recalculated and writes amounts, wages and parameters back into the
 * calculation. The documents are printed from that contract, not from the calculation alone. A
 * link is given only for a calculation marked as calculated, and the file name in it later decides
 * which document getDocument prints.
 */
import { calculate } from '../calculation/calculate.ts'
import { fillParameters, takePaintType, takeTimeUnits, wagesFor } from '../costRates/caseRates.ts'
import { calculationEquipmentOf } from '../documents/equipment.ts'
import { outdatedNotice } from '../documents/outdatedNotice.ts'
import { FileAnswer, languageOf, ok, Refusal, type Call, type Handlers } from '../handler.ts'
import { page } from '../htmlPage.ts'
import { offlineService } from '../offlineService.ts'
import { accountOf } from '../offlineService/accounts.ts'
import { contractOf, contractWithRates } from '../offlineService/contractOfCalculation.ts'
import { recalculateContract } from '../offlineService/contracts.ts'
import { endFollowing } from '../contracts/ratesOfCalculation.ts'
import { pdfAnswer } from '../pdf/document.ts'
import { documentOf, printProducts, productOfResult } from '../print/products.ts'
import { separateGlassOf } from '../print/separateGlass.ts'
import { withDoubts } from '../results/doubts.ts'
import { writeAmounts } from '../results/takeCalculation.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { usualVatOf } from '../samples/profiles.ts'
import { wordingIn } from '../vehicleCatalogue/types.ts'
import { catalogue } from '../vehicleCatalogue/vehicles.ts'
import { inLanguage } from '../vehicleCatalogue/wordings.ts'
import { caseOf } from './cases/access.ts'
import { calculationOf, change } from './cases/calculations.ts'
import { writtenIn } from '../language.ts'

/**
 * Changes the given calculation in place, and callers may rely on that: the hail import passes its
 * new calculation and ignores what is returned. Without a third argument the calculation that the
 * request means is taken.
 */
export function calculateCase(
  call: Call,
  record: CaseRecord,
  calculation: Calculation = calculationOf(call, record),
): Calculation {
  // One begun with another is left out, just as newCalculation returns before this step for it.
  if (!calculation.begun_with) takePaintType(calculation, record.vehicle_data.vehicle_vin)
  const before = contractWithRates(call.world.store, record, calculation)
  endFollowing(call.world.store, record, calculation)
  // Only the id of the earlier contract is used; everything below reads the recalculated one.
  const contract = recalculateContract(call.world.store, before.id)
  // The record at hand is stored after this, over the one that the contract has written to.
  writeAmounts(call.world.store, record, calculation, contract)
  takeTimeUnits(calculation, contract)
  // Replaces all wages at once. The hail import therefore empties them only after this function,
  // or they would be filled again here.
  calculation.repair_wages = wagesFor(calculation, contract.costRateFactors)
  fillParameters(calculation, contract.costRateFactors, usualVatOf(contract))
  // The empty equipment belongs to the answer alone: it is put on a shallow copy, so the
  // calculation in the record does not get it.
  return { ...calculation, equipment: { zav_exclusions: [] } }
}

/** By the language that they are written in, the case's own. */
const documentNames = {
  en: { report: 'calculation.pdf', protocol: 'calculation-protocol.pdf' },
  de: { report: 'Kalkulation.pdf', protocol: 'Kalkulationsprotokoll.pdf' },
}

function documentAnswer(call: Call, document: 'report' | 'protocol') {
  const record = caseOf(call)
  const filename = documentNames[writtenIn(record.locale.language)][document]
  const { id, calculated } = calculationOf(call, record)
  // No refusal but an ordinary answer with status 200, so the caller has to look at the
  // resultCode.
  if (!calculated) return { resultCode: 'DocumentNotAvailable', responseStatus: 200 }
  const link = `/api/vehicles/${record.id}/calculations/${id}/documents/${filename}`
  return { resultCode: 'DocumentReady', responseStatus: 200, content: { filename, link } }
}

async function getDocument(call: Call): Promise<FileAnswer> {
  const asked = caseOf(call)
  const language = writtenIn(asked.locale.language)
  const record = inLanguage(asked, language)
  const calculation = calculationOf(call, record)
  const contract = contractOf(call.world.store, record, calculation)
  // A result that the contract already holds is printed as it is; only null or undefined leads to
  // a calculation here.
  const costs = contract.result ?? calculate(contract)
  // Compared with the names in both languages, so an older link still works after the case has
  // changed its language: Kalkulationsprotokoll.pdf gives the protocol of an English case, in
  // English. Any other name gives the report.
  const isProtocol = Object.values(documentNames).some(({ protocol }) => protocol === call.parameters.filename)
  const product = printProducts[isProtocol ? 'CalculationProtocolReportPP' : 'CalculationResultCommonReportPP']
  const withPartNumbers = calculation.additional_parameters.printETN === true
  // Separate glass results go only into the report, where each adds a product of its own after the
  // main one.
  const results = isProtocol ? [] : separateGlassOf(contract, calculation)
  const job = { store: call.world.store, contract, costs, results, language, withPartNumbers }
  const document = await documentOf([product, ...results.map(({ type }) => productOfResult[type])], job)
  // Equipment goes to the end of the first section and the notice below to its beginning. Both
  // need a document with at least one section.
  document.sections[0]!.content.push(...calculationEquipmentOf(record, calculation, language))
  // The product says itself what else speaks against its amounts.
  document.sections[0]!.content.unshift(...outdatedNotice(record, contract, language, ['outdated', 'noPaintType']))
  return pdfAnswer({ ...document, reference: record.admin_data.case_no })
}

/** The account with which a device asks for contracts, and where. */
function credentials({ headers, session, world }: Call, { client_id }: CaseRecord) {
  const account = accountOf(world.store, client_id, session.userId)
  const { customerNumber, customerLogin, password, interfacePartnerNumber, interfacePartnerSignature } = account
  // The host gets the first segment of the service path: '/a/b' splits into '', 'a' and 'b', so
  // 'a' is appended.
  return {
    protocol: headers['x-forwarded-proto'] ?? 'http',
    host: `${headers.host}/${offlineService.serviceURL.split('/')[1]}`,
    customerNumber,
    customerLogin,
    customerSignature: interfacePartnerSignature,
    password,
    interfacePartnerNumber,
    productVariant: 'pellucor',
  }
}

/** Notes for everybody who repairs cars of this manufacturer. */
function manufacturerInfo({ parameters }: Call): FileAnswer {
  // The code in the address is text, so the one in the catalogue is made text too; a number would
  // never be strictly equal to it.
  const known = catalogue.find(
    ({ vehicle_manufacturer }) => String(vehicle_manufacturer.code) === parameters.zavManCode,
  )
  if (!known) throw new Refusal(404, { resultCode: 'ManufacturerNotFound' })
  const name = wordingIn('en', known.vehicle_manufacturer.name)
  const notes = [
    'Lift the car only at the four marked points of the sills.',
    'Disconnect the battery before you work on airbags or belt tensioners.',
    'Calibrate the front camera after every new windscreen.',
    'Bonded panels need 24 hours before the car may be driven.',
  ]
  return new FileAnswer(
    new TextEncoder().encode(page(`${name}: notes on repairs`, `<ul><li>${notes.join('</li><li>')}</li></ul>`)),
    'text/html; charset=utf-8',
  )
}

/** Calculating a case, and what the part selection needs for it. */
export const repairCalculationHandlers: Handlers = {
  caseCalculationContract: {
    POST: (call) => {
      const contract = change(
        call,
        (record) => contractWithRates(call.world.store, record, calculationOf(call, record)),
        'contract',
      )
      return { responseStatus: 200, zavContractNumber: contract.id }
    },
  },
  caseCalculationsCalculate: {
    // The calculation runs first, as an argument, so withDoubts sees the record with its new
    // amounts.
    PUT: (call) =>
      ok({
        content: change(call, (record) =>
          withDoubts(call.world.store, record, calculateCase(call, record), languageOf(call)),
        ),
      }),
  },
  caseCalculationDocumentUrl: { GET: (call) => documentAnswer(call, 'report') },
  caseCalculationProtocolUrl: { GET: (call) => documentAnswer(call, 'protocol') },
  caseCalculationDocuments: { GET: getDocument },
  zavManufacturerInfo: { GET: manufacturerInfo },
  caseZavCredentials: {
    GET: (call) => ok({ content: credentials(call, caseOf(call)) }),
  },
  caseWageLevels: {
    GET: (call) => {
      // The levels are the same for every case; the call is there so that a case which caseOf
      // refuses gets no answer.
      caseOf(call)
      return ok({ content: { MECHANIC: '1-2', CARBODY: '1-2', ELECTRIC: '1' } })
    },
  },
}
