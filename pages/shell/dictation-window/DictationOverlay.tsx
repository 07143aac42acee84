/*
 * Draws the dictation pill, with the microphone picker above it when the snapshot asks for that.
 * The surface in the snapshot decides which content the pill shows, and user actions go back
 * through send. While the overlay fades out it keeps drawing the last visible snapshot, so the
 * content does not change on its way out.
 */
import { useRef, useState } from "react"
import {
  type DictationCommand,
  type DictationSnapshot,
  hasEnded,
  isRecording,
  isTranscribing
} from "#shared/desktop/dictation/index.ts"
import { cn } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ToneLayer } from "./look/ToneLayer.tsx"
import { useRestingPointer } from "./look/useRestingPointer.ts"
import { MicrophonePicker } from "./MicrophonePicker.tsx"
import { EndedSurface, IdleSurface, RecordingSurface, TranscribingSurface } from "./surfaces.tsx"

export interface DictationOverlayProps {
  readonly snapshot: DictationSnapshot
  /** Null while nobody is listened to. */
  readonly stream: MediaStream | null
  readonly send: (command: DictationCommand) => void
}

/** A pill at the lower edge of the screen, in whichever program people dictate. */
export function DictationOverlay(props: DictationOverlayProps) {
  // Two snapshots are in use below: the current one decides the opacity, the kept one the content.
  const { snapshot, send } = props
  const shown = useLastVisible(snapshot)
  // Nothing has been visible yet, so there is nothing to fade.
  if (!shown) return null
  return (
    <div
      className={cn(
        "flex h-dvh flex-col items-center justify-end gap-2 text-ui-sm transition-opacity duration-200 motion-reduce:transition-none",
        !snapshot.isVisible && "opacity-0"
      )}
    >
      {shown.isSettingsPickerShown && <MicrophonePicker snapshot={shown} send={send} />}
      <Pill {...props} snapshot={shown} />
    </div>
  )
}

function Pill({ snapshot, stream, send }: DictationOverlayProps) {
  const t = useTranslations()
  const pill = useRef<HTMLDivElement>(null)
  useRestingPointer(pill)
  const { surface } = snapshot
  // An ended dictation counts as failed unless its outcome is listed as harmless: "refused" gets
  // the warning tint, "silent" does not.
  const hasFailed = hasEnded(surface) && !harmless.has(surface.outcome)
  return (
    <div
      ref={pill}
      data-window-part
      role="group"
      aria-label={t("dictation.menu.settings")}
      className="relative flex h-10 max-w-full shrink-0 items-center gap-2 overflow-hidden rounded-card-md border border-darker bg-overlay px-1.5"
    >
      <ToneLayer isShown={isRecording(surface)} className="bg-success/8" />
      <ToneLayer isShown={hasFailed} className="bg-warning/8" />
      {isRecording(surface) ? (
        <RecordingSurface surface={surface} stream={stream} snapshot={snapshot} send={send} />
      ) : isTranscribing(surface) ? (
        <TranscribingSurface send={send} />
      ) : hasEnded(surface) ? (
        <EndedSurface surface={surface} send={send} />
      ) : (
        <IdleSurface snapshot={snapshot} send={send} />
      )}
    </div>
  )
}

/**
 * An outcome that is missing here is tinted as a failure, so a new harmless one has to be added.
 */
const harmless: ReadonlySet<string> = new Set(["pasted", "copied", "kept", "silent"])

/** What leaves the screen stays as it was until it has gone. */
function useLastVisible(snapshot: DictationSnapshot): DictationSnapshot | null {
  // Starts as null when the window begins hidden, which keeps the overlay empty until the first
  // visible snapshot.
  const [last, setLast] = useState(snapshot.isVisible ? snapshot : null)
  // Set during render, so that React renders again at once instead of after an effect. The
  // comparison by identity ends this, because the second pass gets the same snapshot. A hidden
  // snapshot is not stored, and the last visible one survives.
  if (snapshot.isVisible && last !== snapshot) setLast(snapshot)
  return snapshot.isVisible ? snapshot : last
}
