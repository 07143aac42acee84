import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { trackUnsafe } from "../../../../base/telemetry/index.ts"

/** A refresh token that the issuer may have replaced without the app learning the new one. */
export interface LostRotation {
  readonly elapsedMs: number
  readonly netError: string
}

export interface SessionExpiry {
  readonly reason: string
  readonly cause?: unknown
  readonly lostRotation?: LostRotation
}

type CauseFields = (cause: unknown) => Readonly<Record<string, unknown>>

/** Tells that the user has to sign in again. `launchId` names the run. */
export function trackSessionExpired(
  launchId: string | undefined,
  trigger: string,
  { reason, cause, lostRotation }: SessionExpiry,
  causeFields: CauseFields = () => ({})
): void {
  if (launchId === undefined) return
  const start = { launch_id: launchId, trigger, reason }
  if (reason === "id_token_unavailable") {
    trackUnsafe(TrackingEventName.SESSION_EXPIRED, { ...start, lost_rotation_suspected: false })
    return
  }
  const { oauthError, status } = causeFields(cause)
  trackUnsafe(TrackingEventName.SESSION_EXPIRED, {
    ...start,
    ...(typeof oauthError === "string" && { oauth_error: oauthError }),
    ...(typeof status === "number" && { http_status: status }),
    lost_rotation_suspected: Boolean(lostRotation),
    ...(lostRotation && {
      elapsed_since_ambiguous_ms: lostRotation.elapsedMs,
      prior_net_error: lostRotation.netError
    })
  })
}
