import type { Project, ProjectHandlers } from "#shared/service/project.ts"
import { TRPCError } from "@trpc/server"
import type { Chats } from "../chat/Chats.ts"
import { firstProjects } from "../chat/first-chats/firstProjects.ts"
import { toRecord, type StoredChat } from "../chat/StoredChat.ts"
import type { Account } from "../people/Account.ts"

export function project(account: Account, chats: Chats, now: () => number): ProjectHandlers {
  const all = (): readonly Project[] =>
    account.here.read("projects", firstProjects(account.workspace.id))

  const find = (id: string): Project => {
    const project = all().find((project) => project.id === id)
    if (!project) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such project." })
    return project
  }

  const toProjectChat = (chat: StoredChat) => {
    const { visibility, permission, updatedAt, ...record } = toRecord(chat, now())
    const conversation = chats.open(chat.id)
    const [first] = conversation.branch
    const firstMessage = conversation.message(first!)
    return {
      ...record,
      updatedAt,
      createdAt: firstMessage.createdAt,
      chatVisibility: visibility,
      chatPermission: permission,
      firstMessage
    }
  }

  return {
    list: (productType) =>
      all().filter((project) => !productType || project.productType === productType),
    byId: ({ id, chatVisibility, chatPermission }) => ({
      ...find(id),
      chats: Object.fromEntries(
        chats
          .inProject(id, { chatVisibility, chatPermission })
          .map((chat) => [chat.id, toProjectChat(chat)])
      )
    }),
    addChat({ projectId, chatId }) {
      chats.change(chatId, { projectId: find(projectId).id })
    },
    removeChat({ projectId, chatId }) {
      if (chats.find(chatId).projectId === projectId) chats.change(chatId, { projectId: null })
    },
    updateOneById({ id, name }) {
      const changed = { ...find(id), name }
      account.here.write(
        "projects",
        all().map((project) => (project.id === id ? changed : project))
      )
    }
  }
}
