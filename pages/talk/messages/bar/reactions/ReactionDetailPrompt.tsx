/*
 * Draws a form with reasons to choose from and a comment, and after sending puts thanks in its
 * place. What is chosen and typed belongs to the caller: it comes in as opinion and goes out whole
 * through onChange, so the caller decides how long a draft lives. Only the fact that it was sent
 * is kept here. The send button stays disabled until there is a reason or a comment that is more
 * than blanks.
 */
import { useId, useState, type FormEvent } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import {
  IconXmark,
  SivoButton,
  SivoChip,
  SivoToggleGroup
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getAvailableReactionDetails, ReactionCommentField } from "../../../message-parts/index.ts"
import { PromptCard } from "../PromptCard.tsx"
import { readReply } from "./readReply.ts"
import type { Opinion } from "./useOpinionDraft.ts"

export interface ReactionDetailPromptProps {
  readonly message: ChatMessage
  /** What the request had switched on. */
  readonly features?: readonly string[] | undefined
  readonly opinion: Opinion | undefined
  readonly onChange: (opinion: Opinion) => void
  readonly onSubmit: (reactionDetail: string, reactionComment: string) => void
  /**
   * Called by the close button only. After sending, the caller has to take the thanks away itself.
   */
  readonly onClose: () => void
}

const nothingSaid: Opinion = { detail: "", comment: "" }

/** Asks why an answer was disliked. */
export function ReactionDetailPrompt({
  message,
  features,
  opinion = nothingSaid,
  onChange,
  onSubmit,
  onClose
}: ReactionDetailPromptProps) {
  const t = useTranslations("Chat.reaction_detail")
  const titleId = useId()
  const { detail, comment } = opinion
  // Nothing sets this back, so the thanks stay until the component is unmounted, even when the
  // caller drops the opinion at once.
  const [isSent, setIsSent] = useState(false)
  if (isSent) return <PromptCard role="status">{t("thanks")}</PromptCard>
  // The content of the answer decides which reasons fit: a tool call whose name contains "search",
  // for example, sets hasWebsearch.
  const details = getAvailableReactionDetails({
    ...readReply(message),
    enabledFeatures: features
  })
  const submit = (event: FormEvent): void => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // A comment alone counts as "other": " Wrong year " without a chip goes out as "other" and
    // "Wrong year".
    onSubmit(detail || "other", comment.trim())
    setIsSent(true)
  }
  // bringIntoView is defined outside the component, so React gets the same ref at each render and
  // scrolls when the card appears, not at every letter typed.
  return (
    <PromptCard ref={bringIntoView} role="group" aria-labelledby={titleId}>
      <form onSubmit={submit} className="flex flex-col gap-2.5">
        <div className="flex items-center justify-between">
          <span id={titleId} className="font-medium">
            {t("title")}
          </span>
          <SivoButton
            mode="icon-only"
            variant="ghost"
            icon={IconXmark}
            aria-label={t("close")}
            onClick={onClose}
            className="-me-1.5"
          />
        </div>
        <SivoToggleGroup
          variant="separate"
          value={detail}
          onValueChange={(value) => onChange({ detail: value, comment })}
          aria-labelledby={titleId}
        >
          {details.map((value) => (
            <SivoChip key={value} value={value}>
              {t(`details.${value}` as "details.other")}
            </SivoChip>
          ))}
        </SivoToggleGroup>
        <ReactionCommentField
          field={{
            value: comment,
            // The chosen reason goes along, because the caller replaces the whole opinion and
            // merges nothing.
            onChange: (event) => onChange({ detail, comment: event.target.value })
          }}
          label={t("comment")}
          placeholder={t("comment")}
        />
        <SivoButton type="submit" isDisabled={!detail && !comment.trim()} className="self-end">
          {t("send")}
        </SivoButton>
      </form>
    </PromptCard>
  )
}

/** The user has asked for it, below the button that may be the last thing on the screen. */
const bringIntoView = (element: HTMLElement | null): void =>
  element?.scrollIntoView({ block: "nearest" })
