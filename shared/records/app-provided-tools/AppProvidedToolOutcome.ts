import type { Schema } from "effect"
import { isRecord } from "../../helpers/values/isRecord.ts"

/** What has become of a call that an answer waits for. The model reads all of it. */
export type AppProvidedToolOutcome =
  | { readonly output: Schema.Json }
  | {
      readonly error: {
        readonly code:
          | "client_tool_failed"
          /** Nobody has the tool any more, or the user does not want to wait for it. */
          | "client_tool_unavailable"
          | "client_tool_denied"
        readonly message: string
      }
    }

/** Undefined for what no app would answer. */
export function readAppProvidedToolOutcome(value: unknown): AppProvidedToolOutcome | undefined {
  if (!isRecord(value)) return undefined
  const isError = isRecord(value.error) && typeof value.error.message === "string"
  return "output" in value || isError ? (value as AppProvidedToolOutcome) : undefined
}
