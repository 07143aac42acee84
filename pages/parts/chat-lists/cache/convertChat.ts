/*
 * Converts chats between the shape of the lists and that of a project, copying field by field so
 * that nothing else of the source comes along. What a list's chat lacks is filled in: the creation
 * time from `updatedAt`, the access from the list's filters, and an empty first message under the
 * chat's own id.
 */
import { PERMISSIONS, VISIBILITIES } from "#shared/records/chat/kinds.ts"
import type { ListChat } from "#shared/service/chat.ts"
import type { ProjectChat } from "#shared/service/project.ts"
import type { ListFilters } from "./listFilters.ts"

/**
 * Without `projectId` in the type, a project's chat can be passed as well as a list's.
 */
type ListedAnywhere = Omit<ListChat, "projectId">

/** A chat as lists show it, once it is in no project. */
export const toListChat = (chat: ListedAnywhere): ListChat => ({
  id: chat.id,
  title: chat.title,
  generatedTitle: chat.generatedTitle,
  userTitle: chat.userTitle,
  updatedAt: chat.updatedAt,
  pinned: chat.pinned,
  projectId: null,
  ...(chat.retentionExpiresAt && { retentionExpiresAt: chat.retentionExpiresAt })
})

/** A chat as its project shows it, until the service tells more of it. */
export const toProjectChat = (chat: ListChat, filters: ListFilters): ProjectChat => ({
  id: chat.id,
  createdAt: chat.updatedAt,
  updatedAt: chat.updatedAt,
  title: chat.title,
  userTitle: chat.userTitle,
  generatedTitle: chat.generatedTitle,
  pinned: chat.pinned,
  chatVisibility:
    filters.chatVisibility === VISIBILITIES.PUBLIC ? VISIBILITIES.PUBLIC : VISIBILITIES.PRIVATE,
  chatPermission:
    filters.chatPermission === PERMISSIONS.READ_ONLY ? PERMISSIONS.READ_ONLY : PERMISSIONS.WRITE,
  ...(chat.retentionExpiresAt && { retentionExpiresAt: chat.retentionExpiresAt }),
  firstMessage: {
    id: chat.id,
    createdAt: chat.updatedAt,
    chatId: chat.id,
    content: "",
    parentId: null,
    role: "user"
  }
})
