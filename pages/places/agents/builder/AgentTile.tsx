/*
 * Draws an agent's avatar at the given size or, without one, a muted square of the same size
 * holding a bot icon at half of it: 40 gives an icon of 20, hidden from screen readers.
 */
import type { AgentAvatar as AgentAvatarData } from "#shared/service/agent.ts"
import { AgentAvatar, AgentAvatarContainer, IconBot } from "../../../base/design-system/index.ts"

export interface AgentTileProps {
  readonly avatar: AgentAvatarData | undefined
  /** Width and height in pixels. */
  readonly size: number
}

/** What stands for an agent beside its name. */
export const AgentTile = ({ avatar, size }: AgentTileProps) =>
  avatar ? (
    <AgentAvatarContainer avatar={avatar} className="align-top">
      <AgentAvatar size={size} />
    </AgentAvatarContainer>
  ) : (
    <span
      className="grid shrink-0 place-items-center rounded-control bg-muted text-muted"
      style={{ width: size, height: size }}
    >
      <IconBot aria-hidden size={size / 2} />
    </span>
  )
