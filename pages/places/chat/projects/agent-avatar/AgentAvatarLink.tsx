/*
 * Draws an agent's avatar as something to press, and a plain coloured place for the time before it
 * is drawn. Both send their props through toButton, which gives them the same size and the role,
 * focus and keys of a button.
 */
import type { ComponentProps, KeyboardEvent } from "react"
import {
  AgentAvatar,
  AgentAvatarContainer,
  cn,
  type AgentAvatarRecord
} from "../../../../base/design-system/index.ts"

const AGENT_AVATAR_CONTAINER_CLASSNAME = "size-8 shrink-0 cursor-pointer rounded-control"

interface AvatarButtonProps extends Omit<ComponentProps<"span">, "onClick"> {
  /**
   * Takes no event, because a key press calls it as well as a click.
   */
  readonly onClick: () => void
}

export interface AgentAvatarLinkProps extends AvatarButtonProps {
  readonly avatar: AgentAvatarRecord
}

/** An agent's avatar that leads to the agent. Its name comes as `aria-label`. */
export function AgentAvatarLink({ avatar, ...buttonProps }: AgentAvatarLinkProps) {
  return (
    <AgentAvatarContainer avatar={avatar} {...toButton(buttonProps)}>
      <AgentAvatar size={32} animation="entry" />
    </AgentAvatarContainer>
  )
}

export interface AgentAvatarPlaceholderProps extends AvatarButtonProps {
  readonly avatar: AgentAvatarRecord | null
}

/** The same place in the avatar's colour, before the avatar is drawn. */
export function AgentAvatarPlaceholder({ avatar, ...buttonProps }: AgentAvatarPlaceholderProps) {
  // Only a pixel avatar brings its own colour; another type, or null, gets the neutral one.
  const backgroundColor =
    avatar?.type === "pixel_avatar" ? avatar.background_color : "var(--neutral-700)"
  return <span {...toButton(buttonProps)} style={{ backgroundColor }} />
}

/**
 * The role, the tab stop and the handlers stand after the caller's props and so win over them,
 * while the caller's className is merged in.
 */
const toButton = ({ onClick, className, ...elementProps }: AvatarButtonProps) => ({
  ...elementProps,
  role: "button",
  tabIndex: 0,
  onClick,
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== "Enter" && event.key !== " ") return
    // Keeps the space bar from scrolling the page.
    event.preventDefault()
    onClick()
  },
  className: cn(AGENT_AVATAR_CONTAINER_CLASSNAME, "inline-block", className)
})
