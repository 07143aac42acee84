/*
 * Renders the parts of a run, each with the component that fits its type. The list is first
 * reduced to what is to be shown, and each entry brings its key and whether it is active. Since
 * the parts are derived from the state, the two props must belong together.
 */
import { memo } from "react"
import type { WorkflowExecutionState } from "#shared/records/workflows/index.ts"
import { LateMcpAppMessagePart } from "../../live-apps/index.ts"
import {
  HarnessSteps,
  CanvasMessagePart,
  DraftCanvasMessagePart,
  TextMessagePart
} from "../../message-parts/index.ts"
import type { WorkflowHarnessPart } from "../harness-parts/WorkflowHarnessPart.ts"
import { WorkflowInput } from "../input-actions/WorkflowInput.tsx"
import { ConnectorSignIn } from "./ConnectorSignIn.tsx"
import { FileQuestion } from "./FileQuestion.tsx"
import { getShownRunParts, type ShownRunPart } from "./getShownRunParts.ts"

interface WorkflowPartsProps {
  readonly state: WorkflowExecutionState
  /** Made of the state. */
  readonly parts: readonly WorkflowHarnessPart[]
  /**
   * Passed on to the selection of parts, which decides with it what is shown here.
   */
  readonly hasComposer: boolean
}

/** What a run did and asked, in its order. */
export const WorkflowParts = ({ state, parts, hasComposer }: WorkflowPartsProps) =>
  getShownRunParts(state, parts, hasComposer).map(({ key, ...shown }) => (
    <Shown key={key} {...shown} />
  ))

/**
 * Memoized, so an entry renders again only when its part is another object or isActive changes. A
 * long run thus need not render its earlier parts with each event, as long as these stay the same
 * objects.
 */
const Shown = memo(function Shown({ part, isActive }: Omit<ShownRunPart, "key">) {
  switch (part.type) {
    // One pending step is enough to mark the whole group as waiting for confirmation. The question
    // comes below the steps because it refers to the files listed there.
    case "work":
      return (
        <div>
          <HarnessSteps
            steps={part.steps}
            isActive={isActive}
            pendingCallbackName={
              part.steps.some(({ state }) => state === "pending")
                ? "ask_user_confirmation"
                : undefined
            }
          />
          {part.question && <FileQuestion step={part.question} />}
        </div>
      )
    case "text":
      return <TextMessagePart part={part} isActive={isActive} />
    case "canva":
      return <CanvasMessagePart part={part} isActive={isActive} />
    case "draft_canva":
      return <DraftCanvasMessagePart part={part} isActive={isActive} />
    case "mcp_app_resource":
      return <LateMcpAppMessagePart part={part} isActive={isActive} />
    case "connector_auth":
      return <ConnectorSignIn part={part} />
    // What is left are the parts that ask for input. A new type of part needs its own case above,
    // or it ends up here.
    default:
      return <WorkflowInput part={part} />
  }
})
