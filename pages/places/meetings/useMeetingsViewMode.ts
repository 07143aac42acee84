import { useAppSetting, useSession } from "../../service/account/index.ts"

/** How meetings are recorded here: by this computer, by a bot that joins the call, or not at all. */
export type MeetingsViewMode = "desktop" | "meeting-bots" | "read-only"

export function useMeetingsViewMode(): MeetingsViewMode {
  const recordsHere = useAppSetting("desktopRecordingEnabled").value
  const { constant_yapping: hasDesktopNotes, optimus_prime: hasMeetingBots } =
    useSession()?.session.organization.featureFlags ?? {}
  if (recordsHere) return hasDesktopNotes ? "desktop" : "meeting-bots"
  return hasMeetingBots ? "meeting-bots" : "read-only"
}
