import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import {
  extractTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "../new-chat/temporaryChatPromptHandoff.ts"

/** Gives a function that keeps the composer's prompt for the temporary chat that is opened next. */
export function useCaptureTemporaryChatPromptHandoff(): () => void {
  const input = useChatInput()
  return () => {
    const message = input.current?.getValues().message
    setTemporaryChatPromptHandoff(message ? extractTemporaryChatPromptHandoff(message) : null)
  }
}
