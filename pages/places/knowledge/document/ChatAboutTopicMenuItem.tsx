/*
 * Offers to talk about a document, as an entry of a menu. A click puts a message about the
 * document into the draft of the next new Work chat and then opens that chat, so the draft is what
 * carries the topic from one page to the other.
 */
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { IconChatBubblePlus, SivoDropdownMenuItem } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { resolveKnowledgeTopicTarget } from "../../../parts/knowledge/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  buildWorkLandingKnowledgeReaderMessage,
  composerDrafts
} from "../../../talk/composer/index.ts"
import { getNewChatDraftName } from "../../../talk/conversation/index.ts"
import { useOpenNextWorkChat } from "./useOpenNextWorkChat.ts"

export interface ChatAboutTopicMenuItemProps {
  readonly document: KnowledgeDocument
  /** Others stand below it. */
  readonly isFolder: boolean
}

/** Opens a new chat whose message begins with the document's topic. */
export function ChatAboutTopicMenuItem({ document, isFolder }: ChatAboutTopicMenuItemProps) {
  const t = useTranslations("Knowledge.reader")
  const openNextChat = useOpenNextWorkChat()
  const session = useSession()?.session
  // Without a session there are no drafts to write to, and without a topic nothing to write. The
  // hooks stand above this line because they must run in every render.
  if (!session || !resolveKnowledgeTopicTarget(document.target)) return null
  const begin = (): void => {
    const productType = PRODUCT_TYPES.WORK
    const type = isFolder ? "page" : "file"
    // Not awaited: the chat opens without waiting for the draft to be stored. The name has to be
    // that of a new Work chat, or the message would land in another draft.
    void addToDraft(composerDrafts(session), getNewChatDraftName({ productType }), {
      message: buildWorkLandingKnowledgeReaderMessage({ type, document })
    })
    openNextChat()
  }
  return (
    <SivoDropdownMenuItem icon={IconChatBubblePlus} onClick={begin}>
      {t("chat_about_topic")}
    </SivoDropdownMenuItem>
  )
}
