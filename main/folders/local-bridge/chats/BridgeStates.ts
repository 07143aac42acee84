import { type ChatReference, toChatKey } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalBridgeState } from "#shared/desktop/computer-access/folderAccess.ts"

interface Follower {
  /** Changes with a draft that becomes a chat. */
  key: string
  readonly tell: (state: LocalBridgeState | null) => void
}

/** How each chat's connection to this computer is, as its pages show it. */
export class BridgeStates {
  readonly #states = new Map<string, LocalBridgeState>()
  readonly #followers = new Set<Follower>()

  /** Null without a connection. */
  read(chat: ChatReference): LocalBridgeState | null {
    return this.#states.get(toChatKey(chat)) ?? null
  }

  set(chat: ChatReference, state: LocalBridgeState | null): void {
    const key = toChatKey(chat)
    if (state === null) this.#states.delete(key)
    else this.#states.set(key, state)
    this.#tell(key)
  }

  /** Whoever follows the draft follows the chat from now on. */
  move(draft: ChatReference, chat: ChatReference): void {
    const [from, to] = [toChatKey(draft), toChatKey(chat)]
    const state = this.#states.get(from)
    this.#states.delete(from)
    if (state !== undefined) this.#states.set(to, state)
    for (const follower of this.#followers) if (follower.key === from) follower.key = to
    if (state !== undefined) this.#tell(to)
  }

  /** Tells the state, then each change. Gives the function that ends it. */
  follow(chat: ChatReference, tell: Follower["tell"]): () => void {
    const follower = { key: toChatKey(chat), tell }
    this.#followers.add(follower)
    tell(this.read(chat))
    return () => void this.#followers.delete(follower)
  }

  #tell(key: string): void {
    const state = this.#states.get(key) ?? null
    for (const follower of this.#followers) if (follower.key === key) follower.tell(state)
  }
}
