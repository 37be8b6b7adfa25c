/** The operations of a service that its offline twin answers while the case lies on the device. */
const offlineOperations = {
  CaseService: [
    ...[
      'unlock',
      'getLockData',
      'lock',
      'get',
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
    'getDamageAreaMetadata',
  ],
  CaseMediaService: [
    ...['getFiles', 'uploadFile', 'uploadFile64', 'updateFile64', 'transferFile', 'getFileUrl', 'updateFileMetadata'],
    ...['deleteFile', 'copyFile'],
  ],
  CaseParticipantsService: [
    ...['getParticipants', 'getParticipant', 'getParticipantTypes', 'getParticipantsByType', 'createParticipant'],
    ...[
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

/**
 * A service whose calls go to the offline twin while the case they are about is stored on the device. Decided anew for each
 * call. Operations that the twin lacks run as they are.
 */
export function withOfflineTwin<Service extends object>(
  name: RoutedService,
  service: Service,
  twin: object,
  isStored: (args: unknown[]) => boolean,
): Service {
  const routed = new Set<string | symbol>(offlineOperations[name])
  return new Proxy(service, {
    get(target, member, receiver) {
      const online: unknown = Reflect.get(target, member, target)
      const offline: unknown = routed.has(member) ? Reflect.get(twin, member) : undefined
      if (typeof online !== 'function') return online
      if (typeof offline !== 'function') return receiver === target ? online : online.bind(target)
      return (...args: unknown[]): unknown => {
        if (!isStored(args)) return (online as Operation).apply(target, args)
        if (direct.has(String(member))) return (offline as Operation).apply(twin, args)
        return new Promise((resolve) => resolve((offline as Operation).apply(twin, args)))
      }
    },
  })
}
