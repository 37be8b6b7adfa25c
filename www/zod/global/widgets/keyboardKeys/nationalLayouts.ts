/** An accent stands here as its combining mark, which is typed after the letter. */
import type { KeyboardLayout } from './keysets.ts'

/**
 * One string for each row of keys, with a space between keys. The control keys are left out,
 * because `keyset` adds them.
 */
type Rows = [numbers: string, upper: string, middle: string, lower: string]

/**
 * Puts backspace, both shifts and the space row at the same places in whatever set it is given. A
 * lower row of `z x c` becomes `{shift} z x c {shift}`.
 */
const keyset = ([numbers, upper, middle, lower]: Rows): string[] => [
  `${numbers} {bksp}`,
  upper,
  middle,
  `{shift} ${lower} {shift}`,
  '{alt} {space} {alt}',
]

/**
 * The three sets share one type, so the compiler doesn't notice when two of them are swapped: the
 * order is normal, shift, alt.
 */
const layout = (lang: string, normal: Rows, shift: Rows, alt: Rows): KeyboardLayout => ({
  lang,
  normal: keyset(normal),
  shift: keyset(shift),
  alt: keyset(alt),
})

/**
 * Czech and Slovak share these rows except for the key beside the left shift, which is `|` in one
 * and `*` in the other.
 */
const czechShift = (first: string): Rows => [
  '° 1 2 3 4 5 6 7 8 9 0 % \u030c',
  "Q W E R T Z U I O P / ( '",
  'A S D F G H J K L " !',
  `${first} Y X C V B N M ? : _`,
]

/**
 * Czech and Slovak take all four rows, Hungarian only the first. A change to the first row
 * therefore reaches three layouts.
 */
const czechAlt: Rows = [
  '; \u0303 \u030c \u0302 \u030c \u0310 \u0328 \u0300 \u0307 \u0301 \u030e \u0308 \u0327',
  '\\ | € r t z u i o p × ÷ ⌑',
  'a đ Đ [ ] h j ł Ł $ ß',
  '\\ y # & @ { } m < > *',
]

/**
 * The key after λ writes the acute accent, with shift the diaeresis, and with alt both in one
 * mark.
 */
const greek = layout(
  'el',
  ['` 1 2 3 4 5 6 7 8 9 0 - =', '; ς ε ρ τ υ θ ι ο π [ ] \\', "α σ δ φ γ η ξ κ λ \u0301 '", '< ζ χ ψ ω ϐ ν μ , . /'],
  [
    '~ ! @ # $ % ^ & * ( ) _ +',
    ': \u0484 Ε Ρ Τ Υ Θ Ι Ο Π { } |',
    'Α Σ Δ Φ Γ Η Ξ Κ Λ \u0308 "',
    '> Ζ Χ Ψ Ω Β Ν Μ < > ?',
  ],
  ['` 1 ² ³ £ § ¶ 7 ¤ ¦ ° ± ½', '; ς € ® τ ¥ θ ι ο π « » ¬', "α σ δ φ γ η ξ κ λ \u0344 '", '< ζ χ © ω ϐ ν μ , . /'],
)

/**
 * `write` gets the letters alone. Upper-casing whole rows would also turn `{bksp}` and `{shift}`
 * into names that differ from those in the other rows.
 */
const latinBlock = (write: (letters: string) => string): string[] => [
  '',
  `${write('q w e r t y u i o p')} {bksp}`,
  `{shift} ${write('a s d f g h j k l')} {shift}`,
  write('z x c v b n m'),
  '{space}',
]

/** Plates, part numbers and e-mail addresses are written in Latin letters, whatever the language. */
export const withLatin = (layout: KeyboardLayout): KeyboardLayout => ({
  ...layout,
  normal: [...layout.normal, ...latinBlock((letters) => letters)],
  shift: [...layout.shift!, ...latinBlock((letters) => letters.toUpperCase())],
})

/**
 * Within a layout, a row has as many keys in the shift and alt sets as in the normal one, so that
 * a key keeps its place when the set changes: the second key of the Hungarian upper row gives `w`,
 * `W` and `|`. A key added to one set needs a partner in the other two. Lithuanian has 14 keys in
 * its number row where the others have 13, and its digits 1 to 8 are in the alt set, since those
 * keys write letters in the normal one.
 */
export const nationalLayouts: Record<string, KeyboardLayout> = {
  'czech-qwertz': layout(
    'cs',
    [
      '; + ě š č ř ž ý á í é = \u0301',
      'q w e r t z u i o p ú ) \u0308',
      'a s d f g h j k l ů §',
      '\\ y x c v b n m , . -',
    ],
    czechShift('|'),
    czechAlt,
  ),
  'dutch-qwerty': layout(
    'nl',
    [
      '@ 1 2 3 4 5 6 7 8 9 0 / °',
      'q w e r t y u i o p \u0308 * <',
      'a s d f g h j k l + \u0301',
      '] z x c v b n m , . -',
    ],
    [
      '§ ! " # $ % & _ ( ) \' ? \u0303',
      'Q W E R T Y U I O P \u0302 | >',
      'A S D F G H J K L ± \u0300',
      '] Z X C V B N M ; : =',
    ],
    [
      '¬ ¹ ² ³ ¼ ½ ¾ £ { } 0 \\ \u0327',
      'q w € ¶ t y u i o p \u0308 * <',
      'a ß d f g h j k l + \u0301',
      '| « » ¢ v b n µ , · -',
    ],
  ),
  greek: withLatin(greek),
  'hungary-qwertz': layout(
    'hu',
    ['0 1 2 3 4 5 6 7 8 9 ö ü ó', 'q w e r t z u i o p ő ú ű', 'a s d f g h j k l é á', 'ű y x c v b n m , . -'],
    ['§ \' " + ! % / = ( ) Ö Ü Ó', 'Q W E R T Z U I O P Ő Ú Ű', 'A S D F G H J K L É Á', 'Ű Y X C V B N M ? : _'],
    [czechAlt[0], '\\ | Ä r t z € Í o p ÷ × ¤', 'ä đ Đ [ ] h í ł Ł $ ß', '< > # & @ { } m ; . *'],
  ),
  'italian-qwerty': layout(
    'it',
    ['\\ 1 2 3 4 5 6 7 8 9 0 # ì', 'q w e r t y u i o p è + ù', 'a s d f g h j k l ò à', '< z x c v b n m , . -'],
    ['| ! " £ $ % & / ( ) = ? ^', 'Q W E R T Y U I O P é * §', "A S D F G H J K L ç '", '> Z X C V B N M ; : _'],
    ['\\ 1 2 3 4 5 6 7 8 9 0 ^ î', 'q w € r t y u i o p [ ] ù', 'a s d f g h j k l @ #', '< z x c v b n m « » °'],
  ),
  'lithuanian-qwerty': layout(
    'lt',
    ['\u0300 ą č ę ė į š ų ū 9 0 - ž \\', 'q w e r t y u i o p [ ]', "a s d f g h j k l ; '", 'z x c v b n m , . /'],
    ['~ Ą Č Ę Ė Į Š Ų Ū ( ) _ Ž |', 'Q W E R T Y U I O P { }', 'A S D F G H J K L : "', 'Z X C V B N M < > ?'],
    ['\u0300 1 2 3 4 5 6 7 8 9 0 - = \\', 'q w € r t y u i o p [ ]', "a s d f g h j k l ; '", 'z x c v b n m , . /'],
  ),
  // Danish pages get it; a Norwegian field has to name it.
  'norwegian-qwerty': layout(
    'da',
    ['| 1 2 3 4 5 6 7 8 9 0 + \\', 'q w e r t y u i o p å ¨', "a s d f g h j k l ø æ '", '< z x c v b n m , . -'],
    ['½ ! " # ¤ % & / ( ) = ? \u0300', 'Q W E R T Y U I O P Å ^', 'A S D F G H J K L Ø Æ *', '> Z X C V B N M ; : _'],
    ['| 1 @ £ $ 5 6 { [ ] } + \u0301', 'q w € r t y u i o p å ~', "a s d f g h j k l ø æ '", '< z x c v b n µ , . -'],
  ),
  'slovak-qwertz': layout(
    'sk',
    ['; + ľ š č ť ž ý á í é = \u0301', 'q w e r t z u i o p ú ä ň', 'a s d f g h j k l ô §', '& y x c v b n m , . -'],
    czechShift('*'),
    czechAlt,
  ),
}
