import { EntityCollection } from './entityCollection.ts'
import { EntitySkeleton } from './entitySkeleton.ts'
import { readPath, type DataRecord } from './paths.ts'

type DocumentState = 'INITIAL' | 'PREPARED' | 'SCHEDULED' | 'MERGING' | 'READY' | 'ERROR'

/** What the server said about a document besides its record. */
interface DocumentEnvelope {
  type?: string | null
  isGenerated?: boolean
}

export interface PlaceholderLink {
  link: string
  name: string
  /** A JSON text. */
  properties?: string | null
}

/** A document template, or a document of a distribution job. Without an envelope it has no type. */
export class Document extends EntitySkeleton {
  /** The template category. */
  type: string | null | undefined
  isGenerated: boolean | undefined

  constructor(record?: DataRecord, envelope?: DocumentEnvelope) {
    super(record)
    if (!envelope) return
    this.isGenerated = envelope.isGenerated || false
    this.type = envelope.type ?? null
  }

  getType(): string | null | undefined {
    return this.type
  }

  setType(type: string | null): this {
    this.type = type
    return this
  }

  isType(type: string): boolean {
    return this.type === type
  }

  setState(state: DocumentState): this {
    return this.setProperty('state', state)
  }

  getState(): DocumentState | undefined {
    return this.getProperty('state')
  }

  getTemplateCategory(): string | undefined {
    return this.getProperty('template_category')
  }

  /** Whether it stands for documents of the given category, or of any. */
  isPlaceholder(category?: string): boolean {
    const code = this.getProperty('placeholder_category_code')
    return category === undefined ? Boolean(code) : code === category
  }

  getPlaceholderLinkReadonlyPropertiesProperty<T = unknown>(link: PlaceholderLink, path: string): T | null {
    return link.properties ? (readPath<T>(JSON.parse(link.properties), path) ?? null) : null
  }
}

export class DocumentsList extends EntityCollection<Document> {
  addDocument(document: Document): this {
    return this.appendItem(document)
  }

  removeDocument(position: number): this {
    return this.deleteItem(position)
  }

  getDocuments(): Document[] {
    return this.getList()
  }

  hasDocumentByKey(key: string): boolean {
    return this.getItemIndexByPropertyValue('key', key) !== -1
  }
}
