import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { BotScreens } from "../browser/BotScreens.tsx"
import { ChiefPlace } from "./ChiefPlace.tsx"
import { NetworkSection } from "./NetworkSection.tsx"
import { SignInsSection } from "./SignInsSection.tsx"

/** The computer that a person's bots share. */
export const ComputerPage = () => (
  <ChiefPlace place="computer">
    <PanelTabFrame>
      <div className="mx-auto grid max-w-measure gap-8 p-6">
        <BotScreens isVisible />
        <SignInsSection />
        <NetworkSection />
      </div>
    </PanelTabFrame>
  </ChiefPlace>
)
