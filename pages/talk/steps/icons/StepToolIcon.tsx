/*
 * Picks one icon for a step, from the most specific to the most general. The order of the checks
 * decides: connector, plugin, first source, then the kinds with icons of their own, and last the
 * icon by kind.
 */
import { IconMagnifier, IconWrench } from "../../../base/design-system/index.ts"
import type { HarnessStep } from "../HarnessStep.ts"
import { isUnifiedSearchStep } from "../harnessSummary.ts"
import { STEP_ICONS } from "../stepIcons.ts"
import { AgentIcon } from "./AgentIcon.tsx"
import { ConnectorIcon } from "./ConnectorIcon.tsx"
import { SandboxUpgradeIcon } from "./SandboxUpgradeIcon.tsx"
import { StepPluginIcon } from "./StepPluginIcon.tsx"

/** What a step was done with. */
export function StepToolIcon({ step }: { readonly step: HarnessStep }) {
  if (step.kind === "tool_call" && step.connector) {
    const { name, iconUrl } = step.connector
    return <ConnectorIcon connectorName={name} connectorIconUrl={iconUrl} />
  }
  if ("plugin" in step && step.plugin) return <StepPluginIcon plugin={step.plugin} />
  // Only the first source is drawn; an empty list goes on to the checks below.
  if ("sources" in step && step.sources[0]) {
    const { connectorDisplayName, connectorIconUrl } = step.sources[0]
    return (
      <ConnectorIcon connectorName={connectorDisplayName} connectorIconUrl={connectorIconUrl} />
    )
  }
  if (step.kind === "upgrade_sandbox") {
    return <SandboxUpgradeIcon isActive={step.state === "running"} />
  }
  if (step.kind === "subagent_task") return <AgentIcon agentId={step.agent} className="size-4" />
  // An operation without an agent's name, such as a list of all, gets the icon of its kind.
  if (step.kind === "subagent_operation" && step.agentName) {
    return <AgentIcon agentId={step.subagentId ?? step.agentName} className="size-4" />
  }
  // The unified search is a `tool_call` like others, so it must be told apart before the lookup by
  // kind.
  const Icon = isUnifiedSearchStep(step) ? IconMagnifier : (STEP_ICONS[step.kind] ?? IconWrench)
  return <Icon size={16} aria-hidden />
}
