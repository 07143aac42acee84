/*
 * Keeps the last known shell environment as one sealed JSON file, and gives it back only while its
 * fingerprint and its age still fit. Reading turns each failure into null, whereas writing passes
 * failures on to its caller.
 */
import { Schema } from "effect"
import { readFile } from "node:fs/promises"
import { writeWholeFile } from "../../../base/storage/index.ts"
import type { LoginShellEnvironmentCache } from "./loginShellEnvironmentCache.ts"

const KeptShellEnvironment = Schema.Struct({
  fingerprint: Schema.String,
  /** Milliseconds since 1970. */
  capturedAt: Schema.Finite,
  env: Schema.Record(Schema.String, Schema.String)
})
type KeptShellEnvironment = typeof KeptShellEnvironment.Type

const KEPT_MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000

/** Null when there is none that still counts. */
export async function readKeptShellEnvironment(
  cache: LoginShellEnvironmentCache,
  fingerprint: string,
  now: number
): Promise<KeptShellEnvironment["env"] | null> {
  try {
    const stored: unknown = JSON.parse(await cache.open(await readFile(cache.path)))
    const kept = Schema.decodeUnknownSync(KeptShellEnvironment)(stored)
    const age = now - kept.capturedAt
    // An age of exactly seven days, 604800000 ms, still counts. A negative one means that the
    // clock went back, and such a time could otherwise count for longer than seven days.
    const isCurrent = kept.fingerprint === fingerprint && age >= 0 && age <= KEPT_MAX_AGE_MS
    return isCurrent ? kept.env : null
  } catch {
    return null
  }
}

export async function keepShellEnvironment(
  cache: LoginShellEnvironmentCache,
  kept: KeptShellEnvironment
): Promise<void> {
  // Sealing ends before the file is touched, so a failed sealing leaves the earlier file as it
  // was.
  await writeWholeFile(cache.path, await cache.seal(JSON.stringify(kept)))
}
