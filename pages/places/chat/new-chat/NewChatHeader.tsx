/*
 * Heads the start page of a new chat with one of three greetings. A temporary chat gets its own
 * greeting whatever its product type. Otherwise the product type picks both the logo and the
 * title, and the logo gives way on windows up to 560px high.
 */
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatLogo, useWorkLandingTitle, WorkLandingLogo } from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { TemporaryChatLandingGreeting } from "./TemporaryChatLandingGreeting.tsx"

/** Over the composer, as long as nothing has been asked. */
export function NewChatHeader({ isTemporary }: { readonly isTemporary: boolean }) {
  const isWork = useChat().productType === PRODUCT_TYPES.WORK
  if (isTemporary) return <TemporaryChatLandingGreeting />
  return (
    <>
      <span className="[@media(max-height:560px)]:hidden">
        {isWork ? <WorkLandingLogo /> : <ChatLogo size={34} />}
      </span>
      <h1 className="max-w-full text-title-lg text-balance wrap-anywhere">
        {isWork ? <WorkGreeting /> : <ChatTitle />}
      </h1>
    </>
  )
}

function WorkGreeting() {
  // Splitting on any run of whitespace takes the first word, so " Mary  Ann " greets "Mary". A
  // blank name ends as an empty string.
  const [firstName = ""] = useAuthenticatedSession().session.user.name.trim().split(/\s+/)
  return useWorkLandingTitle(firstName)
}

const ChatTitle = () => useTranslations("startPage")("title")
