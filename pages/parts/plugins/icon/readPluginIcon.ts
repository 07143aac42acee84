import { parsePluginIcon } from "./getPluginIconDrawing.ts"
import type { PluginIconRecord } from "./PluginIconRecord.ts"

/** Null for no icon, and for one that its author has made wrong. */
export function readPluginIcon(stored: unknown): PluginIconRecord | null {
  try {
    return stored ? parsePluginIcon(stored) : null
  } catch {
    return null
  }
}
