/*
 * Stands in for the chat service with lists kept in the closure of answerChatService. Questions
 * read them and changes replace them, so a list asked for after a change shows it. Pins are kept
 * as ids beside the chats, in the order shown, and being archived is a flag that stands for the
 * read_only permission.
 */
import type { ChatListRequest, ListChat, PinnedPlace } from "#shared/service/chat.ts"
import type {
  NewProject,
  ProjectChange,
  ProjectPlace,
  ProjectRequest
} from "#shared/service/project.ts"
import { aListChat } from "../../../parts/chat-lists/examples/aListChat.ts"
import {
  aProject,
  aProjectWithChats
} from "../../../parts/chat-lists/examples/aProjectWithChats.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

const dayMs = 24 * 60 * 60_000
const switches = ["chatTabEnabled", "codeTabEnabled", "workTabEnabled", "workAccessEnabled"]

/** Chats with these titles, the newest first, one for each day. */
export const chatsCalled = (titles: readonly string[], now = Date.now()): ListChat[] =>
  titles.map((title, index) =>
    aListChat({
      id: `chat-${index}`,
      title,
      generatedTitle: title,
      updatedAt: new Date(now - index * dayMs)
    })
  )

/** Answers the sidebar's questions for one person. Gives what was asked, in its order. */
export function answerChatService(
  chats: readonly ListChat[],
  pinnedIds: readonly string[] = [],
  unreadIds: readonly string[] = [],
  projectNames: readonly string[] = [],
  /** Chats in one answer, however many are asked for. */
  mostAtOnce = Infinity
) {
  // Copies, because last writes pinned onto the chats that it lists; those of the caller stay as
  // given.
  let all = chats.map((chat) => ({ ...chat, isArchived: false }))
  let pinned = [...pinnedIds]
  // A project's name is its id too, so names have to differ.
  let projects = projectNames.map((name) => aProject({ id: name, name }))
  let metadata: Record<string, Record<string, unknown>> = {}
  // Puts a changed copy in the chat's own position; an unknown id changes nothing.
  const change = (id: string, change: Partial<(typeof all)[0]>): void => {
    all = all.map((chat) => (chat.id === id ? { ...chat, ...change } : chat))
  }
  // Answers one page. Archived chats come only for read_only, and project chats are left out only
  // when includeProjectChats is false. With three chats and mostAtOnce 2, the first answer holds
  // chat-0 and chat-1 and gives the time of chat-1 as cursor; asked with that, the second holds
  // chat-2, the only older one.
  const last = (request: Partial<ChatListRequest> & { cursor?: Date | null }) => {
    const { cursor, limit = 40, pinned: isPinned = false, chatPermission = "write" } = request
    if (request.chatVisibility === "public") return { items: [] }
    const listed = all.filter(
      ({ id, isArchived, projectId, updatedAt }) =>
        pinned.includes(id) === isPinned &&
        isArchived === (chatPermission === "read_only") &&
        (request.includeProjectChats !== false || projectId === null) &&
        (!cursor || updatedAt < cursor)
    )
    // Pinned chats follow the order of the ids and ignore the limit. An id with no listed chat,
    // such as a deleted one, yields an empty array, which flatMap drops.
    const items = isPinned
      ? pinned.flatMap((id) => listed.find((chat) => chat.id === id) ?? [])
      : listed.slice(0, Math.min(limit, mostAtOnce))
    // The cursor is the last chat's time and the filter takes strictly older ones, so chats have
    // to stand newest first, with differing times.
    const nextCursor = items.length < listed.length ? items.at(-1)?.updatedAt : undefined
    return { items: items.map((chat) => Object.assign(chat, { pinned: isPinned })), nextCursor }
  }
  return answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => false,
    "settings.get": () => ({
      ...Object.fromEntries(switches.map((name) => [name, { value: true }])),
      appName: { value: null },
      customLogo: { value: null }
    }),
    "chat.last": last,
    "project.list": () => projects,
    "project.byId": ({ id, chatPermission = "write" }: ProjectRequest) =>
      aProjectWithChats(
        all.filter(
          ({ projectId, isArchived }) =>
            projectId === id && isArchived === (chatPermission === "read_only")
        ),
        projects.find((project) => project.id === id),
        chatPermission
      ),
    "project.create": (project: NewProject) => {
      const created = aProject({ ...project, id: project.name })
      projects = [created, ...projects]
      return created
    },
    "project.updateOneById": (change: ProjectChange) => {
      projects = projects.map((project) =>
        project.id === change.id ? { ...project, ...change } : project
      )
    },
    "project.addChat": ({ projectId, chatId }: { projectId: string; chatId: string }) =>
      change(chatId, { projectId }),
    "project.reorder": ({ id, previousProjectId }: ProjectPlace) => {
      const others = projects.filter((project) => project.id !== id)
      // A predecessor that is not found gives -1, and so place 0, the top. Moving z after x in x,
      // y, z leaves x, y, and place 1 then gives x, z, y.
      const place = others.findIndex((project) => project.id === previousProjectId) + 1
      projects = others.toSpliced(
        place,
        0,
        projects.find((project) => project.id === id)!
      )
    },
    "project.delete": ({ id }: { id: string }) => {
      projects = projects.filter((project) => project.id !== id)
      // The chats outlive their project and stand outside projects from then on.
      all = all.map((chat) => (chat.projectId === id ? { ...chat, projectId: null } : chat))
    },
    "notifications.unreadChats": () =>
      unreadIds.map((chatId) => ({ chatId, projectId: null, productType: "work" })),
    "featureMetadata.all": () => metadata,
    "featureMetadata.update": ({ feature, data }: { feature: string; data: object }) => {
      // Merged field by field within the feature: what the update does not name is kept.
      metadata = { ...metadata, [feature]: { ...metadata[feature], ...data } }
    },
    "chat.setPinned": ({ chatId, pinned: isPinned }: { chatId: string; pinned: boolean }) => {
      // Taking the id out first keeps a chat that is pinned again from standing there twice; it
      // moves to the top instead.
      const others = pinned.filter((id) => id !== chatId)
      pinned = isPinned ? [chatId, ...others] : others
    },
    "chat.movePinned": ({ chatId, previousChatId }: PinnedPlace) => {
      // The index is looked up after the removal, so it counts places without the moved chat. As
      // with projects, a neighbour that is not found means the top.
      const others = pinned.filter((id) => id !== chatId)
      pinned = others.toSpliced(others.indexOf(previousChatId ?? "") + 1, 0, chatId)
    },
    "chat.setPermission": ({ id, permission }: { id: string; permission: string }) => {
      change(id, { isArchived: permission === "read_only" })
      // Archiving unpins, and restoring does not bring the pin back.
      pinned = pinned.filter((pinnedId) => pinnedId !== id)
      return { projectId: null }
    },
    "chat.rename": ({ id, title }: { id: string; title: string }) =>
      change(id, { userTitle: title }),
    "chat.delete": ({ id }: { id: string }) => {
      all = all.filter((chat) => chat.id !== id)
    }
  })
}
