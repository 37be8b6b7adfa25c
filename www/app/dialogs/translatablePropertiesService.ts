import type { EntitySkeleton } from '../entities/entitySkeleton.ts'
import type { LocalesCollection } from '../entities/locales.ts'
import type { TranslatableEntity, Translations } from '../entities/translatableEntity.ts'
import type { MessageService } from './messageService.ts'

/** One line or several. */
type PropertyType = 'INPUT' | 'TEXT'

const isTranslatable = (entity: EntitySkeleton<object>): entity is TranslatableEntity =>
  (entity as Partial<TranslatableEntity>).$isTranslatable === true

/** Lets the user edit a text in all languages of its entity. Storing the entity afterwards is the caller's part. */
export class TranslatablePropertiesService {
  readonly CONST = { PROPERTY_TYPE: { INPUT: 'INPUT', TEXT: 'TEXT' } } as const
  readonly #messageService: MessageService

  constructor(messageService: MessageService) {
    this.#messageService = messageService
  }

  /** Resolves with the edited copy of the translations, or false when the user closed the dialog without OK. */
  async openTranslatePropertyModal(
    languages: LocalesCollection,
    translations: Translations,
    { inputType }: { inputType: PropertyType },
  ): Promise<Translations | false> {
    const keys = languages.getLocales().map((locale) => locale.getKey())
    return (await this.#messageService.translateProperty({ languages: keys, translations, inputType })) ?? false
  }

  /** Replaces all translations of the property by the edited ones. False when nothing was changed. */
  async translateEntityProperty(
    entity: EntitySkeleton<object>,
    path: string,
    inputType: PropertyType,
  ): Promise<Translations | false> {
    if (!isTranslatable(entity)) {
      console.error('TranslatablePropertiesService::translateEntityProperty: Entity not translatable')
      return false
    }
    const translations = entity.getPropertyTranslations(path)
    const result = await this.openTranslatePropertyModal(entity.getAvailableLanguages(), translations, { inputType })
    if (result) entity.setPropertyTranslations(path, result)
    return result
  }

  translateEntityInput(entity: EntitySkeleton<object>, path: string): Promise<Translations | false> {
    return this.translateEntityProperty(entity, path, 'INPUT')
  }

  translateEntityTextarea(entity: EntitySkeleton<object>, path: string): Promise<Translations | false> {
    return this.translateEntityProperty(entity, path, 'TEXT')
  }
}
