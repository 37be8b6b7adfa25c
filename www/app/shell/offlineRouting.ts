/** The operations of a service that its offline twin answers while the case lies on the device. */
const offlineOperations = {
  CaseService: [
    ...[
      'unlock',
      'getLockData',
      'lock',
      'get',
      'getPart',
      'getSummary',
      'getMemo',
      'patch',
      'getAxles',
      'patchAxles',
      'resetAxles',
    ],
    ...['copyAxleFields', 'copyAxleKind', 'createInspection', 'patchInspection', 'removeInspection', 'getVehicleNotes'],
    ...['addVehicleNote', 'deleteVehicleNote', 'updateVehicleNote', 'getBreadcrumbPages', 'getCasePageUrl'],
  ],
  CaseCalculationsService: ['getCaseCalculations', 'getCalculation', 'patchCalculation'],
  CaseEditService: [
    ...['getCaseEquipment', 'equipmentPatch', 'equipmentAdd', 'equipmentRemove', 'getZavImages', 'getMarketIndexes'],
    ...['getMarketIndexesPhantom', 'getLipkoTires', 'getLipkoTireManufacturers', 'getLipkoTireDimensions'],
    ...['getDamageAreaMetadata', 'getCaseEquipmentManual'],
  ],
  CaseMediaService: [
    ...['getFiles', 'uploadFile', 'uploadFile64', 'updateFile64', 'transferFile', 'getFileUrl', 'updateFileMetadata'],
    ...['deleteFile', 'copyFile'],
  ],
  CaseParticipantsService: [
    ...['getParticipants', 'getParticipant', 'getParticipantTypes', 'getParticipantsByType', 'createParticipant'],
    ...[
      'getParticipantData',
      'updateParticipant',
      'deleteParticipant',
      'getPersons',
      'getPerson',
      'addPerson',
      'updatePerson',
      'deletePerson',
    ],
    ...['getBodyShops', 'getBodyShop', 'addBodyShop', 'updateBodyShop', 'deleteBodyShop'],
  ],
  VehicleIdentificationService: [
    'retrieveClassificationGroups',
    'retrieveClassificationGroupsPhantom',
    'getVehicleFields',
    'init',
  ],
  ValuationService: ['getValuation', 'patch', 'getEquipment', 'equipmentPatch'],
  SalvageService: ['patch'],
  ZAVApiService: ['getCaseWageLevels'],
  OfficeService: ['list'],
  SettingsService: [
    ...['view', 'getAll', 'comboList', 'getPaintMethods', 'getPaintMethodsPhantom', 'getAvailablePaintMethods'],
    'getUsersForOffice',
  ],
} satisfies Record<string, string[]>

export type RoutedService = keyof typeof offlineOperations

/** These give their value at once, online and offline. */
const direct = new Set(['getCasePageUrl', 'getFileUrl'])

type Operation = (...args: unknown[]) => unknown

const originals = new WeakMap<object, Record<string, Operation>>()

/**
 * Makes the service's calls go to the offline twin while the case they are about is stored on the device, also the calls that it makes
 * to itself. Decided anew for each call. Operations that the twin lacks run as they are.
 */
export function withOfflineTwin<Service extends object>(
  name: RoutedService,
  service: Service,
  twin: object,
  isStored: (args: unknown[], operation: string) => boolean,
  answer: (work: () => unknown) => Promise<unknown> = async (work) => work(),
): Service {
  const own: Record<string, Operation> = {}
  for (const member of offlineOperations[name]) {
    const [online, offline] = [service, twin].map((one) =>
      (Reflect.get(one, member) as Operation | undefined)?.bind(one),
    )
    if (!online || !offline) continue
    own[member] = online
    Reflect.set(service, member, (...args: unknown[]): unknown => {
      if (!isStored(args, member)) return online(...args)
      return direct.has(member) ? offline(...args) : answer(() => offline(...args))
    })
  }
  originals.set(service, own)
  return service
}

/** The service with operations that ask the server also about a stored case, as its transfer must. */
export const onlineOf = <Service extends object>(service: Service): Service =>
  new Proxy(service, {
    get(target, member) {
      const value: unknown = originals.get(target)?.[member as string] ?? Reflect.get(target, member)
      return typeof value === 'function' ? value.bind(target) : value
    },
  })
