/*
 * Turns the state of dictation into menu entries whose clicks send commands through the offered
 * run function. Nothing is changed here: labels, check marks and the values that a click sends all
 * come from the snapshot taken at the build. The menu therefore has to be built again once that
 * state changes.
 */
import type { MenuEntry } from "#desktop-shell"
import {
  type DictationSnapshot,
  isBusy,
  isRecording,
  isTranscribed,
  listMicrophones,
  type RecentDictation
} from "#shared/desktop/dictation/index.ts"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { getLanguage, translate } from "../../../base/texts/index.ts"
import type { OfferedDictation } from "../../dictation-controls/index.ts"
import { actionItem } from "../actionItem.ts"

/** In UTF-16 units. */
const PREVIEW_LENGTH = 48

/** None where nobody can dictate. */
export function createDictationItems(offered: OfferedDictation | null): readonly MenuEntry[] {
  if (!offered) return []
  const { snapshot, isOn } = offered
  // Switching dictation off removes the first action but keeps both submenus, because the entry
  // that switches it on again is in the second.
  return [
    ...(isOn ? [createActionItem(offered)] : []),
    {
      type: "submenu",
      label: translate("dictation.menu.recent"),
      entries: createRecentItems(snapshot.recent, offered.run)
    },
    {
      type: "submenu",
      label: translate("dictation.menu.settings"),
      entries: createSettingItems(offered)
    }
  ]
}

function createActionItem({ snapshot: { surface }, run }: OfferedDictation): MenuEntry {
  // Recording is asked about before busy, so somebody who is speaking can finish and keep the
  // words. A surface that is transcribing gets Discard, and an idle one gets Start.
  if (isRecording(surface))
    return actionItem(translate("dictation.menu.stop"), () => run({ _tag: "Stop" }))
  if (isBusy(surface))
    return actionItem(translate("dictation.menu.discard"), () => run({ _tag: "Discard" }))
  return actionItem(translate("dictation.menu.start"), () => run({ _tag: "Start" }))
}

function createRecentItems(
  recent: readonly RecentDictation[],
  run: OfferedDictation["run"]
): readonly MenuEntry[] {
  if (recent.length === 0) {
    // A disabled line keeps the submenu from being empty; there is nothing to clear yet, so that
    // entry is missing too.
    return [actionItem(translate("dictation.menu.empty"), () => {}, false)]
  }
  const entries = recent.map((entry): MenuEntry => {
    // Decides the label and the command together: a written entry shows its text and is copied, a
    // failed one shows its length and last day and is tried again. A failed entry of 12,300 ms
    // reads 00:12.
    const isWritten = isTranscribed(entry)
    return {
      type: "action",
      label: isWritten
        ? clampLine(entry.text, PREVIEW_LENGTH)
        : translate("dictation.menu.failed_entry", {
            duration: formatTime(entry.durationMs),
            until: new Date(entry.keptUntilMs).toLocaleDateString(getLanguage(), {
              day: "numeric",
              month: "long"
            })
          }),
      onClick: () => run({ _tag: isWritten ? "Copy" : "Retry", entryId: entry.id })
    }
  })
  const clear = actionItem(translate("dictation.menu.clear"), () => run({ _tag: "ClearRecent" }))
  return [...entries, { type: "separator" }, clear]
}

function createSettingItems({ snapshot, isOn, run }: OfferedDictation): readonly MenuEntry[] {
  const { alwaysShowButton } = snapshot
  return [
    {
      type: "checkbox",
      label: translate("dictation.menu.isOn"),
      isChecked: isOn,
      // Sends the opposite of the state at the build, so a checked box sends false.
      onClick: () => run({ _tag: "SetOn", isOn: !isOn })
    },
    {
      type: "checkbox",
      label: translate("dictation.menu.alwaysShowButton"),
      isChecked: alwaysShowButton,
      isEnabled: isOn,
      // Cannot be clicked while dictation is off, though its check mark still shows the stored
      // value.
      onClick: () => run({ _tag: "SetAlwaysShowButton", isShown: !alwaysShowButton })
    },
    ...createMicrophoneItems(snapshot, run)
  ]
}

/** None before the overlay has named any. */
function createMicrophoneItems(
  { audioInputs, microphoneId }: DictationSnapshot,
  run: OfferedDictation["run"]
): readonly MenuEntry[] {
  // Not every input comes back: in the test, the one with the id "default" gets no entry.
  const microphones = listMicrophones(audioInputs)
  if (microphones.length === 0) return []
  // A null id stands for the automatic choice. If the chosen microphone is not among those listed,
  // no box is checked, not even the automatic one.
  const choice = (label: string, id: string | null): MenuEntry => ({
    type: "checkbox",
    label,
    isChecked: microphoneId === id,
    onClick: () => run({ _tag: "SetMicrophone", microphoneId: id })
  })
  return [
    {
      type: "submenu",
      label: translate("dictation.overlay.microphone"),
      entries: [
        choice(translate("dictation.overlay.automatic"), null),
        ...microphones.map(({ label, deviceId }) =>
          choice(clampLine(label, PREVIEW_LENGTH), deviceId)
        )
      ]
    }
  ]
}
