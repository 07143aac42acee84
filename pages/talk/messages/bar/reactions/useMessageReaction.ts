import {
  REACTIONS,
  type ChatMessage,
  type Reaction,
  nameMessage
} from "#shared/records/chat/index.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useReactionPrompt } from "./ReactionPromptContext.tsx"
import { useSendReaction } from "./useSendReaction.ts"

/** So long the thanks can be read. */
const closeDelayMs = 1150

export interface ReactableMessage {
  readonly message: ChatMessage
  readonly isReadOnly: boolean
}

/** The reader's opinion of an answer, and why it was disliked. */
export function useMessageReaction({ message, isReadOnly }: ReactableMessage) {
  const t = useTranslations("Chat")
  const { promptKey, setPromptKey } = useReactionPrompt()
  const sendReaction = useSendReaction(message)
  const key = nameMessage(message)
  const canReact = !isReadOnly && message.id !== ""
  const closePrompt = (): void =>
    // By then it may be another answer's.
    setPromptKey((current) => (current === key ? null : current))
  return {
    isPromptOpen: promptKey === key,
    closePrompt,
    handleUpdateReaction: (reaction: Reaction): void => {
      if (!canReact || reaction === message.reaction) return
      // The failure is shown where it is sent.
      sendReaction({ reaction }).catch(() => {})
      toast.info(t("message.reaction_toast", { reaction }))
      setPromptKey(reaction === REACTIONS.DISLIKE ? key : null)
    },
    handleUpdateReactionDetail: (reactionDetail: string, reactionComment: string): void => {
      if (!canReact) return
      sendReaction({ reaction: message.reaction, reactionDetail, reactionComment }).catch(() => {})
      setTimeout(closePrompt, closeDelayMs)
    }
  }
}
