import { useFormatter, useNow } from "../../../base/i18n/index.ts"

const MINUTE_MS = 60_000

/** For how long a session has been at work, once that is worth a word. */
export function SessionWorkTime({ since }: { readonly since: string }) {
  const format = useFormatter()
  const now = useNow({ updateInterval: MINUTE_MS })
  const minutes = Math.floor((now.getTime() - Date.parse(since)) / MINUTE_MS)
  if (!(minutes >= 1)) return null
  const [value, unit] = minutes < 60 ? [minutes, "minute"] : [Math.floor(minutes / 60), "hour"]
  return format.number(value, { style: "unit", unit, unitDisplay: "short" })
}
