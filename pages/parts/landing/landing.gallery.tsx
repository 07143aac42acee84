/*
 * Shows the landing signs and placeholders as gallery examples. Signs and whole pages are wrapped
 * in Organization, which answers the settings request with no custom logo, so LandingLogo draws
 * its fallbacks. The page helper adds a column of full height around an example, while the lists
 * need neither account nor height.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoFlex, SivoGrid } from "../../base/design-system/index.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { AppCustomLogo } from "./logos/AppCustomLogo.tsx"
import { CodeLandingLogo } from "./logos/CodeLandingLogo.tsx"
import { OskaCodeMark } from "./logos/OskaCodeMark.tsx"
import { SlackLogoIcon } from "./logos/SlackLogoIcon.tsx"
import { WorkLandingLogo } from "./logos/WorkLandingLogo.tsx"
import { ChatSkeleton } from "./placeholders/ChatSkeleton.tsx"
import { CodeLoading } from "./placeholders/CodeLoading.tsx"
import {
  AgentsCardSkeleton,
  DocumentsListSkeleton,
  KivetTileSkeleton
} from "./placeholders/listSkeletons.tsx"
import { NewChatSkeleton } from "./placeholders/NewChatSkeleton.tsx"

/** An organization without a sign of its own. */
function Organization({ children }: { readonly children: ReactNode }) {
  // The initializer runs once per mount, during the first render and so before the children below
  // render and read the setting.
  useState(() => answerService({ "settings.get": () => ({ customLogo: { value: null } }) }))
  return <ExampleAccount>{children}</ExampleAccount>
}

/**
 * The skeletons grow with flex-1, so they need a flex column with a definite height around them.
 */
const page = (example: ReactNode) => ({
  Example: () => (
    <Organization>
      <div className="flex h-dvh flex-col">{example}</div>
    </Organization>
  ),
  frameHeight: 480
})

/**
 * AppCustomLogo puts its own data URL prefix before this base64. btoa throws on characters beyond
 * Latin-1, so the colour has to stay within them; a "#" needs no escaping here.
 */
const square = (colour: string): string =>
  btoa(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><rect width="48" height="48" rx="9" fill="${colour}"/></svg>`
  )

function Logos() {
  return (
    <Organization>
      <SivoFlex alignItems="center" gap={6}>
        <WorkLandingLogo />
        <CodeLandingLogo />
        <SlackLogoIcon className="size-8.5" />
        <OskaCodeMark size="sm" />
        <div className="size-8.5">
          <AppCustomLogo logo={{ light: square("#0b4f6c"), dark: square("#8fd3f0") }} />
        </div>
      </SivoFlex>
    </Organization>
  )
}

/**
 * AgentsCardSkeleton is called by map as a plain function and not used as a component: it receives
 * the values 0 and 1 and makes them the keys of the cards.
 */
function Lists() {
  return (
    <SivoFlex direction="column" gap={6}>
      <DocumentsListSkeleton />
      <SivoGrid gap={6} className="grid-cols-3">
        {[0, 1].map(AgentsCardSkeleton)}
        <KivetTileSkeleton />
      </SivoGrid>
    </SivoFlex>
  )
}

/**
 * The check with satisfies keeps the exact type of this object while holding it to GallerySection.
 */
export default {
  title: "Landing pages",
  examples: {
    Logos,
    "New work chat": page(<NewChatSkeleton productType="work" />),
    "New chat": page(<NewChatSkeleton productType="chat" />),
    Conversation: page(<ChatSkeleton />),
    Code: page(<CodeLoading />),
    Lists
  }
} satisfies GallerySection
