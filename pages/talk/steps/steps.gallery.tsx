/*
 * Shows the same example steps once in each state, so that titles and signs can be compared across
 * the sections.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { exampleSteps } from "./examples/exampleSteps.ts"
import { Steps } from "./examples/Steps.tsx"
import type { HarnessStep, HarnessStepState } from "./HarnessStep.ts"

function inState(state: HarnessStepState) {
  // Only `state` is replaced, so the other fields, such as results, stay as the example has them.
  const toState = (step: HarnessStep): HarnessStep => ({ ...step, state })
  return () => <Steps steps={exampleSteps.map(toState)} />
}

export default {
  title: "Steps",
  examples: {
    Done: inState("done"),
    Running: inState("running"),
    Pending: inState("pending"),
    Failed: inState("failed"),
    Interrupted: inState("interrupted")
  }
} satisfies GallerySection
