import { PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useChatInput } from "../composer/index.ts"
import { useChat } from "../conversation/index.ts"
import type { FloatingSlotProps } from "../scroll/index.ts"
import { ChatScrollToBottomButton } from "./ChatScrollToBottomButton.tsx"
import { IncognitoChatEndAction } from "./IncognitoChatEndAction.tsx"

export interface EndOfListControlProps extends FloatingSlotProps {
  readonly hasOwnEnd: boolean
}

/** Between the conversation and the composer: the way to the end, or what one can do there. */
export function EndOfListControl({ isAtEnd, scrollToEnd, hasOwnEnd }: EndOfListControlProps) {
  const { chat, isReadOnly, productType } = useChat()
  const t = useTranslations("Chat.page")
  const input = useChatInput()
  const isIncognito = chat?.visibility === VISIBILITIES.INCOGNITO
  if (!isAtEnd) {
    const goToEnd = (): void => {
      scrollToEnd()
      // The button goes, and the focus would go with it.
      input.current?.focus()
    }
    return <ChatScrollToBottomButton label={t("scroll_to_bottom")} onClick={goToEnd} />
  }
  return isIncognito && !hasOwnEnd && !isReadOnly && productType !== PRODUCT_TYPES.WORK ? (
    <IncognitoChatEndAction productType={productType} />
  ) : null
}
