/*
 * Decides what a press to speak does: "nudge" opens the sign-in and starts nothing, "disabled"
 * does neither, and "enabled" lets the caller start without going to the sign-in.
 */
import { useAudioFeatureStatus } from "./useAudioFeatureStatus.ts"

export interface NudgeOptions {
  readonly isLoggedIn: boolean
  readonly goToSignIn: () => void
}

/** Speaking leads visitors to the sign-in. */
export function useAudioTranscriptionNudge({ isLoggedIn, goToSignIn }: NudgeOptions) {
  const { audioFeatureStatus } = useAudioFeatureStatus(isLoggedIn)
  return {
    handleNudgeOnStartTranscription: (): { readonly shouldStartTranscription: boolean } => {
      if (audioFeatureStatus === "nudge") goToSignIn()
      return { shouldStartTranscription: audioFeatureStatus === "enabled" }
    }
  }
}
