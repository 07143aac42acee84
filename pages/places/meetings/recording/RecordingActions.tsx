/*
 * Gives the buttons for a recording under way: the microphone, one button that either pauses or
 * resumes, and stop. Each press calls a function of the recording controls, and the buttons change
 * only when a new state comes back through the props.
 */
import {
  IconMediaPause,
  IconMediaPlay,
  IconMediaStop,
  SivoButton,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MeetingMicPicker } from "./MeetingMicPicker.tsx"
import { isUnderWay, type DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

/** What can be done with the recording that runs. */
export function RecordingActions({ recording }: { readonly recording: DesktopRecordingControls }) {
  const t = useTranslations("recorder.actions")
  const tMeetings = useTranslations("Meetings.recording")
  const { state, pause, resume, stop } = recording
  // While the recorder is still starting there is nothing to press, not even stop.
  if (!isUnderWay(recording) || state === "starting") return null
  // A recorder that asks whether to end counts as paused, so its button offers to resume.
  const isPaused = state === "paused" || state === "auto_end_confirmation"
  // The constant tuples keep the action as a literal key for the translation, and keep its icon
  // and function paired with it.
  const [action, icon, act] = isPaused
    ? (["resume", IconMediaPlay, resume] as const)
    : (["pause", IconMediaPause, pause] as const)
  // Pause, resume and stop all pass through here, so that a rejected promise becomes a toast and
  // not an unhandled rejection.
  const say = (change: Promise<void>) => void change.catch(() => toast.error(tMeetings("not_done")))
  return (
    <>
      <MeetingMicPicker variant="ghost" size="sm" />
      <SivoButton
        variant="ghost"
        size="sm"
        mode="icon-only"
        icon={icon}
        aria-label={t(action)}
        onClick={() => say(act())}
      />
      <SivoButton
        variant="secondary"
        size="sm"
        icon={IconMediaStop}
        onClick={({ currentTarget }) => {
          // The button goes, and the keyboard stays where the outcome is told.
          currentTarget.closest("section")?.focus()
          say(stop())
        }}
      >
        {t("stop")}
      </SivoButton>
    </>
  )
}
