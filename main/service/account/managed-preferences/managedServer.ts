/*
 * Turns the administrator's ServerURL value into a checked server address, or null.
 * readManagedServer reads the value anew at each run and passes it to checkServerURL. A missing
 * value gives null silently, while a rejected one also gives null but logs which rule it broke,
 * without the value itself.
 */
import { Effect } from "effect"
import { getLogger } from "../../../base/telemetry/index.ts"
import { parseServerURL } from "../server/parseServerURL.ts"
import { readManagedValues } from "./readManagedValues.ts"

const logger = getLogger("account")

const SERVER_URL = "ServerURL"

export type ServerURLCheck =
  | { readonly url: string }
  | { readonly problem: "not_url" | "scheme" | "credentials" | "host" }

/** Unlike what people type, a managed address is written in full. */
export function checkServerURL(value: string): ServerURLCheck {
  const parsed = URL.parse(value)
  if (!parsed) return { problem: "not_url" }
  if (parsed.protocol !== "https:") return { problem: "scheme" }
  if (parsed.username || parsed.password) return { problem: "credentials" }
  const url = parseServerURL(parsed.href)
  return url ? { url } : { problem: "host" }
}

/** The server that an administrator has set for this user, or null. */
export const readManagedServer: Effect.Effect<string | null> = Effect.suspend(() =>
  readManagedValues([SERVER_URL])
).pipe(
  Effect.map((values) => {
    const value = values.get(SERVER_URL)
    if (value === undefined) return null
    // The value may also be a boolean or a number: 5 becomes "5", which is no URL and ends as
    // "not_url".
    const check = checkServerURL(String(value))
    if ("url" in check) return check.url
    logger.error("desktop_managed_preferences", { stage: "server_rejected", ...check })
    return null
  })
)
