/*
 * Turns the state of a view into a small picture to stand beside its name. A switch over
 * `view.state` decides, and nothing is kept between renders.
 */
import {
  IconCheck,
  IconTriangleWarning,
  IconXmark,
  SivoLoader
} from "../../base/design-system/index.ts"
import { VoiceGrid } from "../../parts/voice/index.ts"
import type { PillView } from "./PillStore.ts"

/** What a state looks like, beside its name. */
export function StatusContent({ view }: { readonly view: PillView }) {
  const { levels, levelsAtMs } = view
  switch (view.state) {
    case "recording":
      return (
        // Where one side is silent, that can be seen.
        <span className="flex shrink-0 gap-1.5">
          <VoiceGrid size="sm" spectrum={levels.mic} timeMs={levelsAtMs} />
          {levels.system ? (
            <VoiceGrid size="sm" spectrum={levels.system} timeMs={levelsAtMs} />
          ) : (
            <IconTriangleWarning className="size-4 shrink-0 text-warning" />
          )}
        </span>
      )
    // Cases without a body share the next return, so these three show the same triangle.
    case "live_transcript_unavailable":
    case "audio_missing":
    case "max_duration_reached":
      return <IconTriangleWarning className="size-4 shrink-0 text-warning" />
    // The cross in the danger colour sets these apart from the warnings above.
    case "rate_limited":
    case "error":
      return <IconXmark className="size-4 shrink-0 text-danger" />
    case "success":
      return <IconCheck className="size-4 shrink-0 text-success" />
    // States of passing work, all with the same loader.
    case "starting":
    case "reconnecting":
    case "stopping":
    case "finalizing":
    case "saving":
      return <SivoLoader size="sm" />
    // "paused" and null, among others, have no picture.
    default:
      return null
  }
}
