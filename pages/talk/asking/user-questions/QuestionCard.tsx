/*
 * Draws one question at a time with its options, its state of sending and a button to go on. It
 * holds no answers itself: the progress comes in through the props, and picks, moves and the
 * button go back out through callbacks. The composer is reached by its handle, so that the options
 * can be registered there and keys can be passed on to it. Once a picked option has completed the
 * answers, the focus goes to the button.
 */
import { useEffect, useRef, useState } from "react"
import type { AskUserQuestion } from "#shared/records/task-callbacks/index.ts"
import {
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useChatInput,
  ChatInputSuggestions,
  type ChatInputSuggestionsHandle,
  type AnswerProgress
} from "../../composer/index.ts"
import { InteractionCard } from "../InteractionCard.tsx"
import { sendLettersToComposer } from "../sendLettersToComposer.ts"
import { isLastOpen } from "./answerCurrentQuestion.ts"
import { QuestionContextMarkdown } from "./QuestionContextMarkdown.tsx"

export interface QuestionCardProps {
  readonly questions: readonly AskUserQuestion[]
  readonly progress: AnswerProgress
  /** False for a moment after a question has appeared. */
  readonly isArmed: boolean
  /**
   * While "sending", no option can be picked and the button shows that it loads, but the arrows
   * still work. Only "failed" shows the refusal; "offline" has a text of its own.
   */
  readonly status: "asking" | "sending" | "failed" | "offline"
  /** What the service says to answers that it has not taken. */
  readonly refusal?: string | null
  /** Something was typed, picked or answered that can be taken as the answer. */
  readonly hasAnswer: boolean
  readonly onPick: (option: string) => void
  /**
   * The arrows are disabled at both ends, so the index they pass stays between 0 and
   * questions.length - 1.
   */
  readonly onShow: (index: number) => void
  /** To the next question, or with all answers to the assistant. */
  readonly onGoOn: () => void
}

/** Asks one question after the other. The composer below takes answers in the user's own words. */
export function QuestionCard({
  questions,
  progress,
  isArmed,
  status,
  refusal = null,
  hasAnswer,
  onPick,
  onShow,
  onGoOn
}: QuestionCardProps) {
  const t = useTranslations("Chat.user_questions")
  const { currentIndex, answers, selections } = progress
  // Counts open questions, not positions: with answers ["Cold", null, "Hall"] and index 1 shown,
  // the button already sends, though a third question follows.
  const isLast = isLastOpen(progress)
  const input = useChatInput()
  // State instead of a ref object, so that the effect below runs again when the list of options
  // mounts or goes away, as it does at a question without options.
  const [suggestions, setSuggestions] = useState<ChatInputSuggestionsHandle | null>(null)
  useEffect(() => {
    // Held in a variable so that the cleanup takes the suggestions from the same composer that got
    // them.
    const composer = input.current
    composer?.setSuggestions(suggestions)
    return () => composer?.setSuggestions(null)
  }, [input, suggestions])
  const sendButton = useRef<HTMLElement>(null)
  const shown = questions[currentIndex]!
  const { question, context, options, multiSelect } = shown
  const selection = selections[currentIndex] ?? []
  const isComplete = answers.every((answer) => answer !== null)
  // Needs one of the options as the whole answer: own words, or a joined "Monday, Tuesday", are
  // not among them and leave the focus where it is.
  const isPicked = isComplete && options.includes(answers[currentIndex] ?? "")
  useEffect(() => {
    // The last option was picked: there is nothing left to do but to send.
    if (isPicked) sendButton.current?.focus({ preventScroll: true })
  }, [isPicked])

  // The key on the context mounts it anew for each question, so a long one starts at its top and
  // not where the one before was scrolled to.
  return (
    <InteractionCard
      kind="question"
      onKeyDown={(event) => sendLettersToComposer(event, input.current)}
      title={<bdi>{question}</bdi>}
      aside={
        questions.length > 1 && (
          <span className="-me-2 flex items-center gap-0.5 text-ui-xs font-regular text-muted">
            {t("position", { position: currentIndex + 1, count: questions.length })}
            <SivoButton
              variant="ghost"
              size="2xs"
              mode="icon-only"
              icon={IconChevronLeftSm}
              aria-label={t("previous")}
              isDisabled={currentIndex === 0}
              onClick={() => onShow(currentIndex - 1)}
              className="ms-1"
            />
            <SivoButton
              variant="ghost"
              size="2xs"
              mode="icon-only"
              icon={IconChevronRightSm}
              aria-label={t("next")}
              isDisabled={currentIndex === questions.length - 1}
              onClick={() => onShow(currentIndex + 1)}
            />
          </span>
        )
      }
    >
      {context && <QuestionContextMarkdown key={currentIndex} content={context} />}
      {options.length > 0 && (
        <div className="-mx-2.5">
          <ChatInputSuggestions
            ref={setSuggestions}
            label={t("options")}
            armingKey={String(currentIndex)}
            canSelect={isArmed && status !== "sending"}
            choices={options.map((option, index) => ({
              id: `${index} ${option}`,
              label: option,
              description: shown.optionDescriptions?.[index],
              isRecommended: shown.recommendedOptions?.[index],
              isSelected: multiSelect
                ? selection.includes(option)
                : answers[currentIndex] === option,
              // Goes out as its text, which is also what answers and selections hold. The index
              // only keeps the ids apart.
              onSelect: () => onPick(option)
            }))}
            getDraft={() => input.current?.getValues().message ?? []}
            onNavigateToInput={() => input.current?.focus("end")}
          />
        </div>
      )}
      {status === "failed" && (
        <div role="alert">
          {refusal && <p>{refusal}</p>}
          <p>{t("failed")}</p>
        </div>
      )}
      {status === "offline" && <p role="alert">{t("failed_offline")}</p>}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <span className="text-muted">
          {options.length === 0 ? t("write") : multiSelect ? t("pick_several") : t("pick_one")}
        </span>
        <SivoButton
          ref={sendButton}
          variant={isLast ? "primary" : "secondary"}
          isLoading={status === "sending"}
          isDisabled={!hasAnswer}
          onClick={onGoOn}
          className="ms-auto"
        >
          {isLast ? t("send") : t("go_on")}
        </SivoButton>
      </div>
    </InteractionCard>
  )
}
