/*
 * Joins the progress through the questions, the composer and the saved draft, and makes of them
 * what the card shows. Words from the composer go through hear into the draft; picks and moves go
 * through update into the progress, and each change of that is saved and then shown in the
 * composer again. Once no other question is open, send waits for the reply to end, hands over the
 * answers and empties the composer. Handlers read the progress through readProgress, since the
 * drawn one may be behind.
 */
import {
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
  type RefObject
} from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { messageAwaitsTaskCallbackResults } from "#shared/records/task-callbacks/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { captureException, track } from "../../../base/telemetry/index.ts"
import {
  type AnswerProgress,
  type ChatInputHandle,
  type EditorContent,
  emptyProgress,
  isBlank,
  readTypedText,
  useAskUserQuestionFlow,
  useChatInput
} from "../../composer/index.ts"
import { useTalkHost, type HostConversation } from "../../host/index.ts"
import { isWithoutConnection } from "../isWithoutConnection.ts"
import type { AnswerDraft } from "../useAnswerDraft.ts"
import { useIsArmed } from "../useIsArmed.ts"
import { useSendAnswers } from "../useSendAnswers.ts"
import {
  answerCurrentQuestion,
  isLastOpen,
  pickOption,
  withoutAnswer
} from "./answerCurrentQuestion.ts"
import { buildAnswerPayload, getQuestionAnswerType, readAnswers } from "./answerPayload.ts"
import {
  getAnswerShown,
  getAskUserQuestionDraftFor,
  makeAskUserQuestionDraft,
  type AskUserQuestionDraft
} from "./AskUserQuestionDraft.ts"
import { getQuestionTexts, type PendingQuestion } from "./PendingQuestion.ts"
import type { QuestionCardProps } from "./QuestionCard.tsx"
import { useAskUserQuestion } from "./useAskUserQuestion.ts"

export interface AskedQuestions {
  readonly message: ChatMessage
  readonly pending: PendingQuestion
  /** Tells these questions from all others. */
  readonly askKey: string
  /**
   * Must be loaded by now, because restore doesn't wait for it. PendingQuestions draws nothing
   * until then.
   */
  readonly drafts: AnswerDraft<AskUserQuestionDraft>
}

/** The user's way through the questions, with the composer as the place for answers of their own. */
export function useQuestionAnswers({
  message,
  pending,
  askKey,
  drafts
}: AskedQuestions): QuestionCardProps {
  const { conversation, error } = useTalkHost()
  const sendAnswers = useSendAnswers()
  const input = useChatInput()
  const { callbackId, questions } = pending
  const [isSending, setSending] = useState(false)
  /** The same, also before it is drawn: the composer is emptied then, and that changes no answer. */
  const sending = useRef(false)

  const readDraft = () => getAskUserQuestionDraftFor(drafts.readDraft(), pending)
  const saveDraft = (draft: AskUserQuestionDraft): void => {
    // Answers that did not get through must not go out any more once others are meant.
    conversation.forgetUnsentAnswers()
    drafts.saveDraft(draft)
  }
  const { progress, update } = useAskUserQuestionFlow({
    askKey: JSON.stringify([askKey, getQuestionTexts(pending)]),
    questionCount: questions.length,
    callbackId,
    // The typed words are carried over from the draft before, or each pick and each move would
    // delete them.
    onProgress: (_, next) => saveDraft(makeAskUserQuestionDraft(pending, next, readDraft()?.typed))
  })
  /** Also what has not been drawn yet. */
  const readProgress = (): AnswerProgress => {
    // The value is returned right after the call, so this relies on update running its function at
    // once. Returning null there asks for no change.
    let latest = progress
    update((now) => {
      latest = now
      return null
    })
    return latest
  }
  const { handleComposerChange, clearTypedAnswer } = useAskUserQuestion(
    pending,
    () => ({ callbackId, progress: readProgress() }),
    { readDraft, saveDraft }
  )

  const restore = useSivoStableCallback(() => {
    const draft = readDraft()
    // A draft is taken only while nothing is answered yet, so it can't replace newer answers.
    const isNew = isEqual(readProgress(), emptyProgress(questions.length))
    if (draft && isNew) update(() => draft.progress)
  })
  // A layout effect runs before the effect below that fills the composer, which therefore finds
  // the restored progress.
  useLayoutEffect(restore, [restore])

  const hear = useSivoStableCallback((content: EditorContent) => {
    if (sending.current) return
    handleComposerChange(content)
    // An answer whose words were deleted is none.
    const now = readProgress()
    // The draft is left out as null, so that only the recorded answer counts and not what was
    // saved a moment ago.
    if (isBlank(content) && !isBlank(getAnswerShown(pending, null, now))) update(withoutAnswer)
  })
  useEffect(() => input.current?.onContentChange(({ message }) => hear(message)), [hear, input])

  const isFirst = useRef(true)
  const showTypedAnswer = useSivoStableCallback(() => {
    const composer = input.current
    if (!composer || sending.current) return
    const { message: written } = composer.getValues()
    const shown = getAnswerShown(pending, readDraft(), readProgress())
    // Whoever was writing when the questions came goes on, and may mean it as an answer.
    if (isFirst.current && isBlank(shown)) hear(written)
    else if (!isEqual(written, shown)) composer.setValues({ message: shown })
    // Reached only with a composer and while nothing is being sent. After an early return the
    // first time is still to come.
    isFirst.current = false
  })
  useEffect(showTypedAnswer, [progress, showTypedAnswer])

  const send = async (): Promise<void> => {
    if (sending.current) return
    // Set before the first await, so that a second call in the meantime ends at once.
    sending.current = true
    setSending(true)
    await untilIdle(conversation)
    // Read only after the wait, which can be long, so that the latest progress goes out.
    const answers = readAnswers(pending, readProgress())
    const result = { answers: questions.map((one, at) => buildAnswerPayload(one, answers[at]!)) }
    const callbackName = "ask_user_question"
    const sent = sendAnswers(message, [{ callbackId, callbackName, result }], (known) =>
      messageAwaitsTaskCallbackResults(known, [callbackId])
    )
    input.current?.setValues({ message: [] })
    input.current?.focus("end")
    const outcome = await sent.catch((reason: unknown) => {
      captureException(reason)
      return "lost" as const
    })
    // Must come before showTypedAnswer, which does nothing while this is true and would leave the
    // composer empty.
    sending.current = false
    setSending(false)
    // What nobody took stays with the user.
    if (outcome !== "taken") showTypedAnswer()
    // Lost answers keep their draft for another try. Late ones lose it, but are not counted as
    // answered.
    if (outcome === "lost") return
    drafts.dropDraft()
    if (outcome === "late") return
    track(TrackingEventName.ASK_USER_QUESTION_ANSWERED, {
      answer_type: getQuestionAnswerType(pending, answers),
      question_count: questions.length
    })
  }

  const isArmed = useIsArmed(`${askKey} ${progress.currentIndex}`)
  const hasText = useHasText(input)
  const isComplete = progress.answers.every((answer) => answer !== null)
  // The error may be about something else in the conversation. It counts here only while complete
  // answers are unsent; any change saves a draft, which forgets those.
  const restingStatus =
    !error || !conversation.hasUnsentAnswers || !isComplete
      ? "asking"
      : isWithoutConnection(error)
        ? "offline"
        : "failed"
  return {
    questions,
    progress,
    isArmed,
    status: isSending ? "sending" : restingStatus,
    hasAnswer: hasText || answerCurrentQuestion(pending, progress, "") !== null,
    onPick(option) {
      // What was typed until now belongs to this question.
      readTypedText(input.current)
      const now = readProgress()
      if (isSending) return
      // Where one option is the answer it replaces the typed words. Where several fit, both stay.
      if (!questions[now.currentIndex]?.multiSelect) clearTypedAnswer(now.currentIndex)
      const next = pickOption(pending, now, option)
      update(() => next)
      // With a single question a pick such as "Cold" leaves nothing to move on to, so it is sent
      // without the button.
      if (next.currentIndex !== now.currentIndex) input.current?.focus("end")
      else if (questions.length === 1 && next.answers[0] === option) void send()
    },
    onShow(currentIndex) {
      const typed = readTypedText(input.current)
      const now = readProgress()
      // An answer that was given already follows what stands there now.
      const hadAnswer = now.answers[now.currentIndex] !== null
      // If "Cold" was answered and "The new one" is typed now, that becomes the answer. An open
      // question stays open: its words are kept in the draft alone.
      const kept = hadAnswer
        ? (answerCurrentQuestion(pending, now, typed) ?? withoutAnswer(now))
        : now
      // The index comes last because recording an answer may have moved it on already.
      update(() => ({ ...kept, currentIndex }))
      // The arrow that was pressed leads no further.
      if (currentIndex === 0 || currentIndex === questions.length - 1) input.current?.focus("end")
    },
    onGoOn() {
      const typed = readTypedText(input.current)
      const now = readProgress()
      const next = answerCurrentQuestion(pending, now, typed)
      if (!isArmed || isSending || !next) return
      update(() => next)
      // Asks the progress from before this answer, whose index is still that of the question just
      // answered.
      if (isLastOpen(now)) void send()
      else input.current?.focus("end")
    }
  }
}

/**
 * Without a composer there is no text. The subscribing function is new at each render, so React
 * subscribes again and finds a composer that has mounted since.
 */
const useHasText = (input: RefObject<ChatInputHandle | null>): boolean =>
  useSyncExternalStore(
    (listener) => input.current?.subscribe(listener) ?? (() => {}),
    () => input.current?.hasMessage() ?? false
  )

/** The reply that has brought the questions may still have something to add. */
async function untilIdle(conversation: HostConversation): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>()
  const check = (): void => {
    if (!conversation.getState().isGenerating) resolve()
  }
  // Subscribed before the first check, so that no change falls between the two. The check itself
  // covers a conversation that is idle already.
  const stop = conversation.subscribe(check)
  check()
  await promise
  stop()
}
