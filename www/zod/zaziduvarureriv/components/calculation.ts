/** The arithmetic of the calculator pop-up, without its looks. */
type Digit = `${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9}`
type Operator = '+' | '-' | '*' | '/'
type Command =
  | ('%' | '=' | 'sign' | 'backspace' | 'clear')
  | ('memoryClear' | 'memoryRecall' | 'memoryStore' | 'memoryAdd' | 'memorySubtract')
export type CalculatorKey = Digit | '.' | Operator | Command

export interface Calculation {
  /** The number in the display: as it is typed, with a point, or "NaN" after a division by zero. */
  entry: string
  /** Digits go on with a typed number and replace any other. An operator asks for the next number. */
  state: 'typed' | 'shown' | 'operator'
  /** What waits for the second number. */
  pending: { value: number; operator: Operator } | null
  memory: number
}

export const startCalculation = (value: number | null, memory = 0): Calculation => ({
  entry: written(value ?? 0),
  state: 'shown',
  pending: null,
  memory,
})

export const valueOf = ({ entry }: Calculation): number => Number(entry)

/** Twelve digits hide what the processor can't hold exactly: 0.1 plus 0.2 is 0.3. */
const written = (value: number): string => (Number.isFinite(value) ? String(Number(value.toPrecision(12))) : 'NaN')

const show = (calculation: Calculation, value: number): Calculation => ({
  ...calculation,
  entry: written(value),
  state: 'shown',
})

const operations: Record<Operator, (first: number, second: number) => number> = {
  '+': (first, second) => first + second,
  '-': (first, second) => first - second,
  '*': (first, second) => first * second,
  '/': (first, second) => first / second,
}

const result = (calculation: Calculation): number => {
  const { pending } = calculation
  return pending ? operations[pending.operator](pending.value, valueOf(calculation)) : valueOf(calculation)
}

/** Added or taken off, a percentage is one of the first number: 200 + 10 % is 220. */
function percent(calculation: Calculation): number {
  const { pending } = calculation
  const share = valueOf(calculation) / 100
  return pending && (pending.operator === '+' || pending.operator === '-') ? pending.value * share : share
}

const remember = (calculation: Calculation, memory: number): Calculation => ({
  ...calculation,
  memory: Number.isNaN(memory) ? calculation.memory : memory,
  state: calculation.state === 'typed' ? 'shown' : calculation.state,
})

const commands: Record<Command, (calculation: Calculation) => Calculation> = {
  '=': (calculation) => ({ ...show(calculation, result(calculation)), pending: null }),
  '%': (calculation) => show(calculation, percent(calculation)),
  sign(calculation) {
    if (calculation.state !== 'typed') return show(calculation, -valueOf(calculation))
    const { entry } = calculation
    return { ...calculation, entry: entry.startsWith('-') ? entry.slice(1) : `-${entry}` }
  },
  backspace(calculation) {
    const rest = calculation.state === 'typed' ? calculation.entry.slice(0, -1) : ''
    return { ...calculation, entry: rest === '' || rest === '-' ? '0' : rest, state: 'typed' }
  },
  clear: (calculation) => ({ ...calculation, entry: '0', state: 'typed' }),
  memoryClear: (calculation) => ({ ...calculation, memory: 0 }),
  memoryRecall: (calculation) => show(calculation, calculation.memory),
  memoryStore: (calculation) => remember(calculation, valueOf(calculation)),
  memoryAdd: (calculation) => remember(calculation, calculation.memory + valueOf(calculation)),
  memorySubtract: (calculation) => remember(calculation, calculation.memory - valueOf(calculation)),
}

const longestEntry = 14

function type(calculation: Calculation, character: Digit | '.'): Calculation {
  const entry = calculation.state === 'typed' ? calculation.entry : '0'
  if (entry.length >= longestEntry || (character === '.' && entry.includes('.'))) return calculation
  const begun = character === '.' ? entry : entry.replace(/^(-?)0$/, '$1')
  return { ...calculation, entry: begun + character, state: 'typed' }
}

function operate(calculation: Calculation, operator: Operator): Calculation {
  // An operator right after another one corrects it.
  const value = calculation.state === 'operator' ? valueOf(calculation) : result(calculation)
  return { ...show(calculation, value), state: 'operator', pending: { value, operator } }
}

export function pressKey(calculation: Calculation, key: CalculatorKey): Calculation {
  if (key in operations) return operate(calculation, key as Operator)
  if (key in commands) return commands[key as Command](calculation)
  return type(calculation, key as Digit | '.')
}
