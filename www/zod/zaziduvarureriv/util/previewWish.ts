/** The preview shows the picture that was asked for last. One that is still on its way when the user goes on is not wanted any more. */
let wish = 0

export const dropPreviewWish = (): void => void (wish += 1)

/** Called when a picture is asked for; what it gives takes the answer. */
export function whenStillWanted<Answer>(show: (answer: Answer) => void): (answer: Answer) => void {
  const own = (wish += 1)
  return (answer) => void (own === wish && show(answer))
}
