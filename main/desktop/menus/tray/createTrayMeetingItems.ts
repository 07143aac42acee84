import type { MenuEntry } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"
import type { OfferedControls, PromptSwitches } from "../../recording-controls/index.ts"

/** None where no meetings are recorded. */
export function createTrayMeetingItems(
  controls: OfferedControls | null,
  switches: PromptSwitches,
  setSwitch: (name: keyof PromptSwitches, isOn: boolean) => void
): readonly MenuEntry[] {
  if (!controls) return []
  const toggle = (name: keyof PromptSwitches): MenuEntry => ({
    type: "checkbox",
    label: translate(`tray.menu.${name}`),
    isChecked: switches[name],
    onClick: () => setSwitch(name, !switches[name])
  })
  return [...createRecordingItems(controls), toggle("autoDetect"), toggle("preMeetingPrompt")]
}

function createRecordingItems(controls: OfferedControls): readonly MenuEntry[] {
  const { activity, start, pause, resume, stop } = controls
  const item = (name: "pause" | "resume" | "stop", onClick: () => void): MenuEntry => ({
    type: "action",
    label: translate(`tray.menu.${name}Recording`),
    onClick: () => onClick()
  })
  if (activity === "recording") return [item("pause", pause), item("stop", stop)]
  if (activity === "paused") return [item("resume", resume), item("stop", stop)]
  return [
    {
      type: "action",
      label: translate("tray.menu.recordMeeting"),
      isEnabled: activity === "none",
      onClick: () => start()
    }
  ]
}
