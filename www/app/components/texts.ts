/*
 * Holds the wording for the slides and the sortable list, English first and German second. Names
 * in braces are places to fill and must match in both.
 */
import type { Texts } from '../shell/texts.ts'

export default {
  'slides.choose': ['Section', 'Abschnitt'],
  'slides.previous': ['Previous section', 'Voriger Abschnitt'],
  'slides.next': ['Next section', 'Nächster Abschnitt'],
  'slides.toCorrect': ['Entry to correct', 'Eingabe korrigieren'],
  'sortable.move': ['Move {name}', '{name} verschieben'],
  'sortable.hint': ['Drag, or use the arrow keys', 'Ziehen oder die Pfeiltasten verwenden'],
  'sortable.moved': ['{name} is now number {position} of {count}', '{name} ist jetzt Nummer {position} von {count}'],
} satisfies Texts
