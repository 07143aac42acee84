/*
 * Draws a row of small overlapping icons for the agents and processes that a step waits for. A
 * single target is treated as a list of one.
 */
import { cn, IconConsole } from "../../../base/design-system/index.ts"
import type { WaitTarget } from "../HarnessStep.ts"
import type { WaitTargetGroup } from "../session-work/waitTargets.ts"
import { AgentIcon } from "./AgentIcon.tsx"

/**
 * Of five targets the first three are drawn, and nothing here tells of the other two.
 */
const MAX_GROUP_ICONS = 3

/** What a step waits for, each a little over the one before. */
export function WaitTargetGroupIcons({ group }: { readonly group: WaitTargetGroup }) {
  const targets = group.kind === "target" ? [group.target] : group.targets
  return (
    <span aria-hidden className="inline-flex shrink-0">
      {targets.slice(0, MAX_GROUP_ICONS).map((target, index) => (
        <span
          key={getTargetKey(target)}
          className={cn("rounded-full bg-default text-subtle", index > 0 && "-ms-1")}
        >
          {target.kind === "subagent" ? (
            <AgentIcon
              agentId={target.subagentId}
              iconIndex={target.iconIndex}
              className="size-4"
            />
          ) : (
            <IconConsole size={16} />
          )}
        </span>
      ))}
    </span>
  )
}

/**
 * The prefix keeps React's keys apart when an agent and a process have the same id.
 */
const getTargetKey = (target: WaitTarget): string =>
  target.kind === "subagent" ? `subagent:${target.subagentId}` : `process:${target.processId}`
