/** A rule comes from the server as text and never runs as code: it is worked out here, and can name only its parameters. */

/** From the weakest binding to the strongest. Truth is 1, falsehood 0. */
const operators: Record<string, (left: number, right: number) => number | boolean>[] = [
  { '||': (a, b) => a || b },
  { '&&': (a, b) => a && b },
  { '==': (a, b) => a === b, '===': (a, b) => a === b, '!=': (a, b) => a !== b, '!==': (a, b) => a !== b },
  { '<': (a, b) => a < b, '<=': (a, b) => a <= b, '>': (a, b) => a > b, '>=': (a, b) => a >= b },
  { '+': (a, b) => a + b, '-': (a, b) => a - b },
  { '*': (a, b) => a * b, '/': (a, b) => a / b },
]

const ruleForm = /^\s*\(?([\w\s,]*)\)?\s*=>(.+)$/s
const token = /\d*\.?\d+|\w+|[=!]==?|[<>]=|&&|\|\||\S/g

class Expression {
  readonly #tokens: string[]
  readonly #parameters: Map<string, number | undefined>

  constructor(text: string, parameters: Map<string, number | undefined>) {
    this.#tokens = text.match(token) ?? []
    this.#parameters = parameters
  }

  value(): number {
    const value = this.#conditional()
    this.#expect(undefined)
    return value
  }

  #take(wanted: string): boolean {
    return this.#tokens[0] === wanted && Boolean(this.#tokens.shift())
  }

  #expect(wanted: string | undefined): void {
    if (this.#tokens.shift() !== wanted) throw new SyntaxError(`Expected ${wanted ?? 'the end'}`)
  }

  #conditional(): number {
    const condition = this.#operation(0)
    if (!this.#take('?')) return condition
    const ifTrue = this.#conditional()
    this.#expect(':')
    const ifFalse = this.#conditional()
    return condition ? ifTrue : ifFalse
  }

  #operation(strength: number): number {
    const known = operators[strength]
    if (!known) return this.#operand()
    let value = this.#operation(strength + 1)
    while (Object.hasOwn(known, this.#tokens[0] ?? ''))
      value = Number(known[this.#tokens.shift()!]!(value, this.#operation(strength + 1)))
    return value
  }

  #operand(): number {
    if (this.#take('!')) return Number(!this.#operand())
    if (this.#take('-')) return -this.#operand()
    if (this.#take('(')) {
      const value = this.#conditional()
      this.#expect(')')
      return value
    }
    const text = this.#tokens.shift() ?? ''
    const value = /^\.?\d/.test(text) ? Number(text) : this.#parameters.get(text)
    if (value === undefined) throw new SyntaxError(`"${text}" is no number and no parameter`)
    return value
  }
}

/** What a rule such as "(NP, VW) => VW < NP / 2 ? 1 : 0" gives for the values; not-a-number when it can't be read. */
export function evaluateRule(rule: string, values: readonly number[]): number {
  const [, names = '', expression = ''] = ruleForm.exec(rule) ?? []
  const parameters = new Map(names.match(/\w+/g)?.map((name, index) => [name, values[index]]))
  try {
    return new Expression(expression, parameters).value()
  } catch {
    return Number.NaN
  }
}
