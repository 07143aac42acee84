import {
  REACTIONS,
  type ChatMessage,
  type Reaction,
  nameMessage
} from "#shared/records/chat/index.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { Account } from "../../../../service/kept/index.ts"
import { useReactionPrompt } from "./ReactionPromptContext.tsx"
import { useOpinionDraft } from "./useOpinionDraft.ts"
import { useSendReaction } from "./useSendReaction.ts"

/** So long the thanks can be read. */
const closeDelayMs = 1150

export interface ReactableMessage {
  readonly message: ChatMessage
  readonly session: Account | null
  readonly isReadOnly: boolean
}

/** The reader's opinion of an answer, and why it was disliked. */
export function useMessageReaction({ message, session, isReadOnly }: ReactableMessage) {
  const t = useTranslations("Chat")
  const { promptKey, setPromptKey } = useReactionPrompt()
  const sendReaction = useSendReaction(message)
  const draft = useOpinionDraft(message, session)
  const key = nameMessage(message)
  const canReact = !isReadOnly && message.id !== ""
  const closePrompt = (): void => {
    draft.drop()
    // By then it may be another answer's.
    setPromptKey((current) => (current === key ? null : current))
  }
  return {
    // What was begun is there again when the reader comes back to the chat.
    isPromptOpen: promptKey === key || draft.opinion !== undefined,
    opinion: draft.opinion,
    writeOpinion: draft.write,
    closePrompt,
    handleUpdateReaction: (reaction: Reaction): void => {
      if (!canReact || reaction === message.reaction) return
      // The failure is shown where it is sent.
      sendReaction({ reaction }).catch(() => {})
      toast.info(t("message.reaction_toast", { reaction }))
      if (reaction !== REACTIONS.DISLIKE) draft.drop()
      setPromptKey(reaction === REACTIONS.DISLIKE ? key : null)
    },
    handleUpdateReactionDetail: (reactionDetail: string, reactionComment: string): void => {
      if (!canReact) return
      // It still has to thank.
      setPromptKey(key)
      draft.drop()
      sendReaction({ reaction: message.reaction, reactionDetail, reactionComment }).catch(() => {})
      setTimeout(closePrompt, closeDelayMs)
    }
  }
}
