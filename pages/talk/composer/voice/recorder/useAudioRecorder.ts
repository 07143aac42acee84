import { useState } from "react"
import { AudioRecorder } from "./AudioRecorder.ts"

/** Records for one component, also when it has gone before the end. */
export function useAudioRecorder(): AudioRecorder {
  const [recorder] = useState(() => new AudioRecorder())
  return recorder
}
