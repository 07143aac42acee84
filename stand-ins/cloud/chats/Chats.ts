import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import { EventEmitter } from "node:events"
import type { ChatMessage, SendRequest } from "#shared/records/chat/index.ts"
import type { ChatListRequest, ChatPrivateContext, PinnedPlace } from "#shared/service/chat.ts"
import type { SharedCopy } from "#shared/service/chatShare.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import type { MessagePatches } from "../answers/Beat.ts"
import { chatIdOf } from "../base/messageId.ts"
import type { Account } from "../people/Account.ts"
import { Conversation, type RunningAnswer } from "./Conversation.ts"
import { firstChatsOf } from "./first-chats/firstChats.ts"
import { Projects } from "./Projects.ts"
import { PublishedChats } from "./PublishedChats.ts"
import { isUnread, type StoredChat } from "./StoredChat.ts"

type NewChat = Pick<
  Extract<SendRequest, { mode: "append" }>,
  "productType" | "projectId" | "isTemporary" | "meetingId"
>

type ChatAccess = Pick<ChatListRequest, "chatVisibility" | "chatPermission">

/** An answer that was stopped: how long it was written, and what the stop changed. */
export interface Stop {
  readonly elapsed: number
  readonly patches: MessagePatches
  /** What the answer does instead of what was planned. */
  readonly next?: RunningAnswer
}

export type ChatStops = EventEmitter<Record<string, [Stop]>>

const makeChatStops = (): ChatStops => new EventEmitter<Record<string, [Stop]>>().setMaxListeners(0)

/** What was said in a chat before anybody wrote there. */
type FirstMessages = (chat: StoredChat) => ChatMessage[]

/** One person's chats. */
export class Chats {
  /** Tells under a chat's id that its running answer was stopped. */
  readonly stops: ChatStops
  readonly #account: Account
  readonly #now: () => number
  readonly #published: PublishedChats
  readonly #firstMessagesOf: FirstMessages

  constructor(
    account: Account,
    now: () => number,
    firstMessagesOf: FirstMessages,
    stops: ChatStops = makeChatStops()
  ) {
    this.stops = stops
    this.#firstMessagesOf = firstMessagesOf
    this.#account = account
    this.#published = new PublishedChats(account)
    this.#now = now
  }

  /** A chat of the open workspace. */
  find(id: string): StoredChat {
    const chat = this.#look(id)
    if (!chat) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such chat here." })
    return chat
  }

  has(id: string): boolean {
    return this.#look(id) !== undefined
  }

  #look(id: string): StoredChat | undefined {
    const workspaceId = this.#account.workspace.id
    return this.#all.find((chat) => chat.id === id && chat.workspaceId === workspaceId)
  }

  /** The chat's messages as they are at that moment. */
  open(id: string, now = this.#now()): Conversation {
    const chat = this.find(id)
    const data = this.#account.own.within(`chat/${id}`)
    return new Conversation(data, now, () => this.#firstMessagesOf(chat))
  }

  /** Also one that somebody else has published. */
  findToRead(id: string): StoredChat {
    return this.#published.find(id) ?? this.find(id)
  }

  openToRead(id: string): Conversation {
    return this.#published.open(id, this.#now()) ?? this.open(id)
  }

  /** Lets everybody read a copy of the chat as it is now, or nobody. */
  share(id: string, copy: SharedCopy): void {
    const chat = this.find(id)
    if (copy.visibility === "private") this.#published.takeBack(copy.id)
    else if (chat.visibility === "incognito") throw new TRPCError({ code: "FORBIDDEN" })
    else this.#published.publish(copy.id, chat, this.open(id))
    this.change(id, { copies: [copy] })
  }

  /** The one that holds the message. */
  openWith(messageId: string): Conversation {
    return this.open(chatIdOf(messageId))
  }

  /** Ends the chat's running answer where it is. */
  stop(id: string): void {
    // One moment for both: who follows the answer is told no more than what is kept of it.
    const now = this.#now()
    const conversation = this.open(id, now)
    const { running } = conversation
    if (!running) return
    const patches = conversation.stop()
    this.change(id, { answeredAt: now, seenAt: now })
    this.stops.emit(id, { elapsed: now - running.startedAt, patches })
  }

  /** Removes a turn and all that follows it. */
  removeFrom(turn: number, id: string): void {
    this.stop(id)
    if (turn > 0) this.open(id).removeFrom(turn)
    else {
      for (const { id: copyId } of this.find(id).copies) this.#published.takeBack(String(copyId))
      this.#all = this.#all.filter((chat) => chat.id !== id)
    }
  }

  /** Those that the request asks for, the newest first; pinned ones in their order. */
  list(request: ChatListRequest): readonly StoredChat[] {
    const chats = this.#having(request).filter(
      (chat) =>
        (chat.pinnedPlace !== null) === request.pinned &&
        (!request.productType || chat.productType === request.productType) &&
        (request.includeProjectChats || chat.projectId === null) &&
        (request.includeScheduledTaskChats || chat.createdFromScheduledTaskId === null)
    )
    return request.pinned ? chats.toSorted(byPlace) : chats
  }

  /** Pinned or not, in projects and outside. */
  listAll(productType?: string): readonly StoredChat[] {
    return this.#having({}).filter((chat) => !productType || chat.productType === productType)
  }

  inProject(projectId: string, access: ChatAccess): readonly StoredChat[] {
    return this.#having(access).filter((chat) => chat.projectId === projectId)
  }

  /** The project is gone, and its chats stay. */
  leaveProject(projectId: string): void {
    this.#all = this.#all.map((chat) =>
      chat.projectId === projectId ? { ...chat, projectId: null } : chat
    )
  }

  unread(): UnreadChat[] {
    const { id: workspaceId } = this.#account.workspace
    return this.#all
      .filter((chat) => chat.workspaceId === workspaceId && isUnread(chat, this.#now()))
      .toSorted((a, b) => b.answeredAt - a.answeredAt)
      .map(({ id: chatId, projectId, productType }) => ({ chatId, projectId, productType }))
  }

  /** Where the chat is, whatever workspace is open. */
  placeOf(id: string): ChatPrivateContext | null {
    const chat = this.#all.find((chat) => chat.id === id)
    const organization = this.#account.organizations.find(({ id }) => id === chat?.organizationId)
    const workspace = organization?.workspaces.find(({ id }) => id === chat?.workspaceId)
    if (!organization || !workspace) return null
    return {
      organizationId: organization.id,
      organizationName: organization.name,
      workspaceId: workspace.id,
      workspaceName: workspace.name
    }
  }

  /** The latest chat about a meeting. */
  findAbout(meetingId: string): string | null {
    return this.#having({}).find((chat) => chat.meetingId === meetingId)?.id ?? null
  }

  create({ productType, projectId = null, isTemporary = false, meetingId }: NewChat): StoredChat {
    const now = this.#now()
    const { all: projects } = new Projects(this.#account)
    const created: StoredChat = {
      productType,
      // It may have been deleted while somebody wrote there. No list would have the chat.
      projectId: projects.some(({ id }) => id === projectId) ? projectId : null,
      visibility: isTemporary ? "incognito" : "private",
      id: randomUUID(),
      organizationId: this.#account.organization.id,
      workspaceId: this.#account.workspace.id,
      userTitle: null,
      updatedAt: new Date(now),
      permission: "write",
      features: null,
      integrations: null,
      libraries: null,
      createdById: this.#account.person.id,
      createdFrom: null,
      createdFromScheduledTaskId: null,
      meetingId: meetingId ?? null,
      expiredAt: isTemporary ? new Date(now + dayMs) : null,
      copies: [],
      foundTitle: { text: "", at: Infinity },
      answeredAt: 0,
      seenAt: 0,
      pinnedPlace: null
    }
    this.#all = [...this.#all, created]
    return created
  }

  change(id: string, change: Partial<StoredChat>): StoredChat {
    const changed = { ...this.find(id), ...change }
    this.#all = this.#all.map((chat) => (chat.id === id ? changed : chat))
    return changed
  }

  /** Puts the chat right below another pinned one, or on top of them. */
  pin({ chatId, previousChatId }: Omit<PinnedPlace, "nextChatId">): void {
    this.find(chatId)
    const others = this.#all
      .filter(({ id, pinnedPlace }) => pinnedPlace !== null && id !== chatId)
      .toSorted(byPlace)
      .map(({ id }) => id)
    const order = others.toSpliced(others.indexOf(previousChatId ?? "") + 1, 0, chatId)
    this.#all = this.#all.map((chat) => {
      const place = order.indexOf(chat.id)
      return place === -1 ? chat : { ...chat, pinnedPlace: place }
    })
  }

  /** Of the open workspace, the newest first. */
  #having({ chatVisibility = "private", chatPermission = "write" }: ChatAccess): StoredChat[] {
    const { id: workspaceId } = this.#account.workspace
    return this.#all
      .filter(
        (chat) =>
          chat.workspaceId === workspaceId &&
          chat.visibility === chatVisibility &&
          chat.permission === chatPermission
      )
      .toSorted((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
  }

  get #all(): readonly StoredChat[] {
    const { own } = this.#account
    const stored = own.read<readonly StoredChat[] | null>("chats", null)
    if (stored)
      return stored.filter(({ expiredAt }) => !expiredAt || expiredAt.getTime() > this.#now())
    const first = firstChatsOf(this.#account.person.id, this.#now())
    own.write("chats", first)
    return first
  }

  set #all(chats: readonly StoredChat[]) {
    this.#account.own.write("chats", chats)
  }
}

const dayMs = 24 * 60 * 60 * 1000

const byPlace = (a: StoredChat, b: StoredChat): number => a.pinnedPlace! - b.pinnedPlace!
