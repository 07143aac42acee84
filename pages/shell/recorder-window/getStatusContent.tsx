/*
 * Maps a state to its picture, for the pill and the nub alike. It is called as a plain function
 * and uses no hooks, so a caller can pass levels that it has changed first, as the nub does.
 */
import type { ReactNode } from "react"
import {
  IconCheck,
  IconTriangleWarning,
  IconXmark,
  SivoLoader
} from "../../base/design-system/index.ts"
import { VoiceGrid } from "../../parts/voice/index.ts"
import type { PillView } from "./PillStore.ts"

/** What a state looks like, beside its name. */
export function getStatusContent({
  state,
  micLevels,
  systemLevels,
  levelsAtMs
}: Pick<PillView, "levelsAtMs" | "micLevels" | "state" | "systemLevels">): ReactNode {
  switch (state) {
    // An empty array is truthy and still gets a grid; only null brings the triangle.
    case "recording":
      return (
        // Where one side is silent, that can be seen.
        <span className="flex shrink-0 gap-1.5">
          <VoiceGrid size="sm" spectrum={micLevels} timeMs={levelsAtMs} />
          {systemLevels ? (
            <VoiceGrid size="sm" spectrum={systemLevels} timeMs={levelsAtMs} />
          ) : (
            <IconTriangleWarning className="size-4 shrink-0 text-warning" />
          )}
        </span>
      )
    case "live_transcript_unavailable":
    case "audio_missing":
    case "max_duration_reached":
      return <IconTriangleWarning className="size-4 shrink-0 text-warning" />
    case "rate_limited":
      return <IconXmark className="size-4 shrink-0 text-danger" />
    case "success":
      return <IconCheck className="size-4 shrink-0 text-success" />
    // Work under way, with no levels to draw.
    case "starting":
    case "reconnecting":
    case "stopping":
    case "finalizing":
    case "saving":
      return <SivoLoader size="sm" />
    // "paused" ends here, which leaves the nub's first layer empty behind the cat.
    default:
      return null
  }
}
