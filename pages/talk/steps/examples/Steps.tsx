/*
 * Draws steps as a list of a given width, one line for each step, with its `id` as the key.
 */
import type { HarnessStep } from "../HarnessStep.ts"
import { HarnessStepLine, type HarnessStepActions } from "../HarnessStepLine.tsx"

interface StepsProps {
  readonly steps: readonly HarnessStep[]
  /**
   * Handed to each line alike; when missing, the spread adds nothing.
   */
  readonly actions?: HarnessStepActions
  readonly width?: number
}

export function Steps({ steps, actions, width = 624 }: StepsProps) {
  return (
    <ul className="px-hang text-ui-sm text-muted" style={{ width }}>
      {steps.map((step) => (
        <HarnessStepLine key={step.id} step={step} {...actions} />
      ))}
    </ul>
  )
}
