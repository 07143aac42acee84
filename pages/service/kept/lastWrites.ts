import { parse, stringify } from "superjson"
import type { EntryKey, EntryRecord } from "./KeptDisk.ts"

/** What shall lie under a key: null stands for nothing. */
export interface LastWrite {
  readonly key: EntryKey
  readonly record: EntryRecord | null
  readonly changedAt: number
}

const prefix = "kept last "

/**
 * While another write still runs, the browser drops what a page that ends has sent to its database. Here it
 * arrives at once, and waits for the next page.
 */
export function leaveLastWrite(write: LastWrite): void {
  try {
    localStorage.setItem(prefix + JSON.stringify(write.key), stringify(write))
  } catch {
    // Too large. It may still come through.
  }
}

export function readLastWrites(): readonly LastWrite[] {
  return listNames().map((name) => parse<LastWrite>(localStorage.getItem(name)!))
}

export function forgetLastWrites(writes: readonly LastWrite[]): void {
  for (const { key } of writes) localStorage.removeItem(prefix + JSON.stringify(key))
}

const listNames = (): readonly string[] =>
  Object.keys(localStorage).filter((name) => name.startsWith(prefix))
