import { useChatInput } from "../../../talk/composer/index.ts"
import {
  extractTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "../new-chat/temporaryChatPromptHandoff.ts"

/** Gives a function that moves the composer's prompt to the temporary chat that is opened next. */
export function useCaptureTemporaryChatPromptHandoff(): () => void {
  const input = useChatInput()
  return () => {
    const message = input.current?.getValues().message
    setTemporaryChatPromptHandoff(message ? extractTemporaryChatPromptHandoff(message) : null)
    // Here it would be kept as a draft, and come back after the temporary chat.
    input.current?.setValues({ message: [] })
  }
}
