/*
 * Shows the personalization, chat and privacy settings as gallery examples, without the dialog
 * they belong to. The examples wrap their section in Around, which calls answerSettings and then
 * puts the example account and navigation around the section.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { useChatSection } from "../chat/useChatSection.tsx"
import { answerSettings } from "../examples/answerSettings.ts"
import { PersonalizationSection } from "../personalization/PersonalizationSection.tsx"
import { PrivacySection } from "../privacy/PrivacySection.tsx"

function Around({ children }: { readonly children: ReactNode }) {
  // As an initializer this runs in the first render of Around, before the children render. In an
  // effect it would come after the effects of the children.
  useState(() => answerSettings())
  return (
    <ExampleAccount>
      <ExampleNavigation>
        <div className="max-w-144">{children}</div>
      </ExampleNavigation>
    </ExampleAccount>
  )
}

function Personalization() {
  return (
    <Around>
      <PersonalizationSection />
    </Around>
  )
}

function Chat() {
  return (
    <Around>
      <ChatContent />
    </Around>
  )
}

/**
 * A component of its own, so that the hook runs below Around. Called in Chat itself, it would run
 * outside the providers. Without a section nothing is drawn.
 */
const ChatContent = () => useChatSection()?.content()

function Privacy() {
  return (
    <Around>
      <PrivacySection isAdmin />
    </Around>
  )
}

export default {
  title: "Conversation settings",
  // Each has a service of its own.
  examples: {
    Personalization: { Example: Personalization, frameHeight: 560 },
    Chat: { Example: Chat, frameHeight: 280 },
    Privacy: { Example: Privacy, frameHeight: 240 }
  }
} satisfies GallerySection
