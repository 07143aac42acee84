import { useState } from "react"
import { BotScreens } from "../browser/BotScreens.tsx"
import { ChiefPlace } from "./ChiefPlace.tsx"
import { NetworkSection } from "./NetworkSection.tsx"
import { PlaceScrollArea } from "./PlaceScrollArea.tsx"
import { SignInsSection } from "./SignInsSection.tsx"

/** The computer that a person's bots share. */
export function ComputerPage() {
  // Once it was reset, nothing counts that its views have known.
  const [resets, setResets] = useState(0)
  return (
    <ChiefPlace place="computer">
      <PlaceScrollArea>
        <div className="mx-auto grid max-w-[calc(var(--measure)+2*var(--hang)+32px)] grid-cols-1 gap-8 px-10 py-6">
          <BotScreens key={resets} isVisible isOwnPage />
          <SignInsSection onReset={() => setResets(resets + 1)} />
          <NetworkSection />
        </div>
      </PlaceScrollArea>
    </ChiefPlace>
  )
}
