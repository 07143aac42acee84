import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconCopy } from "../icons/actions.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import {
  SivoTooltip,
  SivoTooltipBadge,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "./SivoTooltip.tsx"

function Open() {
  return (
    <SivoFlex gap={10} padding="xl" className="h-screen items-center justify-center">
      <SivoTooltip open>
        <SivoTooltipTrigger asChild>
          <SivoButton variant="secondary" mode="icon-only" icon={IconCopy} aria-label="Copy" />
        </SivoTooltipTrigger>
        <SivoTooltipContent side="bottom">
          Read aloud
          <SivoTooltipBadge data-slot="shortcut">Ctrl L</SivoTooltipBadge>
        </SivoTooltipContent>
      </SivoTooltip>
      <SivoTooltip open>
        <SivoTooltipTrigger asChild>
          <SivoButton variant="secondary">Share</SivoButton>
        </SivoTooltipTrigger>
        <SivoTooltipContent>
          Only people of your organization can open the link. It ends after thirty days.
        </SivoTooltipContent>
      </SivoTooltip>
    </SivoFlex>
  )
}

export default {
  title: "Tooltips",
  examples: { Open: { Example: Open, frameHeight: 160 } }
} satisfies GallerySection
