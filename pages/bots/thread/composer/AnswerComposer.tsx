import { useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from "react"
import { IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChatInput,
  getComposerFeatureSettings,
  useChatInput,
  type ChatInputNotice,
  type ChatInputRecord,
  type EditorContent
} from "../../../talk/composer/index.ts"
import type { Claim } from "../../asks/index.ts"
import type { QuoteTarget } from "../quotes/QuoteTarget.ts"

const settings = getComposerFeatureSettings({
  canUseConnectors: false,
  canUseConnectorReferences: false,
  canUseSkills: false,
  // Whoever tries it hears why not.
  canUseFileUpload: true
})

interface AnswerComposerProps {
  readonly ref?: Ref<QuoteTarget>
  readonly answer: Claim["answer"]
  /** Whom the composer writes to otherwise. */
  readonly botName: string
  readonly onAnswered: () => void
  /** Its user writes to the bot instead. What was written of the answer stays with the ask. */
  readonly onLeave: () => void
}

/** Takes the answer to one question of a card. */
export function AnswerComposer({ ref, answer, botName, onAnswered, onLeave }: AnswerComposerProps) {
  const t = useTranslations("Bots.thread.answer")
  const input = useChatInput()
  const [isRefused, setIsRefused] = useState(false)
  useImperativeHandle(
    ref,
    () => ({
      quote() {
        setIsRefused(true)
        return false
      },
      focus: () => input.current?.focus()
    }),
    [input]
  )
  /** What leaves the field then is no change of the answer. */
  const isSending = useRef(false)
  useLayoutEffect(() => {
    // The letter that has opened it is yet to be typed.
    input.current?.focus("end")
    return input.current?.onContentChange(({ message }) => {
      if (!isSending.current) answer.onChange(textOf(message))
    })
  }, [input, answer])

  const submit = async ({ message }: ChatInputRecord): Promise<boolean> => {
    setIsRefused(false)
    isSending.current = true
    const isTaken = await answer.onAnswer(textOf(message))
    if (isTaken) onAnswered()
    else isSending.current = false
    return isTaken
  }
  const notice: ChatInputNotice = {
    id: "answer",
    type: isRefused ? "blocker" : "subtle",
    active: true,
    element: (
      <>
        <span className="min-w-0 flex-1 truncate">
          {isRefused ? t("only_words") : t("to", { question: answer.question })}
        </span>
        <SivoButton
          size="sm"
          variant="ghost"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("leave", { bot: botName })}
          onClick={onLeave}
        />
      </>
    )
  }
  return (
    <ChatInput
      ref={input}
      isPlainText
      settings={settings}
      defaultValues={{ message: [{ type: "text", content: answer.text }] }}
      placeholder={t("placeholder")}
      notifications={[notice]}
      onFiles={() => setIsRefused(true)}
      onEscape={() => {
        onLeave()
        return true
      }}
      onSubmit={submit}
    />
  )
}

const textOf = (message: EditorContent): string =>
  message
    .map((run) => (run.type === "text" ? run.content : ""))
    .join("")
    .trim()
