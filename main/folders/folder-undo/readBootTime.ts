import { uptime } from "node:os"

/** When the machine has started, in milliseconds. What was written before and not synced may be lost. */
export function readBootTime(): number {
  return Date.now() - uptime() * 1000
}
