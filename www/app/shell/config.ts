import { resources } from './resources.ts'
import { serverDomainsIn } from './serverDomains.ts'

interface OverviewSettings {
  columns: { id: string; label?: string }[]
  filters: { STATUS?: string }
  linesPerPage: number
}

/** A pattern that recognises a written date or time, and the date library's format that reads it. */
export interface DatePattern {
  regex: string
  format: string
  /** Format in which the value is sent, when it differs. */
  beFormat?: string
  /** Only for this language. */
  lang?: string
}

/** An operation of a service, and the member of its answer that the device keeps under the key. */
export interface OfflineResource {
  key: string
  service: string
  method: string
  dataSource?: string
}

/** The settings that ship with the app. Nothing writes to them while it runs. */
export const Config = {
  resources,

  /** Server domains offered for sign-in, as the build names them; empty means the server that the app itself came from. */
  apiDomains: serverDomainsIn(import.meta.env.VITE_API_DOMAINS),
  pushPath: '/push',
  /** Web site that helps users whose account no longer works. */
  supportSite: 'https://support.example.org',
  /** What the valuation's documents are: a page for the main edition, a file for the others. */
  valuationDocumentsPage: 'https://support.example.org/valuation-documents/',
  valuationDocumentsFile: 'https://support.example.org/further-valuation-documents.pdf',
  /** Claims portal of the insurer whose orders are finished there. */
  insurerPortal: 'https://claims-portal.example.org',

  defaults: {
    dashboard: {
      widgets: {
        caseOverview: {
          minRows: 5,
          maxRows: 50,
          rowsStep: 5,
          settings: {
            columns: [
              { id: 'vehicle_foto' },
              { id: 'case_no' },
              { id: 'vehicle_plate_number' },
              { id: 'vehicle_manufacturer' },
              { id: 'vehicle_model' },
              { id: 'vehicle_owner' },
              { id: 'case_date_of_order' },
              { id: 'case_state' },
            ],
            filters: {},
            linesPerPage: 10,
          } as OverviewSettings,
        },
        inboxOverview: {
          settings: {
            columns: [
              { id: 'plate_number' },
              { id: 'claim_type_gdv' },
              { id: 'inspection_location' },
              { id: 'order_date' },
            ],
          },
        },
      },
    },
  },

  media: {
    images: {
      sizes: {
        caseEdit: { thumbnail: { width: 320, height: 240 }, print: { width: 1600, height: 1200 } },
      },
      limits: { caseOverview: { maxImages: 12 } },
    },
    upload: {
      transferCameraPhotoOptions: {
        quality: 85,
        targetWidth: 2048,
        targetHeight: 1536,
        correctOrientation: true,
      },
      acceptedFileTypes: { mask: 'image/*,video/*,audio/*,.pdf,.doc,.docx,.xls,.xlsx,.txt' },
    },
  },

  offlineResources: {
    general: [
      { key: 'offices', service: 'officeService', method: 'list', dataSource: 'offices' },
      { key: 'user-settings', service: 'settingsService', method: 'getAll', dataSource: 'options' },
      { key: 'user-widgets', service: 'userWidgetService', method: 'get' },
    ] as OfflineResource[],
    minions: [
      { key: 'wage-levels', service: 'zavApiService', method: 'getCaseWageLevels', dataSource: 'content' },
      { key: 'paint-methods', service: 'settingsService', method: 'getPaintMethods', dataSource: 'content' },
      {
        key: 'paint-methods-phantom',
        service: 'settingsService',
        method: 'getPaintMethodsPhantom',
        dataSource: 'content',
      },
      {
        key: 'available-paint-methods',
        service: 'settingsService',
        method: 'getAvailablePaintMethods',
        dataSource: 'content',
      },
      { key: 'users-for-office', service: 'settingsService', method: 'getCaseUsersForOffice', dataSource: 'content' },
      {
        key: 'participants-types',
        service: 'caseParticipantsService',
        method: 'getParticipantTypes',
        dataSource: 'content',
      },
      {
        key: 'available-damage-metadata',
        service: 'caseEditService',
        method: 'getDamageAreaMetadata',
        dataSource: 'data',
      },
    ] as OfflineResource[],
  },

  dateConvertFormats: [
    { regex: '^\\d{4}-\\d{2}-\\d{2}$', format: 'YYYY-MM-DD' },
    { regex: '^\\d{1,2}\\.\\d{1,2}\\.\\d{4}$', format: 'D.M.YYYY' },
    { regex: '^\\d{1,2}/\\d{4}$', format: 'M/YYYY' },
    { regex: '^\\d{1,2}\\.\\d{4}$', format: 'M.YYYY' },
  ] as DatePattern[],
  dateHourFormat: [
    { regex: '^\\d{1,2}:\\d{2}$', format: 'HH:mm', beFormat: 'YYYY-MM-DDTHH:mm:ssZ' },
    { regex: '^\\d{1,2}:\\d{2} ?[AaPp][Mm]$', format: 'hh:mm A', lang: 'en' },
    { regex: '^\\d{4}$', format: 'HHmm' },
  ] as DatePattern[],

  /** With `CONST` of the settings service, all option lists that the pages of a case on the device read. */
  vehicleEditBoxes:
    'vehicle_colors,claim_types,ordered_by,case_identifiers,claim_type_gdv,damage_division_gdv,assessors_for_client,' +
    'engine_type,emission_type,roadworthiness,power_unit,spare_wheel,tire_manufacturers,mileage_unit,mileage_source,inspection_condition,' +
    'vehicle_state_general,vehicle_state_chassis,vehicle_state_body,vehicle_state_paint,vehicle_state_interior',
  valuationEditBoxes: 'accident_damage,vehicle_state_zav,decrease_type',
  paintMethods: ['euro', 'manufacturer', 'cz', 'cesvimap', 'azt', 'fullyManual'],
  vin: { size: 17 },
  image: { blue: '/img/no-photo.svg' },
  emailFormat: { regex: '^[^\\s@]+@[^\\s@]+\\.[^\\s@]{2,}$' },
  /** Settings of the build. Without a host the script of the maps comes from where the app does. */
  vendor: {
    GoogleAPI: { key: String(import.meta.env.VITE_MAPS_KEY ?? ''), host: String(import.meta.env.VITE_MAPS_HOST ?? '') },
  },
  vehicleData: { dataProviders: { Lipko: { tires: { images: { locationBase: '[ws_domain]/api/tyres/pictures/' } } } } },
}
