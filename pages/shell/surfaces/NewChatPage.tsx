import { PRODUCT_TYPES, type ProductType } from "#shared/chat/kinds.ts"
import { useAuthenticatedSession } from "../../account/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import {
  ChatLogo,
  ScrollableLandingPageLayout,
  useWorkLandingTitle,
  WorkLandingLogo
} from "../../landing/index.ts"

/** Where a new chat begins. */
export function NewChatPage({ productType }: { readonly productType: ProductType }) {
  const isWork = productType === PRODUCT_TYPES.WORK
  return (
    <ScrollableLandingPageLayout
      header={
        <>
          {isWork ? <WorkLandingLogo /> : <ChatLogo size={34} />}
          <h1 className="max-w-full text-title-lg text-balance wrap-anywhere">
            {isWork ? <WorkGreeting /> : <ChatTitle />}
          </h1>
        </>
      }
    />
  )
}

function WorkGreeting() {
  const [firstName = ""] = useAuthenticatedSession().session.user.name.trim().split(/\s+/)
  return useWorkLandingTitle(firstName)
}

function ChatTitle() {
  return useTranslations("startPage")("title")
}
