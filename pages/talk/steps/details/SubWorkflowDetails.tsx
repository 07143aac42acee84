/*
 * Draws the parts of a sub-workflow as a list in a card, each with an icon for its state and a
 * title that is cut off where the row ends.
 */
import type { HarnessStepOf } from "../HarnessStep.ts"
import { SivoHarnessStepIcon } from "../SivoHarnessStepIcon.tsx"
import { withKeys } from "../withKeys.ts"
import { DetailsCard } from "./DetailsCard.tsx"

/**
 * Taken from the step type, so a change to it there reaches this component.
 */
type SubSteps = HarnessStepOf<"sub_workflow">["subSteps"]

export function SubWorkflowDetails({ subSteps }: { readonly subSteps: SubSteps }) {
  // Without parts there is no card at all, not an empty one.
  if (subSteps.length === 0) return null
  return (
    <DetailsCard className="max-h-61 py-1">
      <ul>
        {withKeys(subSteps, ({ title }) => title, "-").map(([key, { title, state }]) => (
          <li key={key} className="flex h-8 items-center gap-2">
            <SivoHarnessStepIcon state={state} />
            <span dir="auto" className="min-w-0 truncate">
              {title}
            </span>
          </li>
        ))}
      </ul>
    </DetailsCard>
  )
}
