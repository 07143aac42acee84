/*
 * Turns the fixed list of conversations into stored chats for the first person, and leads back
 * from a chat's id to the conversation it was made from. The position in that list ties both
 * together: it is written into the id, spaces the times and orders the pinned chats.
 */
import { organizations } from "../../people/organizations.ts"
import { firstPeople } from "../../people/People.ts"
import type { StoredChat } from "../StoredChat.ts"
import { conversations } from "./conversations.ts"
import type { FirstChat } from "./FirstChat.ts"
import { projectIds } from "./firstProjects.ts"

const dayMs = 24 * 60 * 60 * 1000
const minuteMs = 60 * 1000

/**
 * Twelve padded digits follow. The chat at index 5 ends in 000000000005, which findFirstChat reads
 * back as 5; a number past the end of the list finds undefined.
 */
const idStart = "9b2f6e10-0000-4000-8000-"

/** Only the person who is there first has chats from the beginning. */
export function firstChatsOf(personId: string, now: number): StoredChat[] {
  if (personId !== firstPeople[0].id) return []
  const [{ id: organizationId, workspaces }] = organizations as [(typeof organizations)[0]]
  // Index 0 is asked 7 minutes before now and answered 6 minutes before, so its answer is already
  // complete.
  return conversations.map((chat, index) => {
    // Those of one day lie some minutes apart.
    const askedAt = now - chat.daysAgo * dayMs - (index + 1) * 7 * minuteMs
    // The first organization needs a second workspace, or reading its id throws and no chat is
    // returned at all.
    const workspace = workspaces[chat.isInOtherWorkspace ? 1 : 0]!
    return {
      id: idStart + String(index).padStart(12, "0"),
      organizationId,
      workspaceId: workspace.id,
      productType: chat.isOfChatProduct ? "chat" : "work",
      projectId: chat.project ? projectIds[chat.project] : null,
      visibility: chat.isShared ? "public" : "private",
      permission: chat.isArchived ? "read_only" : "write",
      userTitle: null,
      foundTitle: { text: chat.title, at: askedAt },
      updatedAt: new Date(askedAt),
      answeredAt: askedAt + minuteMs,
      seenAt: chat.isUnread ? 0 : now,
      pinnedPlace: chat.isPinned ? index : null,
      features: null,
      integrations: null,
      libraries: null,
      createdById: personId,
      createdFrom: null,
      createdFromScheduledTaskId: chat.isScheduled ? "5c3e9d70-0000-4000-8000-000000000001" : null,
      meetingId: null,
      expiredAt: null,
      ...(chat.daysLeft !== undefined && {
        retentionExpiresAt: new Date(now + chat.daysLeft * dayMs)
      }),
      copies: chat.isShared ? [{ visibility: "public" }] : []
    }
  })
}

/** What was said there. None for a chat that began later. */
export const findFirstChat = (chatId: string): FirstChat | undefined =>
  chatId.startsWith(idStart) ? conversations[Number(chatId.slice(idStart.length))] : undefined
