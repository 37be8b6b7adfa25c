/*
 * Sets up the sample accounts and the companies in which they work, and checks a typed password.
 * createUsers turns each entry of sampleUsers into a ServerUser, laying the entry's rights over
 * the assessor defaults to form the record for the app. The client ids of a user refer to clients,
 * and offices in settings.ts uses the same ids. isPassword depends on hashPassword: both must run
 * scrypt with the same salt text and key length.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Client, ClientEntry, User } from '../../www/app/shell/types.ts'
import { pages } from './workflow.ts'

/** What happens after the right password, for users with whom it is something special. */
export type LoginObstacle = 'sms' | 'totp' | 'runningSession' | 'locked' | 'deactivated' | 'expired'

export interface ServerUser {
  id: string
  email: string
  password: HashedPassword
  /** The clients in which the user works. */
  clients: string[]
  obstacle?: LoginObstacle
  /** The code that the second step takes from this user. */
  code?: string
  /**
   * Derived in createUsers from the rights of the sample entry, not stored there.
   */
  isAssessor: boolean
  /** What the app learns about the user. */
  record: User
}
export interface ServerClient extends Client, ClientEntry {
  id: string
  companyname: string
  application: string
  /** Somebody works there with the same account, on another device. */
  hasRunningSession?: boolean
  /** It repairs vehicles, and assesses none for others. */
  isBodyShop?: boolean
}

/**
 * Both are Base64 text. The hash is decoded before it is compared, but the salt goes into scrypt
 * as the text itself, so decoding it first would give another hash.
 */
interface HashedPassword {
  salt: string
  hash: string
}
function hashPassword(password: string): HashedPassword {
  const salt = randomBytes(16).toString('base64')
  return { salt, hash: scryptSync(password, salt, 32).toString('base64') }
}
/**
 * timingSafeEqual throws when the lengths differ, so the 32 here has to match the key length in
 * hashPassword. If one changes, every check fails with an exception instead of returning false.
 */
export const isPassword = ({ salt, hash }: HashedPassword, typed: string): boolean =>
  timingSafeEqual(Buffer.from(hash, 'base64'), scryptSync(typed, salt, 32))

/**
 * Spread first into each client, so that fields named after it win. Nested values are replaced
 * whole: a client that changes the country has to repeat the language as well.
 */
const germanClient = {
  application: 'QZ',
  locale: { country: 'DE', language: 'de' },
  locales: [{ language: 'de' }, { language: 'en' }],
  currency: 'EUR',
  productVariants: ['corvane.pro', 'corvane.expert'],
}

export const clients: ServerClient[] = [
  { ...germanClient, id: 'nordlicht', companyname: 'Nordlicht Gutachten' },
  {
    ...germanClient,
    id: 'alpenblick',
    companyname: 'Alpenblick Sachverständige',
    logo: '/img/client-alpenblick.svg',
    locale: { country: 'AT', language: 'de' },
    productVariants: [...germanClient.productVariants, 'corvane.expertPlusPartner'],
  },
  { ...germanClient, id: 'karosserie-hahn', companyname: 'Karosserie Hahn', hasRunningSession: true, isBodyShop: true },
  { ...germanClient, id: 'brenna', companyname: 'Brenna Inspection', application: 'QB' },
  {
    ...germanClient,
    id: 'seeland',
    companyname: 'Seeland Fahrzeugexpertisen',
    locale: { country: 'CH', language: 'de' },
    currency: 'CHF',
  },
  { ...germanClient, id: 'periti-adige', companyname: 'Periti Adige', locale: { country: 'IT', language: 'de' } },
]

/** All that an assessor's company has booked. */
const assessor = {
  permissions: ['case_state_unlock', 'import_hail_positions', 'fasttrack_calculation'],
  modules: [
    'module_velmora_plus',
    'module_signing',
    'module_import',
    'module_workflow',
    'module_invoice',
    'module_anywhere',
    'module_state_assessment',
    'module_zav_fasttrack',
  ],
  pages,
  services: {
    VEHICLE_IDENTIFICATION: ['VIN', 'KBA', 'ECODE', 'MANUAL', 'HGV_PLATFORM_BODIES'],
    RENTAL: ['RENTALPRICE'],
    DISTRIBUTION_CHANNEL: ['Print', 'EMail', 'inSign', 'DorozOdu'],
    DATA_IMPORT_SERVICE: ['HAST'],
    MEDIA_SERVICE: ['BRIGHTER_AI'],
    CALCULATION_METHOD: ['ZAV', 'ZAV_FASTTRACK'],
  },
  features: {},
  options: {},
}
/**
 * The empty lists are needed. This object is laid over assessor, and a field left out here would
 * keep the assessor's value, such as all its modules.
 */
const bodyShop = {
  permissions: [],
  modules: [],
  pages: ['case_info', 'vehicle', 'media'],
  services: { VEHICLE_IDENTIFICATION: ['MANUAL'] },
  features: {},
  options: {},
}

interface SampleUser extends Partial<Pick<ServerUser, 'clients' | 'obstacle' | 'code'>> {
  email: string
  name: string
  /** For whoever tries the app: what this user shows. */
  purpose: string
  rights?: Partial<User>
}

export const samplePassword = 'test'
/**
 * Where a code is set, the purpose repeats it in words, so the two have to be changed together.
 */
export const sampleUsers: SampleUser[] = [
  {
    email: 'anna@example.org',
    name: 'Anna Lindner',
    purpose: 'assessor, may also work offline',
    rights: { offline: true },
  },
  { email: 'ben@example.org', name: 'Ben Okafor', purpose: 'assessor of the same company' },
  {
    email: 'carla@example.org',
    name: 'Carla Moretti',
    purpose: 'works for several companies, also in Austria, Switzerland and Italy',
    clients: ['nordlicht', 'alpenblick', 'karosserie-hahn', 'brenna', 'seeland', 'periti-adige'],
  },
  { email: 'dana@example.org', name: 'Dana Hahn', purpose: 'body shop with few rights', rights: bodyShop },
  {
    email: 'sam@example.org',
    name: 'Sam Peters',
    purpose: 'code by text message: 482913',
    obstacle: 'sms',
    code: '482913',
  },
  {
    email: 'tina@example.org',
    name: 'Tina Vogel',
    purpose: 'code from an authenticator app: 135790',
    obstacle: 'totp',
    code: '135790',
  },
  {
    email: 'rosa@example.org',
    name: 'Rosa Jansen',
    purpose: 'still signed in on another device',
    obstacle: 'runningSession',
  },
  { email: 'leo@example.org', name: 'Leo Brandt', purpose: 'account locked', obstacle: 'locked' },
  { email: 'dora@example.org', name: 'Dora Klein', purpose: 'company account deactivated', obstacle: 'deactivated' },
  { email: 'emil@example.org', name: 'Emil Sommer', purpose: 'account expired', obstacle: 'expired' },
]

export function createUsers(): ServerUser[] {
  // One hash for all: it is slow on purpose, and the password is no secret.
  const password = hashPassword(samplePassword)
  // An entry without clients works in 'nordlicht' alone.
  return sampleUsers.map(({ email, name, rights, clients = ['nordlicht'], obstacle, code }) => {
    const [firstName, lastName] = name.split(' ')
    // The id comes from the first name only, as in 'user-dana', so first names have to be unique
    // among the samples.
    const id = `user-${firstName!.toLowerCase()}`
    // Later spreads win, field by field and without merging: with bodyShop as rights, services
    // holds nothing but manual vehicle identification. Absent rights change nothing. The lists
    // inside assessor are shared by the records that keep them, so a change to one shows in the
    // others.
    const record: User = { id, firstName, lastName, offline: false, ...assessor, ...rights }
    // This compares identity, not content. An entry counts as a body shop only if its rights are
    // the bodyShop object itself; a copy of it with one more field would make the user an
    // assessor.
    return { id, email, password, clients, obstacle, code, isAssessor: rights !== bodyShop, record }
  })
}

/** The dashboard of every user. */
export const widgets = [
  {
    id: 'cases',
    name: 'case.overview',
    position: 0,
    settings: {
      columns: [
        'vehicle_foto',
        'case_no',
        'vehicle_plate_number',
        'vehicle_manufacturer',
        'vehicle_model',
        'vehicle_owner',
        'case_date_of_order',
        'case_state',
      ].map((id) => ({ id })),
      filters: {},
      linesPerPage: 10,
    },
    subWidgets: [{ id: 'inbox', name: 'inbox.overview' }],
  },
]
