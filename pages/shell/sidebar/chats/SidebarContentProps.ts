import type { UserSession } from "#shared/service/session.ts"

/** What the sidebars of chat and work are given. */
export interface SidebarContentProps {
  readonly hideNewChat: boolean
  /** Under this name the new-chat button is one and the same on both surfaces, for transitions between them. */
  readonly newChatMotionLayoutId: string
  readonly session: UserSession
}
