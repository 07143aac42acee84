/*
 * Shows one coachmark beside a button, in a frame with a height of 200.
 */
import { useRef } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconMicrophone } from "../icons/conversation.ts"
import { SivoCoachmark } from "./SivoCoachmark.tsx"

function Open() {
  // Shared by the button, which fills it, and the coachmark, which reads it in an effect, when the
  // button is already on the page. Dismissing does nothing, so the hint stays open.
  const button = useRef<HTMLElement>(null)
  return (
    <div className="flex justify-center p-4">
      <SivoButton ref={button} variant="secondary" icon={IconMicrophone}>
        Record a meeting
      </SivoButton>
      <SivoCoachmark anchorRef={button} title="Meetings write themselves" onDismiss={() => {}}>
        Record one, and its notes, decisions and tasks are kept here.
      </SivoCoachmark>
    </div>
  )
}

export default {
  title: "Coachmarks",
  examples: { Open: { Example: Open, frameHeight: 200 } }
} satisfies GallerySection
