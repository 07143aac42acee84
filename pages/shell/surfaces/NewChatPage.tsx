import type { ReactNode } from "react"
import { PRODUCT_TYPES, type ProductType } from "#shared/chat/kinds.ts"
import { useAuthenticatedSession } from "../../account/index.ts"
import { ChatRoutePage } from "../../chat/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import {
  ChatLogo,
  ScrollableLandingPageLayout,
  useWorkLandingTitle,
  WorkLandingLogo
} from "../../landing/index.ts"

/** A chat, or where a new one begins. */
export function NewChatPage({ productType }: { readonly productType: ProductType }) {
  return (
    <ChatRoutePage
      productType={productType}
      renderLanding={(field) => <Landing productType={productType} composer={field} />}
    />
  )
}

interface LandingProps {
  readonly productType: ProductType
  readonly composer: ReactNode
}

function Landing({ productType, composer }: LandingProps) {
  const isWork = productType === PRODUCT_TYPES.WORK
  return (
    <ScrollableLandingPageLayout
      composer={composer}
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
