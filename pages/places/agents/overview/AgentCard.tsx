import type { ReactNode } from "react"
import type { AgentAvatar } from "#shared/service/agent.ts"
import { AgentTile } from "../builder/AgentTile.tsx"

export interface AgentCardProps {
  readonly avatar: AgentAvatar | undefined
  readonly name: string
  readonly description: string | null
  /** Beside the picture. */
  readonly detail?: ReactNode
}

/** What an agent, or a template of one, shows of itself in the grid. Stands in a link or a button. */
export const AgentCard = ({ avatar, name, description, detail }: AgentCardProps) => (
  <>
    <span className="mb-2 flex w-full items-start justify-between gap-2">
      <AgentTile avatar={avatar} size={40} />
      {detail}
    </span>
    <span dir="auto" className="line-clamp-2 w-full text-ui-md font-medium wrap-anywhere">
      {name}
    </span>
    <span dir="auto" className="line-clamp-3 w-full text-ui-sm wrap-anywhere text-muted">
      {description}
    </span>
  </>
)

/** Of the link or the button. */
export const agentCardClasses =
  "flex size-full min-w-0 flex-col items-start gap-1 rounded-card-md border border-default bg-card p-4 text-start text-default shadow-card hover:border-darker off:opacity-60"
