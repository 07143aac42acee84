import type { ChonkState } from "./chonkState.ts"

/** A face, and since when it is shown: that may be yet to come. Times are milliseconds since the epoch. */
export interface ChonkFaceStep {
  readonly state: ChonkState
  readonly since: number
}

/** Nobody is in a hurry to see these. */
const CALM_STATES: ReadonlySet<ChonkState> = new Set(["asleep", "idle", "draft"])
/** No face goes sooner, and a calm one comes no sooner. */
export const CHONK_MIN_HOLD_MS = 1200
export const CHONK_DONE_MS = 2400

/**
 * The face after `face`, once `incoming` was seen. Work that has ended is "done" for a moment. However many
 * changes come, each shows no later than both holds after it was seen: the face never falls behind.
 */
export function nextChonkFace(face: ChonkFaceStep | null, incoming: ChonkFaceStep): ChonkFaceStep {
  if (!face) return incoming
  const isCalm = CALM_STATES.has(incoming.state)
  const news = incoming.since + (isCalm ? CHONK_MIN_HOLD_MS : 0)
  const after = (holdMs: number): number =>
    Math.min(
      Math.max(face.since + holdMs, news),
      incoming.since + CHONK_MIN_HOLD_MS + CHONK_DONE_MS
    )
  if (face.state === "working" && isCalm) return { state: "done", since: after(CHONK_MIN_HOLD_MS) }
  if (incoming.state === face.state) return face
  const holdMs = face.state === "done" && isCalm ? CHONK_DONE_MS : CHONK_MIN_HOLD_MS
  return { state: incoming.state, since: after(holdMs) }
}
