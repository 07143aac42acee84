import { useEffect, useState } from "react"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { useHasLastedFor } from "../../../base/wake/index.ts"
import { MessageStatus } from "../../../talk/messages/index.ts"
import type { AssistantMessageItem } from "../../session/index.ts"
import { getThinkingPhrase } from "./thinkingPhrase.ts"

/** A wait that is over before anybody notices it needs no word. */
const UNNOTICED_MS = 400
const LONG_MS = 10_000
/** Whoever thinks for longer says something meanwhile. */
const SILENT_MS = 20_000

/** Says that the agent is at work while there is nothing of it to see. */
export function ThinkingLine({ item }: { readonly item: AssistantMessageItem }) {
  const t = useTranslations("Code.session.thread")
  const isNoticed = useHasLastedFor(true, UNNOTICED_MS)
  const { key, message } = item
  const isSilent = useIsSilent(message)
  const { awaitingAcknowledgementSince: since, createdAt, sessionId } = message
  if (!isNoticed) return <div className="min-h-6" />
  const startedAt = createdAt === undefined ? undefined : new Date(createdAt)
  const phrase = getThinkingPhrase(`${sessionId}:${key}`, startedAt)
  return (
    <MessageStatus>
      {isSilent ? t("silent") : phrase ? t(`thinking_phrases.${phrase}`) : t("thinking")}
      {since !== undefined && <WaitedFor since={since} />}
    </MessageStatus>
  )
}

/** Nothing has come of the answer for a while, be it on an earlier page. */
function useIsSilent(message: AssistantMessageItem["message"]): boolean {
  const [silent, setSilent] = useState<typeof message | null>(null)
  useEffect(() => {
    const { awaitingAcknowledgementSince: since = Date.now() } = message
    const timer = setTimeout(setSilent, since + SILENT_MS - Date.now(), message)
    return () => clearTimeout(timer)
  }, [message])
  return silent === message
}

/** The service has not said a word yet: after a while people want to know how long. */
function WaitedFor({ since }: { readonly since: number }) {
  const t = useTranslations("Code.session.thread")
  const waited = useNow({ updateInterval: 1000 }).getTime() - since
  return waited < LONG_MS ? null : ` ${t("waited", { seconds: Math.floor(waited / 1000) })}`
}
