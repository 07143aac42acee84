/*
 * Gallery example with three session buttons that share one card. On mount it sends a pointer move
 * to the second button, so that the example opens a card without anyone pointing.
 */
import { useEffect, useRef } from "react"
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import { SivoHoverCardGroup, SivoHoverCardTrigger } from "./SivoHoverCardGroup.tsx"

const sessions = ["Fix the label printer", "Milk prices as a chart", "Shelf plan, second try"]

function Group() {
  const rows = useRef<HTMLDivElement>(null)
  // The trigger listens for moves, so a scripted one is enough. It has to bubble, because React
  // listens at the root, and its `pointerType` is empty by default, which the trigger does not
  // take for touch. Index 1 is the second row, as the triggers add no element of their own.
  useEffect(() => {
    rows.current?.children[1]?.dispatchEvent(new PointerEvent("pointermove", { bubbles: true }))
  }, [])
  return (
    <SivoHoverCardGroup>
      <div ref={rows} className="grid w-60 p-4">
        {sessions.map((session) => (
          <SivoHoverCardTrigger
            key={session}
            card={
              <>
                <SivoTypographyP weight="medium">{session}</SivoTypographyP>
                <SivoTypographyP variant="muted" className="pb-2">
                  4 files changed since this morning
                </SivoTypographyP>
                <SivoBadge color="green">Ready</SivoBadge>
              </>
            }
          >
            <SivoButton variant="ghost" className="justify-start">
              {session}
            </SivoButton>
          </SivoHoverCardTrigger>
        ))}
      </div>
    </SivoHoverCardGroup>
  )
}

export default {
  title: "Hover cards",
  examples: { Group: { Example: Group, frameHeight: 160 } }
} satisfies GallerySection
