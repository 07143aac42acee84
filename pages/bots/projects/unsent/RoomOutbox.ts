import {
  computeBackoffDelay,
  getErrorHttpStatus,
  getRetryAfterMs
} from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { browserWakeSignal, Pause } from "../../../base/wake/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { Account, Entries } from "../../../service/kept/index.ts"
import { errorCodeOf, refusalOf, troubleReasonOf } from "../../procedures/index.ts"
import type { ProjectsClient } from "../client/createBffProjectsClient.ts"
import { newMessageId, type RoomPost } from "../room/posts.ts"
import { toLocalPost, unsentPosts, type UnsentPost } from "./UnsentPost.ts"

type PostSender = Pick<ProjectsClient, "post">

/** Sends one person's posts, one after the other, for as long as it takes. */
export class RoomOutbox {
  /** The page's own may be another one after a change of language. */
  sender: PostSender
  readonly #kept: Entries<UnsentPost>
  /** Shows the post in its room before it leaves this one. */
  readonly #onSent: (post: RoomPost) => void
  readonly #listeners = new Listeners()
  #posts: ReadonlyMap<string, UnsentPost> = new Map()
  #isSending = false
  #isHeld = false
  #hasEnded = false
  readonly #pause = new Pause()
  readonly #stopWaking: () => void

  constructor(
    sender: PostSender,
    kept: Entries<UnsentPost>,
    onSent: (post: RoomPost) => void,
    hearOfWake = browserWakeSignal
  ) {
    this.sender = sender
    this.#kept = kept
    this.#onSent = onSent
    this.#stopWaking = hearOfWake(this.#pause.end)
    void this.#takeUp()
  }

  readonly subscribe = this.#listeners.subscribe
  /** By id, in the order in which they were written. */
  readonly getSnapshot = (): ReadonlyMap<string, UnsentPost> => this.#posts

  /** It is on the disk when this resolves, or has no way there. */
  async post(post: Omit<UnsentPost, "status">): Promise<void> {
    this.#set(newMessageId(post.at), { ...post, status: { kind: "sending", cause: null } })
    await this.#kept.settled()
    void this.#go()
  }

  /** Under its old id: where only the answer was lost the room gets it once. */
  readonly tryAgain = (id: string): void => {
    const post = this.#posts.get(id)
    if (!post) return
    this.#set(id, { ...post, status: { kind: "sending", cause: null } })
    this.#pause.end()
    void this.#go()
  }

  readonly discard = (id: string): void => this.#forget(id)

  /** Nothing goes out while the person is moved to another account. */
  hold(isHeld: boolean): void {
    this.#isHeld = isHeld
    if (!isHeld) void this.#go()
  }

  /** What hasn't gone waits on the disk. */
  end(): void {
    this.#hasEnded = true
    this.#stopWaking()
    this.#pause.end()
  }

  async #takeUp(): Promise<void> {
    await this.#kept.whenLoaded()
    const left = this.#kept.find().map(([id]) => [id, this.#kept.read(id)!] as const)
    this.#change(new Map([...left, ...this.#posts].toSorted(([, a], [, b]) => a.at - b.at)))
    void this.#go()
  }

  get #next(): string | undefined {
    return [...this.#posts].find(([, { status }]) => status.kind === "sending")?.[0]
  }

  async #go(): Promise<void> {
    if (this.#isSending || !this.#kept.isLoaded()) return
    this.#isSending = true
    let failures = 0
    for (let id = this.#next; id && !this.#hasEnded && !this.#isHeld; id = this.#next) {
      const waitMs = await this.#sendOne(id)
      failures = waitMs === null ? 0 : failures + 1
      if (waitMs !== null) await this.#pause.wait(Math.max(waitMs, backoffMs(failures)))
    }
    this.#isSending = false
  }

  /** Gives how long the service wants to be left alone; null once there is nothing to wait for. */
  async #sendOne(id: string): Promise<number | null> {
    const { projectId, parentId, text } = this.#posts.get(id)!
    try {
      const sent = await this.sender.post(projectId, { parentId, text }, id)
      if (this.#hasEnded) return null
      this.#onSent(sent)
      this.#forget(id)
      return null
    } catch (error) {
      const post = this.#posts.get(id)
      if (!post || this.#hasEnded) return null
      const status = statusAfter(error)
      this.#set(id, { ...post, status })
      return status.kind === "sending" ? (getRetryAfterMs(error) ?? 0) : null
    }
  }

  #set(id: string, post: UnsentPost): void {
    this.#kept.write(id, post)
    this.#change(new Map(this.#posts).set(id, post))
  }

  #forget(id: string): void {
    this.#kept.forget(id)
    this.#change(new Map([...this.#posts].filter(([known]) => known !== id)))
  }

  #change(posts: ReadonlyMap<string, UnsentPost>): void {
    this.#posts = posts
    this.#listeners.tell()
  }
}

const backoffMs = (attempts: number): number =>
  computeBackoffDelay(attempts, { baseMs: 2000, capMs: 60_000 })

export function statusAfter(error: unknown): UnsentPost["status"] {
  const code = errorCodeOf(error)
  if (code === null) return { kind: "sending", cause: "offline" }
  const refusal = refusalOf(code)
  if (refusal === "not_found") return { kind: "not_sent", reason: "gone" }
  if (refusal === "not_allowed") return { kind: "not_sent", reason: "no_access" }
  const isTooLarge = code === "PAYLOAD_TOO_LARGE" || getErrorHttpStatus(error) === 413
  if (code === "BAD_REQUEST" || isTooLarge) return { kind: "not_sent", reason: "refused" }
  const isUpdating = troubleReasonOf(code) === "updating"
  return { kind: "sending", cause: isUpdating ? "updating" : "unavailable" }
}

let current: { readonly account: string; readonly outbox: RoomOutbox } | null = null

keepForAccount({
  hold: (isHeld) => current?.outbox.hold(isHeld),
  stop() {
    current?.outbox.end()
    current = null
  }
})

/** One for all rooms. It goes on when its author leaves the bots' pages. */
export function roomOutboxOf(
  account: Account,
  sender: PostSender,
  onSent: (post: RoomPost) => void
): RoomOutbox {
  const { user, organization, workspace } = account
  const key = JSON.stringify([user.id, organization.id, workspace.id])
  if (current?.account !== key) {
    current?.outbox.end()
    current = { account: key, outbox: new RoomOutbox(sender, unsentPosts(account), onSent) }
  }
  current.outbox.sender = sender
  return current.outbox
}

/** What of it a room shows between its own posts. */
export const localPostsOf = (
  unsent: ReadonlyMap<string, UnsentPost>,
  projectId: string,
  parentId: string | null
): readonly RoomPost[] =>
  [...unsent]
    .filter(([, post]) => post.projectId === projectId && post.parentId === parentId)
    .map(([id, post]) => toLocalPost(id, post))
