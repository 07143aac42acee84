import { useFormatter, useNow } from "../../../base/i18n/index.ts"

const MINUTE_MS = 60_000

/** For how long something has been going on, in whole minutes or hours. */
export function ElapsedTime({ since }: { readonly since: number }) {
  const format = useFormatter()
  const now = useNow({ updateInterval: MINUTE_MS })
  const minutes = Math.max(1, Math.floor((now.getTime() - since) / MINUTE_MS))
  const [value, unit] = minutes < 60 ? [minutes, "minute"] : [Math.floor(minutes / 60), "hour"]
  return format.number(value, { style: "unit", unit, unitDisplay: "short" })
}
