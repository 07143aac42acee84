/*
 * Wires up the capture of sound and the monitor of microphone use. Both run the same helper
 * command, and the capture is given the monitor as well, so there is one monitor for both uses.
 * The caller gets the two objects and owns them from then on.
 */
import type { App } from "#desktop-shell"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import {
  CaptureChannels,
  findAudioHelper,
  MicMonitor,
  type RecorderWindowLink,
  requestMicAccess
} from "../sound-capture/index.ts"

const MICROPHONE_KEY = "recordingMicrophone"

const log = getLogger("recording")

interface CaptureParts {
  readonly app: App
  readonly settings: SettingsStore
  readonly window: RecorderWindowLink
}

/** What hears meetings, and what tells which programs do. */
export function createCapture({ app, settings, window }: CaptureParts): {
  readonly capture: CaptureChannels
  readonly micMonitor: MicMonitor
} {
  const helperCommand = findAudioHelper()
  // The callback logs and counts that the helper can't watch programs here; capture is still
  // created below.
  const micMonitor = new MicMonitor(helperCommand, () => {
    log.warn(
      "Mic monitor reported unsupported macOS (process audio API unavailable); disabling auto-detect for this session"
    )
    trackUnsafe("meeting.recording.detector_unsupported", {})
  })
  const capture = new CaptureChannels({
    window,
    micMonitor,
    helperCommand,
    platform: process.platform,
    micDeviceChoice: {
      read: () => {
        // The store may hold anything under this key, so whatever isn't a string counts as no
        // choice.
        const name = settings.getSetting(MICROPHONE_KEY)
        return typeof name === "string" ? name : null
      },
      write: (name) => settings.setSetting(MICROPHONE_KEY, name)
    },
    requestRecordingPermissions: () => requestMicAccess(app),
    openSystemAudioSettings: async () => {
      await app.privacy.request("screen-recording")
    }
  })
  return { capture, micMonitor }
}
