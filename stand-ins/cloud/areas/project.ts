/*
 * Manages projects and which chats belong to them. Membership is stored on the chat, as its
 * `projectId`, so adding and removing change the chat and leave the project alone.
 */
import type { ProjectHandlers } from "#shared/service/project.ts"
import type { Chats } from "../chats/Chats.ts"
import { Projects } from "../chats/Projects.ts"
import { toRecord, type StoredChat } from "../chats/StoredChat.ts"
import type { Account } from "../people/Account.ts"

export function project(account: Account, chats: Chats, now: () => number): ProjectHandlers {
  const projects = new Projects(account)

  const toProjectChat = (chat: StoredChat) => {
    // Visibility and permission are taken out of the record because a project's chat carries them
    // under other names.
    const { visibility, permission, updatedAt, ...record } = toRecord(chat, now())
    const conversation = chats.open(chat.id)
    // Relies on a chat having at least one message; its creation time stands for that of the chat.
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
      projects.all.filter((project) => !productType || project.productType === productType),
    byId: ({ id, chatVisibility, chatPermission }) => ({
      ...projects.find(id),
      chats: Object.fromEntries(
        chats
          .inProject(id, { chatVisibility, chatPermission })
          .map((chat) => [chat.id, toProjectChat(chat)])
      )
    }),
    addChat({ projectId, chatId }) {
      // Looking up the project first keeps a chat from getting the id of a project that can't be
      // found.
      chats.change(chatId, { projectId: projects.find(projectId).id })
    },
    removeChat({ projectId, chatId }) {
      // A chat that has moved to another project meanwhile stays there.
      if (chats.find(chatId).projectId === projectId) chats.change(chatId, { projectId: null })
    },
    create: (project) => projects.create(project),
    updateOneById: (change) => void projects.change(change),
    reorder: (place) => projects.move(place),
    setCrossChatContext: (id, crossChatContextEnabled) =>
      void projects.change({ id, crossChatContextEnabled }),
    delete(id) {
      projects.delete(id)
      // The chats outlive their project, and only lose their tie to it.
      chats.leaveProject(id)
    }
  }
}
