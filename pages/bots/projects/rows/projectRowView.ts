/*
 * Works out what a project's row shows and says, from its counts and the words that the caller
 * passes in.
 */
import type { Project } from "../client/Project.ts"
import { projectTitleOf, type ProjectTitle } from "./projectTitleOf.ts"

/** What rows say of projects. */
export interface ProjectRowsCopy {
  readonly mentions: (count: number) => string
  readonly unread: string
}

export interface ProjectRowView extends ProjectTitle {
  readonly projectId: string
  readonly isUnread: boolean
  readonly mentionCount: number
  /** The dot and the pill in words. Null without news. */
  readonly news: string | null
}

export function toProjectRowView(
  { id, name, emoji, unreadCount, mentionCount }: Project,
  copy: ProjectRowsCopy
): ProjectRowView {
  // A mention makes a project unread even when unreadCount is 0.
  const isUnread = unreadCount > 0 || mentionCount > 0
  // Mentions come before unread posts: 4 unread with 3 mentions says mentions(3), 2 unread alone
  // says unread.
  return {
    projectId: id,
    ...projectTitleOf(emoji, name),
    isUnread,
    mentionCount,
    news: mentionCount > 0 ? copy.mentions(mentionCount) : isUnread ? copy.unread : null
  }
}
