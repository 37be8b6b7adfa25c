import { reactive } from 'vue'
import type { ClientEntry, User } from './types.ts'

/** What a message page shows. */
export interface ModalData {
  title?: string
  text?: string
  error?: unknown
  parameters?: Record<string, unknown>
  /** A link with `follow` leads to a page of the app, and ends the message. */
  links?: { url: string; title: string; target?: string; follow?: () => void }[]
  lines?: MessageLine[]
  data?: Record<string, unknown>
}

/** A finished text in the list below a message. */
export interface MessageLine {
  id?: string
  text: string
}

/** A media file as the pages list it, around the record of the server's file store. */
export interface MediaEntry {
  envelope: { link?: string; filename?: string; description?: string; version?: number; rand?: number }
}

/** The members that every page may read. Each is written by the service named beside it. */
export interface AppState {
  /** Shell: the device has a network connection, and the server is not known to be silent. */
  online: boolean
  appVersion: string
  /** User service. */
  user: User | undefined
  username: string | undefined
  potential_clients: ClientEntry[] | undefined
  /** Message service: data of the message on screen. */
  modalData: ModalData
  /** Image slider: the files it shows, and which of them is on screen. */
  slides: MediaEntry[]
  activeSlide: number
  activeFile: MediaEntry | undefined
  /** Anybody who makes the user wait; one overlay for the whole app shows while it is set. */
  loading: boolean
  /** Message key of what the user is waiting for. */
  loadingText: string | undefined
  sideMenuOpen: boolean
  /** The part selection covers the page; it works without a connection and has its own ways out. */
  isPartSelectionOpen: boolean
  /** Tab of the case overview: "online", "offline" or "history". */
  dashboardTab: string | undefined
  supportAccess: unknown
  /** Sent with each change of a calculation or a party once somebody has set it. */
  forceCalculationDeletion: boolean | undefined
  /** By case id: the user has had the offer of a body shop's rates, and is not led there again. */
  discardUseBodyShopInformationDialog: Record<string, boolean>
  /** Transfer of offline cases. */
  transferStatus: Record<string, unknown>
}

export const createAppState = (): AppState =>
  reactive({
    online: true,
    appVersion: '',
    user: undefined,
    username: undefined,
    potential_clients: undefined,
    modalData: {},
    slides: [],
    activeSlide: 0,
    activeFile: undefined,
    loading: false,
    loadingText: undefined,
    sideMenuOpen: false,
    isPartSelectionOpen: false,
    dashboardTab: undefined,
    supportAccess: undefined,
    forceCalculationDeletion: undefined,
    discardUseBodyShopInformationDialog: {},
    transferStatus: {},
  })
