interface StoryStep {
  run(data: unknown): unknown
  /** Starts when `run` has succeeded. */
  next?: string
}
/** By name; the first is the one that a story begins with. */
export type StorySteps = Record<string, StoryStep>

/** Runs a step. The result is that of the step alone: those after it go on by themselves. An unknown step does nothing. */
type Story = (step?: string, data?: unknown) => Promise<unknown>
export type Stories = Record<'SINGLE_DOSSIER' | 'MULTI_DOSSIERS' | 'POST_LOCK', Story>

export function createStory(label: string, steps: StorySteps, runDetached: (work: Promise<unknown>) => void): Story {
  const story: Story = async (name = Object.keys(steps)[0] ?? '', data) => {
    console.debug(`${label} / STEP: ${name}`)
    const step = Object.hasOwn(steps, name) ? steps[name] : undefined
    const result = await step?.run(data)
    if (step?.next) runDetached(story(step.next))
    return result
  }
  return story
}
