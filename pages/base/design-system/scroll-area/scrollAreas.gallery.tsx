/*
 * Shows two ways to limit a scroll area, both with bars that always show. The first has a fixed
 * height on the area itself, and its long button texts are cut to the width instead of widening
 * the list. The second limits only the viewport, so it grows with its content up to that height,
 * while its wider child scrolls sideways.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoScrollArea } from "./SivoScrollArea.tsx"

function Areas() {
  return (
    <SivoFlex gap={4} wrap="wrap">
      <SivoScrollArea type="always" className="h-40 w-60 rounded-card-md ring-1 ring-default">
        <ul className="p-2">
          {Array.from({ length: 20 }, (_, week) => (
            <li key={week}>
              <button type="button" className="block w-full truncate py-1 text-start">
                Notes of week {week + 1}, with all that the drivers said about the roads
              </button>
            </li>
          ))}
        </ul>
      </SivoScrollArea>
      <SivoScrollArea type="always" viewportClassName="max-h-40" className="w-60">
        <div className="w-100 rounded-card-md bg-muted p-2">
          As high as its content, until that is too much. This one is wider than there is room.{" "}
          <SivoButton size="xs">Open</SivoButton>
        </div>
      </SivoScrollArea>
    </SivoFlex>
  )
}

export default { title: "Scroll areas", examples: { Areas } } satisfies GallerySection
