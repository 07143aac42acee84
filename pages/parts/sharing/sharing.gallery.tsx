/*
 * Shows the sharing dialogs and buttons in the gallery with example data. Two factories build the
 * examples: one for a chat's dialog, one for the dialog about people, groups and the workspace.
 * Each of these sets up its answers while it first renders and then draws its dialog inside an
 * example account. The network buttons need no such answers and are drawn directly.
 */
import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoButton, SivoDialog } from "../../base/design-system/index.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { ChatShareDialog } from "./chat/ChatShareDialog.tsx"
import type { ShareData } from "./discovery/ShareData.ts"
import { ShareDiscoveryButton } from "./discovery/ShareDiscoveryButton.tsx"
import { ShareDiscoveryDialog } from "./discovery/ShareDiscoveryDialog.tsx"
import { answerSharing } from "./examples/answerSharing.ts"
import { useExampleShareData } from "./examples/useExampleShareData.ts"
import { shareAddresses, type ShareNetwork } from "./networks/shareAddresses.ts"
import { ShareButton } from "./networks/ShareButton.tsx"

/**
 * The answer for a chat of which a public copy already exists.
 */
const published = { exists: true, copy: { id: "copy", visibility: "public" } } as const

/**
 * Makes an example from a chat's title and the answers its dialog is to get. The dialog starts
 * open, and the button opens it again after it was closed.
 */
const chat = (title: string, service: Parameters<typeof answerSharing>[0]) => ({
  Example: function Example() {
    // A state initializer runs during the first render, before the children render, and is not
    // repeated on later renders. An effect here would come after the children's own effects.
    useState(() => answerSharing(service))
    const [isOpen, setOpen] = useState(true)
    return (
      <ExampleAccount>
        <SivoButton onClick={() => setOpen(true)}>Share</SivoButton>
        <SivoDialog open={isOpen} onOpenChange={setOpen}>
          <ChatShareDialog chat={{ id: "chat", projectId: null }} title={title} />
        </SivoDialog>
      </ExampleAccount>
    )
  },
  frameHeight: 420
})

/**
 * Makes an example of the discovery dialog. The fields go to the example share data: "Not loaded"
 * passes undefined shares together with a reload function.
 */
const thing = (fields: Partial<ShareData> = {}) => ({
  Example: function Example() {
    useState(() => answerSharing())
    const [isOpen, setOpen] = useState(true)
    const context = useExampleShareData(fields)
    return (
      <ExampleAccount>
        <SivoButton onClick={() => setOpen(true)}>Share</SivoButton>
        <ShareDiscoveryDialog open={isOpen} onOpenChange={setOpen} context={context} />
      </ExampleAccount>
    )
  },
  frameHeight: 420
})

/**
 * The long name is 21 letters repeated 9 times, 189 characters without a space, so no line can
 * break between words. "Other places" goes through the keys of the address table, so a network
 * added there shows up here by itself.
 */
export default {
  title: "Sharing",
  examples: {
    "A chat that nobody else reads": chat("Where the cheese stays cold", {}),
    "A chat with a long name": chat("Donaudampfschifffahrt".repeat(9), { share: published }),
    "People, groups and the workspace": thing(),
    "Not loaded": thing({ principalShares: undefined, reload: () => {} }),
    "Beside a button": {
      Example: function Example() {
        useState(() => answerSharing())
        const context = useExampleShareData()
        return (
          <ExampleAccount>
            <ShareDiscoveryButton context={context} trigger={<SivoButton>Share</SivoButton>} />
          </ExampleAccount>
        )
      },
      frameHeight: 420
    },
    "Other places": () => (
      <div className="flex flex-wrap gap-2">
        {(Object.keys(shareAddresses) as ShareNetwork[]).map((network) => (
          <ShareButton
            key={network}
            network={network}
            link="https://oska.test/chat/1"
            title="Cheese"
          />
        ))}
      </div>
    )
  }
} satisfies GallerySection
