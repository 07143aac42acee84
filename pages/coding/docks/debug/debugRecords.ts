/*
 * Turns session debug records into what a timeline of them needs: marker classes, translated reset
 * reasons and list keys. Both lookup tables are typed against the session's own unions, so a new
 * record type or reset reason does not compile until it has an entry here.
 */
import type { ResetReason, SessionDebugRecord } from "../../session/index.ts"

type RecordType = SessionDebugRecord["type"]

const tones = {
  failure: "border-danger bg-basic-red-accent",
  doubt: "border-default bg-basic-yellow-accent",
  event: "border-default bg-basic-green-accent",
  stream: "border-default bg-primary",
  neutral: "border-default bg-default"
}

/**
 * Goes from type to tone and not straight to classes, so types of one tone cannot drift apart in
 * looks.
 */
const markerTones: Readonly<Record<RecordType, keyof typeof tones>> = {
  error: "failure",
  "event-skipped": "doubt",
  "transport-stale-callback": "doubt",
  event: "event",
  "subscription-start": "stream",
  complete: "stream",
  "reconnect-plan": "neutral",
  "connection-state": "neutral",
  "transport-opened": "neutral",
  "transport-closed": "neutral",
  reset: "neutral"
}

export const getTimelineMarkerClassName = ({ type }: Pick<SessionDebugRecord, "type">): string =>
  tones[markerTones[type]]

const resetReasonKeys = {
  "manual-refresh": "manual_refresh",
  "controller-reset": "controller_reset",
  "cursor-repair": "cursor_repair",
  destroy: "destroy"
} as const satisfies Record<ResetReason, string>

type ResetReasonKey = `reset_reason.${(typeof resetReasonKeys)[ResetReason]}`

export const formatResetReason = (
  reason: ResetReason,
  t: (key: ResetReasonKey) => string
): string => t(`reset_reason.${resetReasonKeys[reason]}`)

/** A key for each record. It stays when others come after it. */
export function getStableRecordKeys(records: readonly SessionDebugRecord[]): readonly string[] {
  // How often an identity has come up so far. Three equal records get x, x#1 and x#2; the count
  // looks only backwards, so a record added at the end changes no earlier key.
  const counts = new Map<string, number>()
  return records.map((record) => {
    const identity = getRecordIdentity(record)
    const count = counts.get(identity) ?? 0
    counts.set(identity, count + 1)
    return count === 0 ? identity : `${identity}#${count}`
  })
}

function getRecordIdentity(record: SessionDebugRecord): string {
  const { type, streamInputId, at } = record
  // Not every record type has an id; without one the last part is empty.
  return [streamInputId, at, type, "id" in record ? record.id : ""].join(" ")
}
