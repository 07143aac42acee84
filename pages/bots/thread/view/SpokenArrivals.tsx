import { useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { trayRowTitle, useAskTexts } from "../../asks/index.ts"
import { previewText } from "../rows/previewText.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** In characters. */
const MAX_SPOKEN = 600

/** Reads out, once, what the bot says and asks while the thread is open. */
export function SpokenArrivals({ entries }: { readonly entries: readonly ThreadEntry[] }) {
  const t = useTranslations("Bots.thread")
  const asks = useAskTexts()
  const { botName } = useThreadHost()
  const wordsOf = (entry: ThreadEntry): string => {
    if (entry.kind === "ask") return trayRowTitle(entry.item, botName, asks)
    if (entry.kind !== "wake") return ""
    const text = entry.wake.replies.map((reply) => reply.text).join("\n")
    return previewText(text).slice(0, MAX_SPOKEN).trim()
  }
  const [known] = useState(
    () => new Set(entries.filter((entry) => !isGoingOn(entry)).map(({ id }) => id))
  )
  // Earlier messages are loaded later, too. An ask may stand behind a wake that still goes on.
  const last = entries.findLastIndex(({ id, kind }) => kind !== "ask" && known.has(id))
  const arrivals = entries
    .slice(last + 1)
    .filter((entry) => !known.has(entry.id) && !isGoingOn(entry) && wordsOf(entry) !== "")
  return (
    <div role="log" aria-live="polite" aria-relevant="additions" className="sr-only">
      {arrivals.map((entry) => (
        <p key={entry.id}>
          {t(entry.kind === "ask" ? "ask_arrival" : "arrival", {
            name: botName,
            words: wordsOf(entry)
          })}
        </p>
      ))}
    </div>
  )
}

/** Half an answer isn't read out: it would be read again when it is whole. */
const isGoingOn = (entry: ThreadEntry): boolean => entry.kind === "wake" && entry.wake.isRunning
