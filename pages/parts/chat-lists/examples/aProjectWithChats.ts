import type { ListChat } from "#shared/service/chat.ts"
import type { Project, ProjectWithChats } from "#shared/service/project.ts"
import { toProjectChat } from "../cache/convertChat.ts"

export const aProject = (project: Partial<Project> = {}): Project => ({
  id: "shop",
  name: "The new shop",
  icon: null,
  productType: "work",
  crossChatContextEnabled: true,
  ...project
})

export const aProjectWithChats = (
  chats: readonly ListChat[],
  project: Partial<Project> = {},
  chatPermission = "write"
): ProjectWithChats => ({
  ...aProject(project),
  chats: Object.fromEntries(chats.map((chat) => [chat.id, toProjectChat(chat, { chatPermission })]))
})
