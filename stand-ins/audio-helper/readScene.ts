import { readFileSync, statSync } from "node:fs"
import type { MicrophoneReport } from "#shared/desktop/recording/audioHelper.ts"

/** What goes wrong, and where. */
export type Fault =
  /** The probe: says nothing, says no, or says something else. */
  | "probe-silent"
  | "probe-unavailable"
  | "probe-garbage"
  /** The start: no microphone, or nothing to hear of the speakers. */
  | "no-microphone"
  | "no-system-audio"
  /** While it captures: one side is missing, no sign of life at all, a death, and output that is no sound. */
  | "microphone-missing"
  | "system-audio-missing"
  | "stalled"
  | "dead"
  | "garbage"
  /** Its events are no JSON. */
  | "chatty"
  /** The system doesn't tell which programs listen. */
  | "no-reports"
  /** Goes on after its input has ended. */
  | "stubborn"

/** What there is to hear. Whoever changes the file changes that while the helper runs. */
export interface Scene {
  /** Files with sound of 16 bits a sample, as `SAMPLE_RATE` says, and nothing else. Silence follows. */
  readonly mic?: string
  readonly system?: string
  readonly fault?: Fault
  readonly microphones?: MicrophoneReport
}

/** Reads the file again whenever it was written. */
export function followScene(path: string): () => Scene {
  let readAt = 0
  let scene: Scene = {}
  return () => {
    const { mtimeMs } = statSync(path)
    if (mtimeMs === readAt) return scene
    try {
      scene = JSON.parse(readFileSync(path, "utf8")) as Scene
      readAt = mtimeMs
    } catch {
      // Half written. The rest comes at once.
    }
    return scene
  }
}
