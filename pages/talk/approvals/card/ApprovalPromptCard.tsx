import { useRef, useState, type KeyboardEvent } from "react"
import type {
  ApprovalOptionId,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { boundedCommands, confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import {
  Accordion,
  IconChevronDownSm,
  IconChevronUpSm,
  IconShieldCheck,
  SivoButton,
  SivoInput
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"
import {
  ButtonCommand,
  InteractionCard,
  sendLettersToComposer,
  useCardFocus,
  useIsArmed
} from "../../asking/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { FoldedNames, FolderLines, ProtectedFilesLine } from "../words/ApprovalDetails.tsx"
import { ApprovalPromptHeader } from "../words/ApprovalPromptHeader.tsx"
import { Names } from "../words/Names.tsx"
import { ReadPromptHeader } from "../words/ReadPromptHeader.tsx"
import { useApprovalOptionLabel } from "../words/useApprovalOptionLabel.ts"

export interface ApprovalChoice {
  readonly optionId: ApprovalOptionId
  /** Why not. Empty where the person has not said. */
  readonly words: string
}

export interface ApprovalPromptCardProps {
  readonly prompt: HeldApprovalPrompt
  /** Among those that wait, from 1. */
  readonly position: number
  readonly count: number
  readonly words: string
  readonly onWordsChange: (words: string) => void
  /** What the person chose is on its way. */
  readonly chosen: ApprovalOptionId | null
  /** "lost": the answer had been given, and the service did not take it. */
  readonly trouble: "failed" | "lost" | null
  readonly onAnswer: (choice: ApprovalChoice) => void
}

/** Asks whether the assistant may touch files: which, where, and what is lost. */
export function ApprovalPromptCard({
  prompt,
  position,
  count,
  ...question
}: ApprovalPromptCardProps) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const input = useChatInput()
  const card = useRef<HTMLElement>(null)
  useCardFocus(card)
  const [isOpen, setOpen] = useState(true)
  const canFold = prompt.kind === "change" && prompt.summary.folders.length > 0

  const handleKeyDown = (event: KeyboardEvent<HTMLElement>): void => {
    const isPress = event.key === "Enter" || event.key === " "
    // A button that has the focus is pressed itself, whatever the card's keys are.
    if (isPress && event.target !== event.currentTarget) event.stopPropagation()
    sendLettersToComposer(event, input.current)
  }
  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={card}
        kind="permission"
        onKeyDown={handleKeyDown}
        title={
          prompt.kind === "read" ? (
            <ReadPromptHeader path={prompt.path} otherCount={prompt.otherPaths.length} />
          ) : (
            <ApprovalPromptHeader summary={prompt.summary} />
          )
        }
        aside={
          <span className="flex items-center gap-2 pt-0.5 text-ui-xs font-regular text-muted">
            {count > 1 && t("position", { position, count })}
            {canFold && (
              <SivoButton
                variant="ghost"
                size="2xs"
                mode="icon-only"
                icon={isOpen ? IconChevronUpSm : IconChevronDownSm}
                aria-label={t("details")}
                aria-expanded={isOpen}
                onClick={() => setOpen(!isOpen)}
                className="aria-expanded:bg-transparent"
              />
            )}
            <IconShieldCheck size={16} aria-hidden />
          </span>
        }
      >
        {prompt.kind === "read"
          ? prompt.otherPaths.length > 0 && (
              <p className="wrap-anywhere">
                <Names arePaths names={prompt.otherPaths} rest={null} />
              </p>
            )
          : canFold && (
              <>
                <Accordion isOpen={isOpen}>
                  <FolderLines {...prompt.summary} />
                </Accordion>
                {!isOpen && <FoldedNames {...prompt.summary} />}
              </>
            )}
        {prompt.kind === "change" && prompt.summary.protectedFiles && (
          <ProtectedFilesLine {...prompt.summary.protectedFiles} />
        )}
        <Answers
          // A press that was meant for one question never answers the next.
          key={prompt.promptId}
          {...question}
          prompt={prompt}
          onAnswer={(choice) => {
            question.onAnswer(choice)
            // The button goes with its question. The next one has the card's keys.
            card.current?.focus({ preventScroll: true })
          }}
        />
      </InteractionCard>
    </SivoKeybindingBoundary>
  )
}

function Answers({
  prompt,
  words,
  onWordsChange,
  chosen,
  trouble,
  onAnswer
}: Omit<ApprovalPromptCardProps, "position" | "count">) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const labelOption = useApprovalOptionLabel(prompt)
  // A question that comes back is a new one.
  const isArmed = useIsArmed(`${prompt.promptId} ${trouble}`)
  const [allowButton, setAllowButton] = useState<HTMLElement | null>(null)
  const [rejectButton, setRejectButton] = useState<HTMLElement | null>(null)
  const isBusy = chosen !== null
  const answer = (optionId: ApprovalOptionId): void => {
    if (isArmed && !isBusy) onAnswer({ optionId, words: words.trim() })
  }
  const sendingOf = (optionId: ApprovalOptionId) => ({
    isLoading: chosen === optionId,
    isDisabled: isBusy && chosen !== optionId
  })
  const folders = prompt.kind === "change" ? prompt.chatFolders.join("\n") : undefined
  return (
    <>
      {trouble && (
        <p role="alert" className="text-danger">
          {t(trouble)}
        </p>
      )}
      {/* Whatever has to be read scrolls behind it. */}
      <div className="sticky bottom-0 -mt-1.5 -mb-3.5 flex min-w-0 flex-wrap items-center gap-2 bg-card pt-2 pb-3.5">
        {prompt.optionIds.map((optionId) => {
          if (optionId === "reject") return null
          const isOnce = optionId === "allow_once"
          return (
            <SivoButton
              key={optionId}
              ref={isOnce ? setAllowButton : undefined}
              variant={isOnce ? "primary" : "secondary"}
              title={isOnce ? undefined : folders}
              {...sendingOf(optionId)}
              onClick={() => answer(optionId)}
              className="max-w-full"
            >
              {labelOption(optionId)}
              {isOnce && <ButtonCommand command={boundedCommands.approve} button={allowButton} />}
            </SivoButton>
          )
        })}
        <SivoButton
          ref={setRejectButton}
          variant="ghost"
          {...sendingOf("reject")}
          onClick={() => answer("reject")}
        >
          {labelOption("reject")}
          <ButtonCommand command={boundedCommands.decline} button={rejectButton} />
        </SivoButton>
        <SivoInput
          value={words}
          aria-label={t("reason")}
          placeholder={t("reason")}
          readOnly={isBusy}
          onChange={({ target }) => onWordsChange(target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter" || event.nativeEvent.isComposing) return
            event.preventDefault()
            // Whoever has given a reason means this question.
            if (words.trim() && !event.repeat) answer("reject")
          }}
          className="min-w-32 flex-1 basis-32"
        />
      </div>
    </>
  )
}
