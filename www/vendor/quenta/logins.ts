/** The account with which a page is opened. Values are given as they are; the query encodes them. */
export class LoginInformation {
  readonly #values: Record<string, string>

  constructor(values: Record<string, string>) {
    this.#values = values
  }

  toParamString(): string {
    return new URLSearchParams(this.#values).toString()
  }
}

export class ZavLoginInformation extends LoginInformation {
  constructor(custNumber: string, login: string, pwd: string) {
    super({ custNumber, login, pwd })
  }
}

export class ZavSignatureInformation extends LoginInformation {
  constructor(signature: string, custNumber: string, login: string) {
    super({ signature, custNumber, login })
  }
}
