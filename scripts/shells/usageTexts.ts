/** Why the app asks for what. iOS shows it when it asks the user, and ends an app that has no reason to show. */
type Language = 'en' | 'de' | 'fr' | 'hu' | 'ru' | 'uk'

/**
 * Repeats the members of Language by hand. The compiler rejects a code here that Language doesn't
 * know, but it doesn't notice one that is missing: a new language needs an entry in both places.
 */
export const languages: readonly Language[] = ['en', 'de', 'fr', 'hu', 'ru', 'uk']

/**
 * Two keys of usageTexts hold this same object, so a sentence changed here changes under both. It
 * has no type of its own; a missing language shows up as a type error where it is assigned below.
 * A surplus one would pass, because TypeScript looks for unknown keys only in literals.
 */
const route = {
  en: 'Your location is the start of the route to the vehicle.',
  de: 'Ihr Standort ist der Start der Route zum Fahrzeug.',
  fr: 'Votre position est le point de départ de l’itinéraire vers le véhicule.',
  hu: 'A tartózkodási helye a járműhöz vezető útvonal kiindulópontja.',
  ru: 'Ваше местоположение — начало маршрута к автомобилю.',
  uk: 'Ваше місцезнаходження — початок маршруту до автомобіля.',
}

/**
 * The outer keys are the names iOS reads from the app's Info.plist, so they have to be spelled
 * exactly so. Their type is a plain string, and a slip there compiles. The inner record does
 * insist on a text for each Language: usageTexts.NSCameraUsageDescription.de is the German camera
 * sentence.
 */
export const usageTexts: Record<string, Record<Language, string>> = {
  NSCameraUsageDescription: {
    en: 'You take photos of the damaged vehicle for its case.',
    de: 'Sie fotografieren das beschädigte Fahrzeug für seinen Fall.',
    fr: 'Vous photographiez le véhicule endommagé pour son dossier.',
    hu: 'Fényképeket készít a sérült járműről az ügyhöz.',
    ru: 'Вы фотографируете повреждённый автомобиль для его дела.',
    uk: 'Ви фотографуєте пошкоджений автомобіль для його справи.',
  },
  NSMicrophoneUsageDescription: {
    en: 'Videos of the vehicle are recorded with sound.',
    de: 'Videos vom Fahrzeug werden mit Ton aufgenommen.',
    fr: 'Les vidéos du véhicule sont enregistrées avec le son.',
    hu: 'A járműről készült videók hanggal együtt készülnek.',
    ru: 'Видео автомобиля записываются со звуком.',
    uk: 'Відео автомобіля записуються зі звуком.',
  },
  NSPhotoLibraryUsageDescription: {
    en: 'You add photos of the vehicle from your library to its case.',
    de: 'Sie übernehmen Fotos vom Fahrzeug aus Ihrer Mediathek in seinen Fall.',
    fr: 'Vous ajoutez au dossier des photos du véhicule depuis votre photothèque.',
    hu: 'A járműről készült fényképeket a fotótárából adja az ügyhöz.',
    ru: 'Вы добавляете в дело фотографии автомобиля из своей медиатеки.',
    uk: 'Ви додаєте до справи фотографії автомобіля зі своєї медіатеки.',
  },
  NSPhotoLibraryAddUsageDescription: {
    en: 'You save photos of the case in your library.',
    de: 'Sie sichern Fotos des Falls in Ihrer Mediathek.',
    fr: 'Vous enregistrez des photos du dossier dans votre photothèque.',
    hu: 'Az ügy fényképeit a fotótárába menti.',
    ru: 'Вы сохраняете фотографии дела в своей медиатеке.',
    uk: 'Ви зберігаєте фотографії справи у своїй медіатеці.',
  },
  NSLocationWhenInUseUsageDescription: route,
  // Never shown: the app doesn't ask for it, but the location plug-in could.
  NSLocationAlwaysAndWhenInUseUsageDescription: route,
}
