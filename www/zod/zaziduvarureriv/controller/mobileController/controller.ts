import type { MobileController, State } from './types.ts'

/** The one shared object. The subject files beside this one give it its operations, and the frame its device. */
export const controller = {
  customerNumber: '',
  customerLogin: '',
  password: '',
  interfacePartnerNumber: '',
  interfacePartnerSignature: '',
  productVariant: '',
  authURL: '',
  serviceURL: '',
  customVariant: '',
  locale: { zavCountryIndicator: 'de', language: 'en', country: 'gb' },
  clientVersion: '1.0',

  isOffline: false,
  isShown: false,
  hasSentEquipment: false,
  contractId: '',
  vehicleKey: '',
  info: null,
  selectableParts: null,
  partFacts: {},
  serverVersion: '',
  processProgress: {},
  graphicsProgress: {},
  progressObjects: {},
  rootWindow: null,
  _callBack: null,
} satisfies Omit<State, 'device'> as unknown as MobileController
