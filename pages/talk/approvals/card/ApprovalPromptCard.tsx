import { useState } from "react"
import type {
  ApprovalOptionId,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { Accordion } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  CommandButton,
  ConfirmationCard,
  RefusalReason,
  useAboveComposer,
  useIsArmed
} from "../../asking/index.ts"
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
  const card = useAboveComposer()
  const [isOpen, setOpen] = useState(true)
  const canFold = prompt.kind === "change" && prompt.summary.folders.length > 0
  return (
    <ConfirmationCard
      {...card}
      title={
        prompt.kind === "read" ? (
          <ReadPromptHeader path={prompt.path} otherCount={prompt.otherPaths.length} />
        ) : (
          <ApprovalPromptHeader summary={prompt.summary} />
        )
      }
      note={count > 1 && t("position", { position, count })}
      fold={canFold ? { isOpen, label: t("details"), onChange: setOpen } : undefined}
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
          card.ref.current?.focus({ preventScroll: true })
        }}
      />
    </ConfirmationCard>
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
            <CommandButton
              key={optionId}
              command={isOnce ? boundedCommands.approve : undefined}
              variant={isOnce ? "primary" : "secondary"}
              title={isOnce ? undefined : folders}
              {...sendingOf(optionId)}
              onClick={() => answer(optionId)}
              className="max-w-full"
            >
              {labelOption(optionId)}
            </CommandButton>
          )
        })}
        <CommandButton
          command={boundedCommands.decline}
          variant="ghost"
          {...sendingOf("reject")}
          onClick={() => answer("reject")}
        >
          {labelOption("reject")}
        </CommandButton>
        <RefusalReason
          label={t("reason")}
          value={words}
          isBusy={isBusy}
          onChange={onWordsChange}
          onRefuse={() => answer("reject")}
        />
      </div>
    </>
  )
}
