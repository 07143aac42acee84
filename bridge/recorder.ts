/*
 * Serves the recorder's page: it takes orders to start and stop capturing from the main process,
 * and gives the page recorderAPI to send actions and follow state. The two captures are
 * independent of each other when they start, but stop together.
 */
import { RecordingChannels, type MicRequest } from "#shared/desktop/recording/channels.ts"
import type { RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import { applyInitialTheme } from "./applyInitialTheme.ts"
import { createI18nBridge } from "./createI18nBridge.ts"
import { reportDrawnParts } from "./reportDrawnParts.ts"
import { reportWindowDrags } from "./reportWindowDrags.ts"
import { MicCapture } from "./sound/MicCapture.ts"
import { SystemCapture } from "./sound/SystemCapture.ts"

/** The page may begin to listen after the first message: it hears the latest one then. */
function follow(channel: string): (listener: (value: never) => void) => () => void {
  const listeners = new Set<(value: never) => void>()
  // Wrapped in an object, so that data which is itself null still counts as a message that came.
  let latest: { readonly data: unknown } | null = null
  // Subscribed as soon as follow is called and not when the page first listens, or earlier
  // messages would be lost.
  desktopShell.on(channel, ({ data }) => {
    latest = { data }
    listeners.forEach((listener) => listener(data as never))
  })
  return (listener) => {
    listeners.add(listener)
    // Called before the page has the function that ends the subscription.
    if (latest) listener(latest.data as never)
    return () => void listeners.delete(listener)
  }
}

const recorderAPI: RecorderAPI = {
  sendAction: (...action) => desktopShell.send(RecordingChannels.ACTION, ...action),
  onStateChange: follow(RecordingChannels.STATE_CHANGE),
  onDurationUpdate: follow(RecordingChannels.DURATION_UPDATE),
  onAudioLevels: follow(RecordingChannels.AUDIO_LEVELS),
  onPromptContext: follow(RecordingChannels.PROMPT_CONTEXT),
  onPromptMenuChange: follow(RecordingChannels.PROMPT_MENU_CHANGE),
  onRedesignChange: follow(RecordingChannels.REDESIGN_CHANGE)
}

const mic = new MicCapture()
const system = new SystemCapture()
const handleStartMicCapture = (request: MicRequest): void => mic.open(request)
const handleStartSystemCapture = (): void => void system.start()
/**
 * Serves both the order to stop and the unloading of the page, so it has to do no harm when
 * nothing is open.
 */
const handleStopRecording = (): void => {
  mic.close()
  system.stop()
}
desktopShell.on(RecordingChannels.START_MIC_CAPTURE, ({ data }) =>
  handleStartMicCapture(data as MicRequest)
)
desktopShell.on(RecordingChannels.LIST_MICROPHONES, () => void mic.tellMicrophones())
desktopShell.on(RecordingChannels.START_SYSTEM_CAPTURE, handleStartSystemCapture)
desktopShell.on(RecordingChannels.STOP, handleStopRecording)
window.addEventListener("beforeunload", handleStopRecording)

applyInitialTheme()
reportDrawnParts()
reportWindowDrags()
Object.assign(window, { __I18N__: createI18nBridge(), recorderAPI })
