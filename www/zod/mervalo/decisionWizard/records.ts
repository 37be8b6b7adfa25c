/** The wizard's template and what is stored of a run. Every text of a template is a message key. */
export type FieldArea = 'top' | 'left' | 'right' | 'bottom'

export interface WizardField {
  id?: string
  type: 'yesNoButtons' | 'text' | 'textarea' | 'multipleFileUploader' | 'image' | 'checkbox'
  label?: string
  location?: FieldArea
  maxLength?: number
  yesValue?: string
  noValue?: string
  /** The picture is the user's, not the page's. */
  uploadImages?: boolean
}

export interface WizardAction {
  /** Of the element whose click starts it. */
  id: string
  value?: string
  goToPage?: number
}

export interface WizardPage {
  id: number
  /** "lastPage" is one of the outcomes. */
  type: 'formPage' | 'yesNo' | 'html' | 'lastPage' | 'resultPage'
  title?: string
  paragraphs?: { main?: string; sub?: string }[]
  html?: string
  fields?: WizardField[]
  actions?: WizardAction[]
  /** The elements whose values are stored, each with its label. */
  dataToSave?: { id: string; text: string }[]
  border?: FieldArea | 'all'
}

export interface AttachedFile {
  name: string
  /** As it is shown. */
  size: string
  dataUrl: string
}

/** A typed text, a message key, a picture as a data address, or files. */
export type Value = string | AttachedFile[]

export interface ValueEntry {
  id: string
  text: string | string[]
  value: Value
}

interface PageProgress {
  page: number
  title?: string
  values: ValueEntry[]
}

interface Outcome {
  id: number
  title?: string
  text: string | string[]
  value: string
}

export interface ProgressAndResult {
  /** The pages visited, each once, the latest at the end. */
  progress: PageProgress[]
  /** All outcomes, once one of them has been reached. */
  result: Outcome[]
}

export interface WizardData {
  /** As a JSON text. */
  progressAndResult?: string | null
  vinNumber?: string | null
  /** Texts of the template that the page's table doesn't have. */
  messages?: Record<string, string>
}
