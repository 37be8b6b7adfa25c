import { FailedRequest } from '../shell/serverRequests.ts'

const textOf = (value: unknown): string => {
  if (typeof value === 'string') return value
  const record = (value ?? {}) as { message?: unknown; text?: unknown }
  return [record.message, record.text].find((text) => typeof text === 'string') ?? ''
}

/**
 * What a failure itself says to the user: the warnings of a list, or the server's message. Codes and numbers say nothing to him and
 * are left out.
 */
export function failureDetails(failure: unknown, translate: (text: string) => string): string[] {
  const sources = Array.isArray(failure) ? failure : [failure instanceof FailedRequest ? failure.data : failure]
  const texts = sources.map((source) => translate(textOf(source)))
  return texts.filter((text) => text.trim().includes(' '))
}
