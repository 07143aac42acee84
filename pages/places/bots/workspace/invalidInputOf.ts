import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** What the service says of an entry that it refuses, without the name of its field. Null for any other error. */
export function invalidInputOf(error: unknown): string | null {
  if (!(error instanceof Error) || !("data" in error) || !isRecord(error.data)) return null
  if (error.data["code"] !== "BAD_REQUEST") return null
  return error.message.replace(/^domains(?:\.\d+)?: /, "")
}
