import type { EmojiData, EmojiDataResolver } from "frimousse"
import type { PreparedCustomCategories } from "./customEmojiCategories.ts"
import { selectEmojiDataForTab, type EmojiTab } from "./emojiTabs.ts"

/** The emojis that all tabs share, as they were loaded for one picker. */
export interface BaseDataCache {
  resolver: EmojiDataResolver | null
  entries: Map<string, Promise<EmojiData>>
}

export const createBaseDataCache = (): BaseDataCache => ({ resolver: null, entries: new Map() })

export interface TabResolverOptions {
  readonly cache: BaseDataCache
  readonly baseResolver: EmojiDataResolver
  readonly emojiDataUrl?: string | undefined
  readonly preparedCustom: PreparedCustomCategories
  readonly tab: EmojiTab
}

/** Gives the picker's engine what a tab shows. The emojis are loaded once, whatever tab asks for them. */
export function createTabResolver({
  cache,
  baseResolver,
  emojiDataUrl,
  preparedCustom,
  tab
}: TabResolverOptions): EmojiDataResolver {
  return async (targetLocale, { emojiVersion, signal }) => {
    if (cache.resolver !== baseResolver) {
      cache.resolver = baseResolver
      cache.entries = new Map()
    }
    const { entries } = cache
    const key = [targetLocale, emojiDataUrl ?? "", emojiVersion ?? ""].join("\0")
    let loading = entries.get(key)
    if (!loading) {
      const started = load(baseResolver, targetLocale, {
        ...(emojiVersion !== undefined && { emojiVersion }),
        ...(emojiDataUrl !== undefined && { emojibaseUrl: emojiDataUrl })
      })
      loading = started
      entries.set(key, started)
      started.catch(() => {
        if (entries.get(key) === started) entries.delete(key)
      })
    }
    const baseData = await loading
    signal?.throwIfAborted()
    return selectEmojiDataForTab(baseData, preparedCustom, tab)
  }
}

/** A resolver that throws fails as one whose promise does. */
async function load(
  ...[resolve, ...request]: [EmojiDataResolver, ...Parameters<EmojiDataResolver>]
) {
  return await resolve(...request)
}
