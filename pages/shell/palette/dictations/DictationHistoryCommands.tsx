/*
 * Registers the two dictation commands and holds the open state of the dialog that one of them
 * shows. Both commands and the dialog share one history, so they see the same list.
 */
import { useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { RecentDictations } from "./RecentDictations.tsx"
import { useDictationHistory } from "./useDictationHistory.ts"

/** Copies what somebody has said, by keys or from the palette. Stands once in the app. */
export function DictationHistoryCommands() {
  const history = useDictationHistory()
  const [isOpen, setIsOpen] = useState(false)
  // Undefined while the history is unknown and also when it is empty; either way both commands are
  // disabled.
  const latest = history?.transcripts[0]
  useSivoHandleKeybinding({
    keybinding: appCommands.copyLastDictation,
    enabled: latest !== undefined,
    handler: () => latest && history?.copy(latest.id)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.copyDictationFromHistory,
    enabled: latest !== undefined,
    handler: () => setIsOpen(true)
  })
  return history && <RecentDictations history={history} isOpen={isOpen} onOpenChange={setIsOpen} />
}
