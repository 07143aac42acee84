/*
 * Joins the two sources of the dictation window, the snapshot of the dictation and the
 * microphone's stream, and draws the overlay from both.
 */
import { useSyncExternalStore } from "react"
import type { DictationCommand } from "#shared/desktop/dictation/index.ts"
import { SivoTooltipProvider } from "../../base/design-system/index.ts"
import type { Microphone } from "./capture/Microphone.ts"
import { DictationOverlay } from "./DictationOverlay.tsx"
import { useDictationSnapshot } from "./useDictationSnapshot.ts"

export interface DictationAppProps {
  readonly microphone: Pick<Microphone, "getStream" | "subscribe">
  readonly send: (command: DictationCommand) => void
}

export function DictationApp({ microphone, send }: DictationAppProps) {
  const snapshot = useDictationSnapshot()
  // Both functions are passed without their object, which works because Microphone defines them as
  // arrow functions. The stream must stay the same object between changes, or React would render
  // again.
  const stream = useSyncExternalStore(microphone.subscribe, microphone.getStream)
  return (
    <SivoTooltipProvider delayDuration={400}>
      <DictationOverlay snapshot={snapshot} stream={stream} send={send} />
    </SivoTooltipProvider>
  )
}
