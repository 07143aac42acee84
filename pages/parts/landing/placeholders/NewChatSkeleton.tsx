/*
 * Builds the new chat placeholder from a navigation bar without buttons and the shared landing
 * skeleton. NewChatSkeleton chooses the parts by product type, and NewChatPageSkeleton supplies
 * the chat sign where no logo is given.
 */
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import { SivoSkeleton } from "../../../base/design-system/index.ts"
import { ChatLogo } from "../logos/ChatLogo.tsx"
import { LANDING_LOGO_SIZE } from "../logos/landingLogoSize.ts"
import { WorkLandingLogo } from "../logos/WorkLandingLogo.tsx"
import { ChatInputSkeleton } from "./ChatInputSkeleton.tsx"
import { LandingInputSkeleton, type LandingInputSkeletonProps } from "./LandingInputSkeleton.tsx"
import { NavigationBarSkeleton } from "./NavigationBarSkeleton.tsx"

/** Stands for the page of a new chat. */
export function NewChatPageSkeleton({
  logo,
  ...skeletonProps
}: Partial<LandingInputSkeletonProps>) {
  // The logo was taken out of skeletonProps above, so the spread after it cannot overwrite the
  // default with undefined.
  return (
    <div aria-busy className="relative flex h-full min-h-0 w-full flex-1 flex-col">
      <NavigationBarSkeleton newChat />
      <LandingInputSkeleton
        logo={logo ?? <ChatLogo size={LANDING_LOGO_SIZE} />}
        {...skeletonProps}
      />
    </div>
  )
}

export function NewChatSkeleton({ productType }: { readonly productType: ProductType }) {
  // Chat relies on the defaults: chat sign, blank title line and two-row composer. Every other
  // product type gets the work parts.
  if (productType === PRODUCT_TYPES.CHAT) return <NewChatPageSkeleton />
  return (
    <NewChatPageSkeleton
      logo={<WorkLandingLogo />}
      title={<WorkLandingSkeletonTitle />}
      inputSkeleton={<ChatInputSkeleton className="w-full" layout="work" />}
    />
  )
}

/** Stands for the greeting. */
export function WorkLandingSkeletonTitle() {
  // A block of fixed height, unlike the blank line of text that chat shows; it narrows with a
  // small window.
  return <SivoSkeleton className="h-8 w-64 max-w-full" />
}
