import { useState } from "react"
import type { ActiveExchange } from "./ConversationScroll.ts"

/**
 * The latest exchange, as soon as something has been asked or answered here. A conversation that is
 * only opened shows its end: a short last answer alone would leave the page almost empty.
 */
export function useExchangeSinceOpening(
  exchange: ActiveExchange | null,
  requestKey: string | number | null
): ActiveExchange | null {
  const [opened, setOpened] = useState<{ itemKey: string; requestKey: typeof requestKey } | null>(
    null
  )
  const [hasBegun, setHasBegun] = useState(false)
  if (exchange && !opened) setOpened({ itemKey: exchange.itemKey, requestKey })
  const isOther =
    opened && (opened.itemKey !== exchange?.itemKey || opened.requestKey !== requestKey)
  if (exchange && !hasBegun && (exchange.isGenerating || isOther)) setHasBegun(true)
  return hasBegun ? exchange : null
}
