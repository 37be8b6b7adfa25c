import type { Texts } from '../texts.ts'

/** What a form says of a field that has no message of its own, and the buttons of the pages' dialogs. */
export default {
  'common.validation.invalid': ['The entry is not valid.', 'Die Eingabe ist ungültig.'],
  'common.validation.required': ['Please fill in this field.', 'Bitte füllen Sie dieses Feld aus.'],
  'common.validation.digits': ['Please enter digits only.', 'Bitte geben Sie nur Ziffern ein.'],
  'common.validation.email': ['Please enter an e-mail address.', 'Bitte geben Sie eine E-Mail-Adresse ein.'],
  'common.validation.min': ['Please enter at least {0}.', 'Bitte geben Sie mindestens {0} ein.'],
  'common.validation.max': ['Please enter at most {0}.', 'Bitte geben Sie höchstens {0} ein.'],
  'common.validation.minlength': [
    'Please enter at least {0} characters.',
    'Bitte geben Sie mindestens {0} Zeichen ein.',
  ],
  'common.validation.maxlength': ['Please enter at most {0} characters.', 'Bitte geben Sie höchstens {0} Zeichen ein.'],
  'common.validation.validateNumber': [
    'Please enter a number in the allowed range.',
    'Bitte geben Sie eine Zahl im erlaubten Bereich ein.',
  ],

  'common.btn.save': ['Save', 'Speichern'],
  'common.btn.print': ['Print', 'Drucken'],
} as const satisfies Texts
