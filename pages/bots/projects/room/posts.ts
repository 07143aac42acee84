import type { PostContent, RoomPost as WirePost } from "#shared/records/bots/BotProject.ts"
import type { RoomFile } from "../files/roomFiles.ts"
import { sameActor, type ActorRef } from "./actors.ts"

export interface Reaction {
  readonly emoji: string
  readonly by: readonly ActorRef[]
}

/** What was answered below a post. */
export interface ThreadSummary {
  readonly replyCount: number
  /** ISO text. */
  readonly lastReplyAt: string
  readonly by: readonly ActorRef[]
}

/** One post of a room, as pages show it. */
export interface RoomPost {
  readonly id: string
  readonly projectId: string
  /** The post that it replies to. */
  readonly parentId: string | null
  readonly author: ActorRef
  /** ISO text. */
  readonly createdAt: string
  readonly title: string | null
  /** Room text. */
  readonly text: string
  readonly forAgents: string | null
  readonly reactions: readonly Reaction[]
  readonly thread: ThreadSummary | null
  readonly visibleTo: string | null
  readonly apps: readonly Extract<PostContent, { readonly type: "app" }>[]
  readonly files: readonly RoomFile[]
  /** "sending" until the service has given it back. */
  readonly delivery: "sending" | "sent"
  readonly origin?: WirePost["origin"]
}

export interface RoomPage {
  /** The oldest first. */
  readonly messages: readonly RoomPost[]
  readonly olderCursor: string | null
}

/** A post with all that was said about it. */
export interface RoomThread {
  readonly parent: RoomPost
  /** The oldest first. */
  readonly replies: readonly RoomPost[]
}

/** A UUID of version 7: later ones sort after earlier ones. */
export function newMessageId(now: number = Date.now()): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  for (let place = 0; place < 6; place += 1) {
    bytes[place] = Math.floor(now / 2 ** (8 * (5 - place))) % 256
  }
  bytes[6] = 0x70 | (bytes[6]! & 0x0f)
  bytes[8] = 0x80 | (bytes[8]! & 0x3f)
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("")
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    hex.slice(12, 16),
    hex.slice(16, 20),
    hex.slice(20)
  ].join("-")
}

/** Shown until the service gives it back. */
export const localPostOf = (
  post: Pick<RoomPost, "projectId" | "parentId" | "text"> & { readonly authorId: string },
  now: number = Date.now()
): RoomPost => ({
  id: newMessageId(now),
  projectId: post.projectId,
  parentId: post.parentId,
  author: { kind: "person", id: post.authorId },
  createdAt: new Date(now).toISOString(),
  title: null,
  text: post.text,
  forAgents: null,
  reactions: [],
  thread: null,
  visibleTo: null,
  apps: [],
  files: [],
  delivery: "sending"
})

export const isPendingMessage = ({ delivery }: RoomPost): boolean => delivery === "sending"

/** What the service lists, with the posts between that are still on their way. */
export function withLocalPosts(
  fresh: readonly RoomPost[],
  cached: readonly RoomPost[]
): readonly RoomPost[] {
  const listed = new Set(fresh.map(({ id }) => id))
  const local = cached.filter((post) => isPendingMessage(post) && !listed.has(post.id))
  if (local.length === 0) return fresh
  const all = [...fresh]
  for (const post of local) {
    const time = Date.parse(post.createdAt)
    const place = all.findIndex(({ createdAt }) => Date.parse(createdAt) > time)
    all.splice(place === -1 ? all.length : place, 0, post)
  }
  return all
}

export function joinRoomPages(older: RoomPage, newer: RoomPage): RoomPage {
  if (older.messages.length === 0 && newer.olderCursor !== null) {
    return { ...newer, olderCursor: older.olderCursor }
  }
  const known = new Set(newer.messages.map(({ id }) => id))
  const above = older.messages.filter(({ id }) => !known.has(id))
  if (above.length === 0) return newer
  return { messages: [...above, ...newer.messages], olderCursor: older.olderCursor }
}

export function toggleReactionOf(post: RoomPost, emoji: string, actor: ActorRef): RoomPost {
  const { reactions } = post
  if (!reactions.some((reaction) => reaction.emoji === emoji)) {
    return { ...post, reactions: [...reactions, { emoji, by: [actor] }] }
  }
  const toggled = reactions.map((reaction) => {
    if (reaction.emoji !== emoji) return reaction
    const others = reaction.by.filter((by) => !sameActor(by, actor))
    return { emoji, by: others.length < reaction.by.length ? others : [...reaction.by, actor] }
  })
  return { ...post, reactions: toggled.filter(({ by }) => by.length > 0) }
}
