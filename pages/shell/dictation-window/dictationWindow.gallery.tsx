/*
 * Shows the dictation overlay in its states side by side: the surfaces, the outcomes of an ended
 * dictation, and the microphone picker. The examples start from one idle snapshot and replace what
 * they are about; commands go nowhere.
 */
import type { DictationSnapshot, DictationSurface } from "#shared/desktop/dictation/index.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { DictationOverlay } from "./DictationOverlay.tsx"

const doNothing = (): void => {}
const sessionId = "one"

/**
 * The label serves as id and group too, so labels have to differ.
 */
const aMicrophone = (label: string) => ({
  deviceId: label,
  kind: "audioinput",
  groupId: label,
  label,
  isBuiltIn: false
})

/**
 * The second name is repeated nine times to show how the picker cuts off a long one.
 */
const aSnapshot: DictationSnapshot = {
  surface: { _tag: "Idle" },
  isVisible: true,
  pressedSessionId: null,
  alwaysShowButton: true,
  shortcut: "Ctrl+Alt+Space",
  microphoneId: null,
  audioInputs: ["Built-in Audio", "A headset with a very long name, ".repeat(9)].map(aMicrophone),
  isSettingsPickerShown: false,
  canUseBuiltInMicrophone: true,
  recent: []
}

interface ShownOverlayProps extends Partial<DictationSnapshot> {
  readonly height?: string
}

/**
 * The overlay normally fills the height of the window. Here it fills its frame instead, so that
 * several fit below each other.
 */
const ShownOverlay = ({ height = "h-12", ...known }: ShownOverlayProps) => (
  <div className={`w-110 [&_.h-dvh]:h-full ${height}`}>
    <DictationOverlay snapshot={{ ...aSnapshot, ...known }} stream={null} send={doNothing} />
  </div>
)

/**
 * A function, so that the recording starts when the example is drawn and not when the module
 * loads.
 */
const surfaces = (): readonly DictationSurface[] => [
  { _tag: "Idle" },
  { _tag: "Recording", sessionId, startedAtMs: null },
  { _tag: "Recording", sessionId, startedAtMs: Date.now() },
  { _tag: "Transcribing", sessionId, awaitsClip: false }
]

/**
 * The first four are the harmless ones; the other four show the warning tint.
 */
const outcomes = [
  "pasted",
  "copied",
  "kept",
  "silent",
  "not_transcribed",
  "refused",
  "no_microphone",
  "failed"
] as const

export default {
  title: "Dictation window",
  examples: {
    // The whole surface is the key, because two of them share the tag and the session.
    Surfaces: () => (
      <div className="grid gap-2">
        {surfaces().map((surface) => (
          <ShownOverlay key={JSON.stringify(surface)} surface={surface} />
        ))}
      </div>
    ),
    Outcomes: () => (
      <div className="grid gap-2">
        {outcomes.map((outcome) => (
          <ShownOverlay key={outcome} surface={{ _tag: "Ended", sessionId, outcome }} />
        ))}
      </div>
    ),
    // Taller than the others, to leave room for the picker above the pill.
    Microphones: () => <ShownOverlay isSettingsPickerShown height="h-48" />
  }
} satisfies GallerySection
