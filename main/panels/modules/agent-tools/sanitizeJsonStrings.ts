import type { Schema } from "effect"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import type { TabMetadata } from "../OskaModuleHost.ts"

/** Pages write titles and the like, and none may flood what the agent reads. In UTF-16 units. */
export const TAB_METADATA_TEXT_LIMIT = 500

export function sanitizeJsonStrings(value: Schema.Json): Schema.Json {
  if (typeof value === "string") return clampUtf16(value, TAB_METADATA_TEXT_LIMIT)
  if (typeof value !== "object" || value === null) return value
  return Array.isArray(value)
    ? value.map(sanitizeJsonStrings)
    : sanitizeMetadataRecord(value as TabMetadata)
}

export function sanitizeMetadataRecord(metadata: TabMetadata): TabMetadata {
  return Object.fromEntries(
    Object.entries(metadata).map(([key, value]) => [key, sanitizeJsonStrings(value)])
  )
}
