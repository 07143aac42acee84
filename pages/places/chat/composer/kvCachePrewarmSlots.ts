import type { KvCachePrewarmInput } from "#shared/service/chat.ts"
import type { UserSession } from "#shared/service/session.ts"

/** The service keeps a prepared chat at least this long. */
export const KV_CACHE_PREWARM_MIN_INTERVAL_MS = 60_000
const KV_CACHE_PREWARM_STORAGE_KEY_PREFIX = "kv-cache-prewarm"

/** Whether the organization's service can prepare an answer before the question is there. */
export function isWorkPrewarmEnabled(session: UserSession | null): boolean {
  const flags = session?.organization.featureFlags
  const isOn = (name: string) => flags?.[name] === true
  return (
    (isOn("agentic_harness_hydration_cache") && isOn("agentic_harness_bootstrap_endpoint")) ||
    (isOn("chat_completion_user_affinity") && isOn("chat_completion_kv_cache_prewarm"))
  )
}

export function getKvCachePrewarmStorageKey(input: KvCachePrewarmInput): string {
  const place = input.context === "blank" ? `blank:${input.mode}` : `chat:${input.chatId}`
  const model = JSON.stringify(input.modelConfig ?? null)
  return `${KV_CACHE_PREWARM_STORAGE_KEY_PREFIX}:${place}:${model}`
}

/** Each chat is prepared once in a while, whichever composer of the window asks for it. */
export function tryClaimKvCachePrewarmSlot(
  storage: Pick<Storage, "getItem" | "setItem">,
  now: number,
  input: KvCachePrewarmInput,
  scopeKey: string
): boolean {
  const key = `${scopeKey}:${getKvCachePrewarmStorageKey(input)}`
  try {
    const claimed = storage.getItem(key)
    const claimedAt = claimed === null ? Number.NaN : Number(claimed)
    if (Number.isFinite(claimedAt) && now - claimedAt < KV_CACHE_PREWARM_MIN_INTERVAL_MS) {
      return false
    }
    storage.setItem(key, String(now))
    return true
  } catch {
    // Without storage nothing would keep one composer after the other from asking.
    return false
  }
}
