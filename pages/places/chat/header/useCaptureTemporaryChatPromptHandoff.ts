import { useChatInput } from "../../../talk/composer/index.ts"
import {
  extractTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "../new-chat/temporaryChatPromptHandoff.ts"

/** Gives a function that takes the composer's prompt along to the temporary chat that is opened next. */
export function useCaptureTemporaryChatPromptHandoff(): () => void {
  const input = useChatInput()
  return () => {
    const message = input.current?.getValues().message
    setTemporaryChatPromptHandoff(message ? extractTemporaryChatPromptHandoff(message) : null)
  }
}
