import { getTextContent, type ProductType } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  takePlace,
  useAsideChats,
  type ConversationState
} from "../../../talk/conversation/index.ts"
import { useShareFoldersWith } from "../../../talk/local-folders/index.ts"

export interface UnsentQuestionsProps {
  readonly productType: ProductType
}

/** First questions that have not got through, in place of which the user has begun other chats. */
export function UnsentQuestions({ productType }: UnsentQuestionsProps) {
  const t = useTranslations("Chat.page")
  const chats = useAsideChats(useShareFoldersWith()).filter(
    ({ asked }) => asked.productType === productType
  )
  if (chats.length === 0) return null
  return (
    <section
      aria-label={t("unsent")}
      className="mx-auto mt-4 w-full max-w-[calc(var(--measure)+2*var(--hang)+32px)] px-4 text-ui-sm"
    >
      <h2 className="px-hang pb-1 text-ui-xs text-subtle">{t("unsent")}</h2>
      <ul>
        {chats.map((chat) => {
          const text = toText(chat.getState())
          return (
            <li key={chat.name}>
              <button
                type="button"
                dir="auto"
                title={text}
                onClick={() => takePlace({ productType }, chat)}
                className="w-full truncate rounded-control px-hang py-1.25 transition-colors hover:bg-state-hover"
              >
                {text}
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

function toText({ unsent }: ConversationState): string {
  if (unsent?.request.mode !== "append") return ""
  const { message } = unsent.request
  return getTextContent(message) || message.files.map(({ name }) => name).join(", ")
}
