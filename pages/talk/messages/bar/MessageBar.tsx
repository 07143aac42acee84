/*
 * Puts the actions of a message below it: a question can be edited, copied and deleted, an answer
 * copied, read aloud, retried and rated. The message's role picks the bar, and both bars share a
 * container that keeps its space while hidden. Actions that change the chat are left out when it
 * is read-only, and editing, deleting and retrying are disabled while an answer is generated.
 * Reactions run through one hook, whose state also opens the prompt for details.
 */
import { useContext } from "react"
import { REACTIONS } from "#shared/records/chat/index.ts"
import {
  IconArrowRotateAnticlockwise,
  IconPencil,
  IconThumbsDown,
  IconThumbsUp,
  IconTrash,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatContext } from "../../conversation/index.ts"
import type { MessageProps } from "../Message.tsx"
import { ReadAloudAction } from "../read-aloud/ReadAloudAction.tsx"
import { CopyAction } from "./CopyAction.tsx"
import { MessageAction } from "./MessageAction.tsx"
import {
  MessageInteractionContainer,
  MessageInteractionSection
} from "./MessageInteractionContainer.tsx"
import { MessageStatus } from "./MessageStatus.tsx"
import { ReactionDetailPrompt } from "./reactions/ReactionDetailPrompt.tsx"
import { useMessageReaction } from "./reactions/useMessageReaction.ts"
import { SatisfactionPulse } from "./satisfaction-pulse/SatisfactionPulse.tsx"
import { useDeleteTurn } from "./useDeleteTurn.ts"
import { VersionSwitch } from "./versions/VersionSwitch.tsx"

/** What can be done with a message, below it. */
export function MessageBar(props: MessageProps) {
  return props.message.role === "user" ? <QuestionBar {...props} /> : <AnswerBar {...props} />
}

/** A message whose content has not come has nothing yet to be copied or changed. */
function QuestionBar({ message, isGenerating, isReadOnly, handleEdit }: MessageProps) {
  const t = useTranslations("Chat.message_bar")
  // Outside a `ChatContext` the message counts as sent, so the version switch is drawn.
  const isUnsent = useContext(ChatContext)?.conversation.isUnsent(message) ?? false
  return (
    <MessageInteractionContainer isLastMessage={false} hide={message.contentOmitted}>
      <MessageInteractionSection className="-ms-1.5 gap-0.5">
        {!isReadOnly && (
          <MessageAction
            icon={IconPencil}
            label={t("edit")}
            isDisabled={isGenerating}
            onClick={() => handleEdit(message)}
          />
        )}
        <CopyAction message={message} />
        {!isReadOnly && <DeleteAction message={message} isGenerating={isGenerating} />}
      </MessageInteractionSection>
      {!isUnsent && <VersionSwitch message={message} isDisabled={isGenerating} />}
    </MessageInteractionContainer>
  )
}

function DeleteAction({ message, isGenerating }: Pick<MessageProps, "message" | "isGenerating">) {
  const t = useTranslations("Chat.message_bar")
  const { confirm } = useSivoConfirmDialog()
  // `isReadOnly` can be a fixed false because `QuestionBar` draws this button only where the chat
  // is not read-only.
  const deleteTurn = useDeleteTurn({ message, isGenerating, isReadOnly: false })
  // Only asks; the deletion starts when the dialog's own button is clicked.
  const handleDelete = (): void =>
    confirm({
      title: t("delete_question"),
      description: t("delete_consequence"),
      // It does not wait: another question may follow.
      confirm: { label: t("delete"), isDestructive: true, onClick: () => void deleteTurn() }
    })
  return (
    <MessageAction
      icon={IconTrash}
      label={t("delete")}
      isDisabled={isGenerating}
      onClick={handleDelete}
    />
  )
}

/** An answer that stands still needs a reason. */
function ReconnectingStatus() {
  const t = useTranslations("Chat.page")
  const chat = useContext(ChatContext)
  // Without a context the condition is undefined, and React draws nothing for that, nor for false.
  return chat?.isReconnecting && <MessageStatus>{t("reconnecting")}</MessageStatus>
}

function AnswerBar(props: MessageProps) {
  const { message, canvas, features, isGenerating, isLastMessage, isReadOnly, handleRewrite } =
    props
  const t = useTranslations("Chat.message_bar")
  // True only for the last answer while it is being generated. Older answers keep their bar during
  // that time, with retry and the version switch disabled.
  const isGrowing = isGenerating && isLastMessage
  // The hook's update function is taken out for the thumbs, and the rest is kept as `prompt`,
  // which drives the detail prompt below.
  const { handleUpdateReaction, ...prompt } = useMessageReaction(props)
  // Builds the props that both thumbs share, so that the pressed state and the click follow the
  // same comparison.
  const reaction = (value: "like" | "dislike") => ({
    "aria-pressed": message.reaction === value,
    // A click on the pressed thumb takes the reaction back: with "like" stored, the like button
    // sends `REACTIONS.NEUTRAL` and the dislike button sends "dislike".
    onClick: () => handleUpdateReaction(message.reaction === value ? REACTIONS.NEUTRAL : value)
  })
  // The reconnecting status stands outside the container, which is inert and fully transparent
  // while the answer grows and would hide it.
  return (
    <>
      {isGrowing && <ReconnectingStatus />}
      <MessageInteractionContainer
        isLastMessage={isLastMessage}
        hide={isGrowing || message.contentOmitted}
      >
        <MessageInteractionSection className="-ms-1.5 gap-0.5">
          <CopyAction message={message} canvas={canvas} />
          <ReadAloudAction message={message} />
          {!isReadOnly && (
            <>
              <MessageAction
                icon={IconArrowRotateAnticlockwise}
                label={t("retry")}
                isDisabled={isGenerating}
                onClick={() => handleRewrite(message)}
              />
              <MessageAction icon={IconThumbsUp} label={t("like")} {...reaction("like")} />
              <MessageAction icon={IconThumbsDown} label={t("dislike")} {...reaction("dislike")} />
            </>
          )}
        </MessageInteractionSection>
        <VersionSwitch message={message} isDisabled={isGenerating} />
      </MessageInteractionContainer>
      {prompt.isPromptOpen && (
        <ReactionDetailPrompt
          message={message}
          features={features}
          opinion={prompt.opinion}
          onChange={prompt.writeOpinion}
          onSubmit={prompt.handleUpdateReactionDetail}
          onClose={prompt.closePrompt}
        />
      )}
      {isLastMessage && <SatisfactionPulse {...props} />}
    </>
  )
}
