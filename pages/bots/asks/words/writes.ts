import type { AskWriteState } from "../cards/AskCardProps.ts"

type Writes<Write> = ReadonlyMap<string, Write>

/** Forgets that asks were put off once their time has come. The same map when none was. */
export function withoutEndedSnoozes<Write extends { readonly state: AskWriteState }>(
  writes: Writes<Write>,
  /** Milliseconds since the epoch, by the keys of the writes. */
  snoozedUntil: ReadonlyMap<string, number>,
  now: number
): Writes<Write> {
  const left = new Map(
    [...writes].filter(
      ([key, { state }]) => state !== "snoozed" || (snoozedUntil.get(key) ?? Infinity) > now
    )
  )
  return left.size === writes.size ? writes : left
}

/** Why a write didn't count, by the service's code. */
export function failedInboxWrite(
  code: string | undefined,
  { alwaysAllow, dismissal }: { readonly alwaysAllow: boolean; readonly dismissal: boolean }
): "already_closed" | "rule_cap" | "failed" {
  if (code === "PRECONDITION_FAILED" || (code === "NOT_FOUND" && dismissal)) return "already_closed"
  return code === "BAD_REQUEST" && alwaysAllow ? "rule_cap" : "failed"
}
