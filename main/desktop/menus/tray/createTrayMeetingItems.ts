import type { MenuEntry } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"
import type { OfferedControls, PromptSwitches } from "../../recording-controls/index.ts"
import { actionItem } from "../actionItem.ts"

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
  const stopItem = actionItem(translate("tray.menu.stopRecording"), stop)
  if (activity === "recording")
    return [actionItem(translate("tray.menu.pauseRecording"), pause), stopItem]
  if (activity === "paused")
    return [actionItem(translate("tray.menu.resumeRecording"), resume), stopItem]
  return [actionItem(translate("tray.menu.recordMeeting"), start, activity === "none")]
}
