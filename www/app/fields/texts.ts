/*
 * Holds the texts of the fields and their messages, each key with its English text first and its
 * German one second. Names in braces are placeholders, filled in when the text is shown, so both
 * languages of an entry carry the same ones: {remaining} and {maxLength} stand in both character
 * counters, though in a different sentence. The keys are plain strings that other code passes on,
 * as saveDate does with the two about an unknown date format; renaming one means changing it
 * there, too.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * The check against Texts keeps the exact keys in the type of this object, which a plain type
 * annotation would widen. Tests find elements by the English wording, such as the button titled
 * "Edit in a larger window", so a changed text can break them.
 */
export default {
  'fields.saving': ['Saving …', 'Wird gespeichert …'],
  'fields.saved': ['Saved', 'Gespeichert'],
  'fields.notSaved': ['Not saved', 'Nicht gespeichert'],
  'fields.retry': ['Try again', 'Wiederholen'],
  'fields.unreadableDate': [
    'Please enter a date such as {example}',
    'Bitte geben Sie ein Datum ein, zum Beispiel {example}',
  ],
  'fields.min': ['At least {min}', 'Mindestens {min}'],
  'fields.max': ['At most {max}', 'Höchstens {max}'],
  'fields.openCalendar': ['Open the calendar', 'Kalender öffnen'],
  'fields.removeTag': ['Remove {text}', '{text} entfernen'],
  'emailListField.placeholder': ['Add an e-mail address', 'E-Mail-Adresse hinzufügen'],
  'fields.translate': ['Other languages', 'Andere Sprachen'],
  'fields.translateMissing': ['Other languages: some are missing', 'Andere Sprachen: einige fehlen noch'],
  'component.shared.qvTextarea.characterCounter': [
    '{remaining} of {maxLength} characters left',
    'Noch {remaining} von {maxLength} Zeichen',
  ],
  'fields.enlarge': ['Edit in a larger window', 'In größerem Fenster bearbeiten'],
  'fields.print': ['Print', 'Drucken'],
  'fields.perMaterialPoint': ['{currency}/MP', '{currency}/MP'],
  'fields.resolution.ORIGINAL': ['Original size', 'Originalgröße'],
  'fields.resolution.LARGE': ['Large', 'Groß'],
  'fields.resolution.MEDIUM': ['Medium', 'Mittel'],
  'fields.resolution.SMALL': ['Small', 'Klein'],
  'component.shared.bodyshopWages.SingleRates': ['One rate per group', 'Ein Satz je Gruppe'],
  'component.shared.bodyshopWages.MultiRates': ['Several rates per group', 'Mehrere Sätze je Gruppe'],
  'addressBook.forms.bodyShop.label.MechanicalSystem': ['Mechanical work', 'Mechanik'],
  'addressBook.forms.bodyShop.label.BodyWork': ['Body work', 'Karosserie'],
  'addressBook.forms.bodyShop.label.Electrics': ['Electrical work', 'Elektrik'],
  'addressBook.forms.bodyShop.label.PushingDents': ['Pushing dents', 'Dellen drücken'],
  'fields.today': ['Today', 'Heute'],
  'fields.clear': ['Clear', 'Leeren'],

  'errors.UnknownDatetimeFormatTitle': ['This is no date', 'Das ist kein Datum'],
  'errors.UnknownDatetimeFormatText': [
    'The date was not saved. Please write it like 2026-12-24 or as your language does.',
    'Das Datum wurde nicht gespeichert. Bitte schreiben Sie es wie 24.12.2026.',
  ],
} satisfies Texts
