/*
 * Finds open connection asks that have no write yet, looks up the user's connectors and answers
 * those whose app is connected. The caller has to record each answer in `writes`, since that is
 * what takes an ask out of the next round, even if sending it failed.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { isAppConnected } from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { AskAnswer } from "../cards/AskCardProps.ts"
import type { KivetInboxEntry } from "./kivetEntries.ts"

const CONNECTED: AskAnswer = { choice: "connected", text: null }

/** A bot waits for an app. Wherever its user connects that, the ask is answered. */
export function useAnswerConnected<Ask extends Pick<KivetInboxEntry, "key" | "item">>(
  asks: readonly Ask[],
  /** By key: what was answered before, whatever has become of it. */
  writes: ReadonlyMap<string, unknown>,
  onAnswer: (ask: Ask, answer: AskAnswer) => void
): void {
  const waiting = asks.flatMap((ask) => {
    const { key, item } = ask
    const isOpen = item.kind === "connect" && item.status === "open" && !writes.has(key)
    return isOpen && item.app.server !== null ? [{ ask, server: item.app.server }] : []
  })
  // Connectors are asked for only while an ask waits for one.
  const { data } = useQuery(
    { ...procedureUtils.integrations.listForChat.queryOptions(), enabled: waiting.length > 0 },
    queryClient
  )
  const connected = data
    ? waiting.filter(({ server }) => isAppConnected(data.items, server)).map(({ ask }) => ask)
    : []
  const answer = useSivoStableCallback(() => {
    for (const ask of connected) onAnswer(ask, CONNECTED)
  })
  // A string compares by value, so the effect runs when the set of keys or their order changes,
  // and not for each new array.
  const keys = connected.map(({ key }) => key).join("\n")
  useEffect(() => {
    if (keys !== "") answer()
  }, [keys, answer])
}
