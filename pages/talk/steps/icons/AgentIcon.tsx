/*
 * Draws an agent's picture from a numbered set of files. The number comes from the agent's id
 * unless the caller sets one.
 */
import { cn } from "../../../base/design-system/index.ts"
import { getAgentIconIndex } from "../session-work/agentIcons.ts"

const AGENT_ICON_BASE_PATH = "/icons/agent-selector"

interface AgentIconProps {
  readonly agentId: string
  readonly className?: string | undefined
  /** Sets it apart from the agents beside it. */
  readonly iconIndex?: number | undefined
}

/**
 * An `iconIndex` of 0 counts as set. A `className` replaces the default size, so it has to bring
 * its own.
 */
export function AgentIcon({ agentId, className, iconIndex }: AgentIconProps) {
  return (
    <img
      src={`${AGENT_ICON_BASE_PATH}/m-icon-${iconIndex ?? getAgentIconIndex(agentId)}.svg`}
      alt=""
      aria-hidden
      draggable={false}
      className={cn("shrink-0", className ?? "size-5")}
    />
  )
}
