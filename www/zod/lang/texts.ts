/** In the texts of the part selection and the web pages, placeholders are {0}, {1}. */
export type { Texts } from '../../shared/translations.ts'
