import { keepMostRecentDrafts, type DraftsByChat } from "./StoredDraft.ts"

/** Keeps all drafts of an account as one value. */
export interface DraftStorage {
  readonly getItem: () => Promise<DraftsByChat | null>
  readonly setItem: (drafts: DraftsByChat) => Promise<void>
  readonly removeItem: () => Promise<void>
}

/** When there is no room for all drafts the oldest give way. Without any room nothing changes. */
export const withQuotaExceededFallback = (storage: DraftStorage): DraftStorage => ({
  ...storage,
  async setItem(drafts) {
    const count = Object.keys(drafts).length
    for (const limit of [count, ...draftLimitsAfterQuotaExceeded(count)]) {
      try {
        // One after the other: each is tried only because the last did not fit.
        // oxlint-disable-next-line no-await-in-loop
        await storage.setItem(keepMostRecentDrafts(drafts, limit))
        return
      } catch (error) {
        if (!isQuotaExceededError(error)) throw error
      }
    }
  }
})

/** Half as many each time, down to the one that is being written. */
export function draftLimitsAfterQuotaExceeded(count: number): number[] {
  const next = Math.floor(count / 2)
  return next < 1 ? [] : [next, ...draftLimitsAfterQuotaExceeded(next)]
}

const quotaErrorNames = new Set<unknown>(["QuotaExceededError", "NS_ERROR_DOM_QUOTA_REACHED"])
const quotaErrorCodes = new Set<unknown>([22, 1014])

export function isQuotaExceededError(error: unknown): boolean {
  if (typeof error !== "object" || error === null) return false
  const { name, code } = error as { readonly name?: unknown; readonly code?: unknown }
  return quotaErrorNames.has(name) || quotaErrorCodes.has(code)
}
