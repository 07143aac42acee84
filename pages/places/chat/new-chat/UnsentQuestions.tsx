/*
 * Shows the chats that were set aside with a first question still unsent, so that the user can
 * return to one or give it up. The chats come from the conversation store and are narrowed to the
 * product type of the page. Choosing a question puts its chat back in the place of the new chat
 * for that product type, while the bin withdraws it.
 */
import { getTextContent, type ProductType } from "#shared/records/chat/index.ts"
import { IconTrash, SivoButton, SivoButtonTooltip } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  takePlace,
  useAsideChats,
  useWithdrawQuestion,
  type ConversationState
} from "../../../talk/conversation/index.ts"
import { useShareFoldersWith } from "../../../talk/local-folders/index.ts"

export interface UnsentQuestionsProps {
  readonly productType: ProductType
}

/** First questions that have not got through, in place of which the user has begun other chats. */
export function UnsentQuestions({ productType }: UnsentQuestionsProps) {
  const t = useTranslations("Chat")
  const withdraw = useWithdrawQuestion()
  // A question asked in a work chat is listed on the start page for work only, and likewise for
  // chats.
  const chats = useAsideChats(useShareFoldersWith()).filter(
    ({ asked }) => asked.productType === productType
  )
  // Without questions the heading goes, too, so the start page has no empty section.
  if (chats.length === 0) return null
  return (
    <section
      aria-label={t("page.unsent")}
      className="mx-auto mt-4 w-full max-w-[calc(var(--measure)+2*var(--hang)+32px)] px-4 text-ui-sm"
    >
      <h2 className="px-hang pb-1 text-ui-xs text-subtle">{t("page.unsent")}</h2>
      <ul>
        {chats.map((chat) => {
          // One text serves as label and tooltip, since the label is cut off when it is too long.
          const text = toText(chat.getState())
          return (
            <li key={chat.name} className="flex items-center gap-1">
              <button
                type="button"
                dir="auto"
                title={text}
                onClick={() => takePlace({ productType }, chat)}
                className="min-w-0 grow truncate text-start rounded-control px-hang py-1.25 transition-colors hover:bg-state-hover"
              >
                {text}
              </button>
              <SivoButton
                variant="ghost-muted"
                mode="icon-only"
                icon={IconTrash}
                aria-label={t("unsent.withdraw")}
                onClick={() => withdraw(chat)}
              >
                <SivoButtonTooltip>{t("unsent.withdraw")}</SivoButtonTooltip>
              </SivoButton>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

function toText({ unsent }: ConversationState): string {
  // Covers a chat with nothing unsent as well: the mode is then undefined, which is not "append"
  // either.
  if (unsent?.request.mode !== "append") return ""
  const { message } = unsent.request
  // A question of files alone is known by their names, such as "plan.pdf, map.png".
  return getTextContent(message) || message.files.map(({ name }) => name).join(", ")
}
