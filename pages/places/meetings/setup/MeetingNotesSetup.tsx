import { useMeetingsViewMode } from "../useMeetingsViewMode.ts"
import { DesktopMeetingNotesSetup } from "./DesktopMeetingNotesSetup.tsx"
import { MeetingBotsSetup } from "./MeetingBotsSetup.tsx"

export interface MeetingNotesSetupProps {
  readonly showPreviewBadge?: boolean
}

/** Stands where nobody has recorded anything yet, and says how that begins. */
export function MeetingNotesSetup({ showPreviewBadge = true }: MeetingNotesSetupProps) {
  const Setup =
    useMeetingsViewMode() === "meeting-bots" ? MeetingBotsSetup : DesktopMeetingNotesSetup
  return <Setup showPreviewBadge={showPreviewBadge} />
}
