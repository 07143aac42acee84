import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import { computerErrorCodeOf } from "../../../panels/browser/index.ts"

/** Why the websites of the computer stay as they were. */
interface SaveFailure {
  readonly kind: "invalid" | "refused"
  readonly message: string
}

export function saveFailureOf(
  error: unknown,
  holder: "you" | "bot",
  t: ReturnType<typeof useTranslations<"Bots.workspace.network">>
): SaveFailure {
  const invalid = invalidInputOf(error)
  if (invalid !== null) return { kind: "invalid", message: invalid }
  const code = computerErrorCodeOf(error)
  if (code === "busy") {
    return { kind: "refused", message: t(holder === "you" ? "busy_you" : "busy_bot") }
  }
  return { kind: "refused", message: t(code === "not_set_up" ? "not_set_up" : "failed") }
}

/** What the service says of an entry that it refuses, without the name of its field. Null for any other error. */
function invalidInputOf(error: unknown): string | null {
  if (!(error instanceof Error) || !("data" in error) || !isRecord(error.data)) return null
  if (error.data["code"] !== "BAD_REQUEST") return null
  return error.message.replace(/^domains(?:\.\d+)?: /, "")
}
