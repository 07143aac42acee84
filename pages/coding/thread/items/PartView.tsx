/*
 * Chooses how each part of an answer is drawn, by its type. Texts, callbacks and components go
 * straight to their views, apps to the session's host, while steps are prepared first: their files
 * get links, and their plugins are looked up.
 */
import { memo, useContext, useMemo } from "react"
import { useModuleLinkCommands } from "../../../parts/links/index.ts"
import { useLocalPluginDirectory } from "../../../parts/plugins/index.ts"
import {
  CustomElementBlock,
  HarnessSteps,
  TextMessagePart
} from "../../../talk/message-parts/index.ts"
import { HarnessStepLine } from "../../../talk/steps/index.ts"
import { StepActionsContext } from "../../docks/index.ts"
import type { CodeMessagePart, HarnessStepsPart } from "../../session/index.ts"
import { useSessionThreadHost } from "../../session/index.ts"
import { sessionMarkdownComponents } from "../links/FileCode.tsx"
import { withFileHrefs } from "../links/fileReferences.ts"
import { CallbackOutcome } from "./CallbackOutcome.tsx"

interface PartViewProps {
  readonly part: CodeMessagePart
  /** The agent still works on it. */
  readonly isActive: boolean
}

/** One part of an answer. It is drawn again only when it has changed itself. */
export const PartView = memo(function PartView({ part, isActive }: PartViewProps) {
  const { drawApp } = useSessionThreadHost()
  switch (part.type) {
    case "text":
      return (
        <TextMessagePart part={part} isActive={isActive} components={sessionMarkdownComponents} />
      )
    case "harness_steps":
      return <StepsOfSession part={part} isActive={isActive} />
    case "task_callback":
      return <CallbackOutcome callback={part} />
    case "mcp_app_resource":
      // A host that draws no apps leaves nothing in the part's place.
      return drawApp?.(part) ?? null
    // What remains is a part that names a component, as reading `part.component` requires; a new
    // type of part needs a case of its own above.
    default:
      return (
        <CustomElementBlock
          element={{ type: "render_component", attributes: { component: part.component } }}
        />
      )
  }
})

/** Their files lead to themselves where something can open them. */
function StepsOfSession({
  part: { steps, pendingCallbackName },
  isActive
}: {
  readonly part: HarnessStepsPart
  readonly isActive: boolean
}) {
  const actions = useContext(StepActionsContext)
  const commands = useModuleLinkCommands()
  // Undefined means that files cannot be opened, and the steps stay as they are. Null is another
  // matter: files can be opened but there is no workspace, so the steps still go through
  // `withFileHrefs`.
  const workspace = commands?.canOpenFiles ? commands.workspace : undefined
  const linked = useMemo(
    () => (workspace === undefined ? steps : withFileHrefs(steps, workspace ?? undefined)),
    [steps, workspace]
  )
  // The directory is enabled once at least one step names a plugin, so other steps do not ask for
  // it.
  const plugins = useLocalPluginDirectory({
    isEnabled: steps.some((step) => "plugin" in step && step.plugin !== undefined)
  })
  // The hooks above must run before this early return, as React needs them in the same order each
  // time. Among other steps, `compact_context` is drawn by `HarnessSteps` like the rest.
  const [first] = steps
  if (steps.length === 1 && first?.kind === "compact_context") {
    // It was asked for by itself, and is no work to sum up.
    return (
      <ul className="text-ui-sm text-muted">
        <HarnessStepLine step={first} />
      </ul>
    )
  }
  return (
    <HarnessSteps
      steps={linked}
      isActive={isActive}
      pendingCallbackName={pendingCallbackName}
      plugins={plugins}
      actions={actions}
    />
  )
}
