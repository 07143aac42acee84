import { useContext } from "react"
import { TalkHostContext } from "../../host/index.ts"

/** Whether parts of a message may change something. Nobody does while an answer is on its way. */
export function useCanActOnMessage(): boolean {
  const chat = useContext(TalkHostContext)
  return chat !== null && !chat.isReadOnly && !chat.isGenerating
}
