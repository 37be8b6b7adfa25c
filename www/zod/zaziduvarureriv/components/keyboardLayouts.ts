/**
 * Keys of the on-screen keyboard, row by row; a name in curly brackets is a key that does something instead of typing. A layout can
 * have a second set of keys under "shift".
 */
export interface KeyboardLayout {
  default: string[]
  shift?: string[]
}

const actions = '{a} {c} {clear}'
const digits = ['7 8 9', '4 5 6', '1 2 3']

/** Keypads that an input names in `data-keyboard-layout`. */
const keypads: Record<string, KeyboardLayout> = {
  'custom-float': { default: [...digits, '0 . {bksp}', actions] },
  'custom-integer': { default: [...digits, '0 {empty} {bksp}', actions] },
  'custom-float-negative': { default: [...digits, '0 . {bksp}', '{empty} - {empty}', actions] },
}

const textKeyboard = (rows: string[], shiftedRows: string[]): KeyboardLayout => {
  const lastRow = `{shift} {space} ${actions}`
  return { default: [...rows, lastRow], shift: [...shiftedRows, lastRow] }
}

const qwerty = textKeyboard(
  ['1 2 3 4 5 6 7 8 9 0 - {bksp}', 'q w e r t y u i o p', "a s d f g h j k l '", 'z x c v b n m , . /'],
  ['! @ # $ % & * ( ) = _ {bksp}', 'Q W E R T Y U I O P', 'A S D F G H J K L "', 'Z X C V B N M ; : ?'],
)

const languages: Record<string, KeyboardLayout> = {
  de: textKeyboard(
    ['1 2 3 4 5 6 7 8 9 0 ß {bksp}', 'q w e r t z u i o p ü', 'a s d f g h j k l ö ä', 'y x c v b n m , . -'],
    ['! " § $ % & / ( ) = ? {bksp}', 'Q W E R T Z U I O P Ü', 'A S D F G H J K L Ö Ä', 'Y X C V B N M ; : _'],
  ),
}

const own = <Value>(table: Record<string, Value>, name: string): Value | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined

/** The keypad that the input asks for, else the keyboard of the language. The decimal key types the separator in use. */
export function findLayout(name: string | undefined, language: string, decimalSeparator: string): KeyboardLayout {
  const keypad = name && own(keypads, name)
  if (!keypad) return own(languages, language.slice(0, 2).toLowerCase()) ?? qwerty
  return { default: keypad.default.map((row) => row.replace('.', decimalSeparator)) }
}
