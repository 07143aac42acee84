/*
 * Puts a workflow's question to the user and hands one text to the run, either a suggestion or
 * what was typed. Both ways meet in `send`, which answers the waiting step or starts the run. The
 * composer reaches the typed way through `taker`. Putting the question off swaps it for a single
 * line with a button that brings it back.
 */
import { useImperativeHandle, useState, type RefObject } from "react"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  InteractionCard,
  sendLettersToComposer,
  useIsArmed,
  type AnswerTaker
} from "../../asking/index.ts"
import { ChatInputSuggestions, readTypedText, useChatInput } from "../../composer/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"
import type { AskedChatInput } from "./getAskedChatInput.ts"

interface WorkflowQuestionCardProps {
  /** Of the workflow. */
  readonly name: string
  readonly asked: AskedChatInput
  readonly taker: RefObject<AnswerTaker | null>
}

/** Asks for one text. The composer below takes it, unless the user wants to write something else. */
export function WorkflowQuestionCard(props: WorkflowQuestionCardProps) {
  const t = useTranslations("Chat.workflow.question")
  const [isPutOff, setPutOff] = useState(false)
  if (!isPutOff) return <Question {...props} onPutOff={() => setPutOff(true)} />
  return (
    <div className="mb-2 flex items-center gap-2 px-hang text-ui-sm text-muted">
      <span className="min-w-0 flex-1 wrap-anywhere">{t("waiting", { name: props.name })}</span>
      <SivoButton variant="secondary" size="xs" onClick={() => setPutOff(false)}>
        {t("answer")}
      </SivoButton>
    </div>
  )
}

/**
 * A component of its own, so that putting it off unmounts it and empties `taker` again.
 */
function Question({
  name,
  asked: { key, step, queryDescription, suggestions: examples },
  taker,
  onPutOff
}: WorkflowQuestionCardProps & { readonly onPutOff: () => void }) {
  const t = useTranslations("Chat.workflow.question")
  const run = useWorkflowRun()
  const input = useChatInput()
  const isArmed = useIsArmed(key)
  const [isSending, setSending] = useState(false)
  /** Tells whether the service has taken it. */
  const send = async (message: string): Promise<boolean> => {
    // A text that is empty, comes too early or comes during another send counts as not taken,
    // without a message to the user, and the draft stays.
    if (!isArmed || isSending || !message) return false
    setSending(true)
    const answer = { message }
    const sent = step ? run.answer({ ...step, input: answer }) : run.start(answer)
    // A rejection becomes false here, so the callers can drop the promise without a catch.
    const isTaken = await sent.then(
      () => true,
      () => false
    )
    setSending(false)
    // The question may have gone and come back meanwhile.
    if (!isTaken) toast.error(t("failed"))
    return isTaken
  }
  const takeTyped = async (): Promise<void> => {
    // Kept for comparison after the wait: if "yes" was sent and the composer holds "yes, but" by
    // then, the draft is left alone.
    const typed = readTypedText(input.current)
    const isTaken = await send(typed)
    // What was typed since is the next message.
    if (isTaken && readTypedText(input.current) === typed) input.current?.setValues({ message: [] })
  }
  // Has no dependency list, so `take` is renewed with each render and sees the current `isArmed`
  // and `isSending`.
  useImperativeHandle(taker, () => ({ take: () => void takeTyped() }))
  const title = queryDescription ?? t("title", { name })
  return (
    <InteractionCard
      kind="question"
      title={<bdi>{title}</bdi>}
      onKeyDown={(event) => sendLettersToComposer(event, input.current)}
    >
      {examples.length > 0 && (
        <div className="-mx-2.5">
          <ChatInputSuggestions
            ref={(suggestions) => input.current?.setSuggestions(suggestions)}
            label={title}
            armingKey={key}
            canSelect={isArmed && !isSending}
            choices={examples.map((example, index) => ({
              id: `${index} ${example}`,
              label: example,
              // Goes out at once and leaves the draft as it is; only `takeTyped` clears the
              // composer.
              onSelect: () => void send(example)
            }))}
            getDraft={() => input.current?.getValues().message ?? []}
            onNavigateToInput={() => input.current?.focus("end")}
          />
        </div>
      )}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <span className="text-muted">{t("hint", { name })}</span>
        <SivoButton
          variant="ghost"
          className="-me-2.75 ms-auto"
          onClick={() => {
            onPutOff()
            // The pressed button goes away with the question, so the focus needs a new place.
            input.current?.focus("end")
          }}
        >
          {t("put_off")}
        </SivoButton>
      </div>
    </InteractionCard>
  )
}
