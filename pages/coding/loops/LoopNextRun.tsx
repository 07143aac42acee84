import { useFormatter, useNow, useTranslations } from "../../base/i18n/index.ts"

const NEXT_RUN_UPDATE_INTERVAL_MS = 10_000
const MINUTE_MS = 60_000

interface LoopNextRunProps {
  /** Milliseconds since the epoch. */
  readonly timestamp: number
}

/** How long until a loop runs again. It moves on by itself. */
export function LoopNextRun({ timestamp }: LoopNextRunProps) {
  const t = useTranslations("Code")
  const format = useFormatter()
  const now = useNow({ updateInterval: NEXT_RUN_UPDATE_INTERVAL_MS }).getTime()
  if (timestamp <= now) return t("session.loops.next_fire_waiting")
  // Nobody needs the seconds.
  const shown = Math.max(timestamp, now + MINUTE_MS)
  return format.relativeTime(shown, { now, style: "short" }).replace(/\.$/, "")
}
