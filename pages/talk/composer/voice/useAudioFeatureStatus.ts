/*
 * Combines the app setting with the login: with the setting off, visitors too get "disabled" and
 * are not led to the sign-in.
 */
import { useAppSetting } from "../../../service/account/index.ts"

/** "nudge": speaking leads to the sign-in. */
export type AudioFeatureStatus = "disabled" | "enabled" | "nudge"

export function useAudioFeatureStatus(isLoggedIn: boolean): {
  readonly audioFeatureStatus: AudioFeatureStatus
} {
  const { value: isOn } = useAppSetting("chatAudioTranscriptionEnabled")
  return { audioFeatureStatus: isOn ? (isLoggedIn ? "enabled" : "nudge") : "disabled" }
}
