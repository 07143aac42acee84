/*
 * Shows the last request's failure as a warning whose text may change while it stands, with
 * buttons that suit the error. The error comes from useChatRequestErrorDisplay, and without one
 * nothing is rendered. Retrying goes to the conversation, editing marks a message through useChat,
 * and withdrawing takes back an unsent request. Retries and edits are also tracked, with the
 * answer they concern.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { SivoAlert, SivoButton, SivoFlex } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useNowRefreshedAt, watchForWake } from "../../../base/wake/index.ts"
import { getAppNameFromSetting, useAppSetting } from "../../../service/account/index.ts"
import {
  useChat,
  getAnswerSettings,
  isChatGoneError,
  isRetryAvailable,
  getChatRequestErrorInfo,
  useRateLimitMessage,
  useWithdrawQuestion,
  type ChatRequestError
} from "../../conversation/index.ts"
import { ErrorRetryButton } from "./ErrorRetryButton.tsx"
import { TakeToNewChatButton } from "./TakeToNewChatButton.tsx"
import { useChatRequestErrorDisplay } from "./useChatRequestErrorDisplay.ts"
import { useServiceAnswersAgain } from "./useServiceAnswersAgain.ts"

/** Says what became of the last request, and offers what the user can do about it. */
export function MessageErrorCard() {
  const { chat, chatId, conversation, messages, setEditMessageId, unsent } = useChat()
  const t = useTranslations("Chat")
  const appName = getAppNameFromSetting(useAppSetting("appName"), useLocale())
  const toRateLimitMessage = useRateLimitMessage()
  const withdraw = useWithdrawQuestion()
  const display = useChatRequestErrorDisplay()
  const retryAt = display?.error.retryAt
  const now = useNowRefreshedAt(retryAt, watchForWake)
  const answersAgain = useServiceAnswersAgain(display?.error)
  // Only here may the card leave: React needs the hooks above called on each render, which is why
  // they are given values that may be missing.
  if (!display) return null
  const { error, hasUserFiles, messageToEdit } = display
  const latest = messages.at(-1)
  const info = getChatRequestErrorInfo({ t, error, hasUserFiles, appName })
  // The best news wins: the service answering again, then a retryAt that has come. With retryAt
  // 5000, a now of 4999 still gives the rate limit's text and 5000 gives retry_now. An error
  // without such a text falls back to info.text.
  const textNow = (): string => {
    if (answersAgain) return t("message_error_card.answers_again")
    if (retryAt && now >= retryAt) return t("rate_limit.retry_now")
    return toRateLimitMessage(error, t("rate_limit.this_chat")) ?? info.text
  }

  const retry = (): void => {
    // An answer that ended in error is rewritten with its own settings; after a user's message, or
    // an answer that didn't end so, the request is tried again instead. For the category
    // "computer" an answer counts as ended whatever its status.
    const hasEnded = latest?.generationStatus === "error" || error.category === "computer"
    if (latest?.role === "assistant" && hasEnded) {
      void conversation.rewrite(latest, getAnswerSettings(chat, latest))
    } else {
      void conversation.tryAgain()
    }
    track(TrackingEventName.RETRIED_ANSWER, {
      ...toFields(chatId, latest),
      reason: reasonOf(error)
    })
  }
  const edit = (message: ChatMessage): void => {
    setEditMessageId(message.id)
    track(TrackingEventName.STARTING_EDIT_AFTER_ERROR, toFields(chatId, latest))
  }

  return (
    <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-3">
      <SivoAlert status="warning" title={info.title} className="-mx-hang">
        {textNow()}
        <SivoFlex gap={1} className="-ms-2.75 pt-1">
          {isRetryAvailable(error) && <ErrorRetryButton onRetry={retry} />}
          {isChatGoneError(error) ? (
            <TakeToNewChatButton />
          ) : (
            messageToEdit && (
              <SivoButton variant="ghost" onClick={() => edit(messageToEdit)}>
                {t("message_error_card.edit_cta")}
              </SivoButton>
            )
          )}
          {unsent && unsent.request.mode !== "retry" && (
            <SivoButton variant="ghost" onClick={() => withdraw(conversation)}>
              {t("unsent.withdraw")}
            </SivoButton>
          )}
        </SivoFlex>
      </SivoAlert>
    </div>
  )
}

/** Which answer an event speaks of, if there is one. */
function toFields(chatId: string | null, latest: ChatMessage | undefined) {
  // Answer fields are added only if the latest message is an answer, so an event after an
  // unanswered question carries just chat_id.
  return {
    chat_id: chatId,
    ...(latest?.role === "assistant" && {
      answer_id: latest.id,
      answer_version: latest.version,
      model: latest.model
    })
  }
}

/**
 * Category "computer" with httpCode 500 gives "computer_500"; with null it gives "computer".
 */
const reasonOf = ({ category, httpCode }: ChatRequestError): string =>
  httpCode === null ? category : `${category}_${httpCode}`
