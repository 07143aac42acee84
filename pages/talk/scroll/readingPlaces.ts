import { useEffect, useEffectEvent, useState } from "react"
import { keepForAccount } from "../../service/account-change/index.ts"
import type { ConversationScroll } from "./ConversationScroll.ts"
import type { Placement } from "./scrollDestination.ts"

/** Where readers have left conversations, other than at their ends. */
const readingPlaces = new Map<string, Placement>()
keepForAccount({ reset: () => readingPlaces.clear() })

/** Where the conversation was left last. */
export function useLeftPlace(readingKey: string | null): Placement | null {
  const [place] = useState(() => readingPlaces.get(readingKey ?? "") ?? null)
  return place
}

export function useKeepPlace(readingKey: string | null, scroll: ConversationScroll): void {
  const keep = useEffectEvent(() => {
    // Who goes on before it has opened was never anywhere else.
    if (readingKey === null || scroll.isOpening) return
    const { readingPlace } = scroll
    if (readingPlace) readingPlaces.set(readingKey, readingPlace)
    else readingPlaces.delete(readingKey)
  })
  useEffect(() => () => keep(), [])
}
