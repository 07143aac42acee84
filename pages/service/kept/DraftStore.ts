import type { UserSession } from "#shared/service/session.ts"
import { captureException } from "../../base/telemetry/index.ts"
import { keepForAccount } from "../account-change/index.ts"
import { openDraftStorage } from "./openDraftStorage.ts"
import {
  keepMostRecentDrafts,
  MAX_PERSISTED_DRAFT_MESSAGES,
  type DraftsByChat,
  type StoredDraft
} from "./StoredDraft.ts"
import { withQuotaExceededFallback, type DraftStorage } from "./withQuotaExceededFallback.ts"

/** What an account has typed in its chats and not sent. */
export class DraftStore {
  #drafts: DraftsByChat = {}
  #isLoaded = false
  /** Begun last, and the one that takes what changes now. */
  #lastWrite: Promise<void> = Promise.resolve()
  #nextWrite: Promise<void> | null = null
  readonly #storage: DraftStorage
  readonly #listeners = new Set<() => void>()

  constructor(storage: DraftStorage) {
    this.#storage = withQuotaExceededFallback(storage)
    void this.#load()
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Whether the drafts of the last time are there. */
  readonly isLoaded = (): boolean => this.#isLoaded

  get(chatId: string): StoredDraft | undefined {
    const draft = this.#drafts[chatId]
    if (!draft?.isUnclaimed) return draft
    // Whoever reads it first shows it, and so nobody else may.
    const { isUnclaimed: _, ...own } = draft
    void this.set(chatId, own)
    return own
  }

  /** All whose name begins like that, by the rest of it, the oldest first. */
  find(beginning: string): [string, StoredDraft][] {
    return Object.entries(this.#drafts)
      .filter(([name]) => name.startsWith(beginning))
      .map(([name, draft]): [string, StoredDraft] => [name.slice(beginning.length), draft])
      .toSorted(([, a], [, b]) => (a.updatedAt ?? 0) - (b.updatedAt ?? 0))
  }

  /** Settles when the drafts of the last time are there. */
  async whenLoaded(): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<void>()
    const stop = this.subscribe(resolve)
    if (this.#isLoaded) resolve()
    await promise
    stop()
  }

  /**
   * Once it is loaded. Settles when it is on the disk. What changes in the same moment is written together:
   * words that move from one draft to another are never in both, and never in neither.
   */
  set(chatId: string, draft: StoredDraft | null): Promise<void> {
    const { [chatId]: _, ...others } = this.#drafts
    this.#drafts = draft
      ? keepMostRecentDrafts({ ...others, [chatId]: draft }, MAX_PERSISTED_DRAFT_MESSAGES)
      : others
    this.#nextWrite ??= this.#lastWrite = this.#writeAfter(this.#lastWrite)
    return this.#nextWrite
  }

  /** For a page that ends: it has no other moment. */
  flush(): void {
    if (this.#nextWrite) void this.#write()
  }

  async #load(): Promise<void> {
    try {
      this.#drafts = (await this.#storage.getItem()) ?? {}
    } catch (error) {
      // Where a page has no storage it can still be written in.
      captureException(error)
    }
    this.#isLoaded = true
    for (const listener of this.#listeners) listener()
  }

  async #writeAfter(earlier: Promise<void>): Promise<void> {
    await earlier
    await scheduler.yield()
    this.#nextWrite = null
    await this.#write()
  }

  async #write(): Promise<void> {
    try {
      await this.#storage.setItem(this.#drafts)
    } catch (error) {
      captureException(error)
    }
  }
}

const stores = new Map<string, DraftStore>()

keepForAccount({ reset: () => stores.clear() })

/** What was typed for the chats of one person in one workspace. Half-answered questions lie beside the messages. */
export function getDraftStore(
  { user, organization, workspace }: Pick<UserSession, "user" | "organization" | "workspace">,
  kind: "messages" | "questions" = "messages"
): DraftStore {
  const suffix = kind === "questions" ? " questions" : ""
  const accountId = `${user.id} ${organization.id} ${workspace.id}${suffix}`
  const store =
    stores.get(accountId) ?? new DraftStore(openDraftStorage(accountId, `${user.id}${suffix}`))
  stores.set(accountId, store)
  return store
}
