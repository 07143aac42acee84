/*
 * Shows one popover in its open state for the gallery, with a heading, a muted line and a button
 * inside. It places no portal, so the content brings its own.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyH3, SivoTypographyP } from "../text/SivoTypography.tsx"
import { SivoPopover, SivoPopoverContent, SivoPopoverTrigger } from "./SivoPopover.tsx"

/**
 * `open` without a change handler holds the popover open, whatever is clicked. `asChild` lends the
 * trigger's behaviour to the button instead of nesting one button in another.
 */
function Open() {
  return (
    <div className="p-4">
      <SivoPopover open>
        <SivoPopoverTrigger asChild>
          <SivoButton variant="secondary">Share</SivoButton>
        </SivoPopoverTrigger>
        <SivoPopoverContent aria-label="Share">
          <SivoTypographyH3 size="sm" weight="semibold">
            Only you can see this chat
          </SivoTypographyH3>
          <SivoTypographyP variant="muted" className="pt-1 pb-3">
            Make a link for people of your organization.
          </SivoTypographyP>
          <SivoButton variant="secondary">Make a link</SivoButton>
        </SivoPopoverContent>
      </SivoPopover>
    </div>
  )
}

export default {
  title: "Popovers",
  examples: { Open: { Example: Open, frameHeight: 180 } }
} satisfies GallerySection
