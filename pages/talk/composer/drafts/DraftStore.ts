import type { UserSession } from "#shared/service/session.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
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
  #isWriting = false
  #isBehind = false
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
    this.set(chatId, own)
    return own
  }

  /** Once it is loaded. */
  set(chatId: string, draft: StoredDraft | null): void {
    const { [chatId]: _, ...others } = this.#drafts
    this.#drafts = draft
      ? keepMostRecentDrafts({ ...others, [chatId]: draft }, MAX_PERSISTED_DRAFT_MESSAGES)
      : others
    void this.#write()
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

  /** One write at a time, the last state of all. */
  async #write(): Promise<void> {
    this.#isBehind = true
    if (this.#isWriting) return
    this.#isWriting = true
    try {
      while (this.#isBehind) {
        this.#isBehind = false
        // oxlint-disable-next-line no-await-in-loop
        await this.#storage.setItem(this.#drafts)
      }
    } catch (error) {
      captureException(error)
    }
    this.#isWriting = false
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
