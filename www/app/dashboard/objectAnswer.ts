/** An answer that is no record, such as the text of a server in between, counts as a failure. */
export async function objectAnswer<Answer extends object>(request: Promise<Answer>): Promise<Answer> {
  const answer: unknown = await request
  // oxlint-disable-next-line typescript/only-throw-error -- callers show the answer as it came
  if (answer === null || typeof answer !== 'object') throw answer
  return answer as Answer
}
