/*
 * Shows an open drawer over a line of page text, so that the scrim and the page behind can be seen
 * too. Header, description and footer are composed as in real use, with the two buttons stacked.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import {
  SivoDrawer,
  SivoDrawerClose,
  SivoDrawerContent,
  SivoDrawerDescription,
  SivoDrawerFooter,
  SivoDrawerHeader,
  SivoDrawerTitle
} from "./SivoDrawer.tsx"

/**
 * `open` is constant and there is no `onOpenChange`, so "Not now" asks for closing but the drawer
 * remains, and the example stays visible.
 */
function Open() {
  return (
    <>
      <SivoTypographyP className="p-4">The page behind</SivoTypographyP>
      <SivoDrawer open>
        <SivoDrawerContent>
          <SivoDrawerHeader>
            <SivoDrawerTitle>Milk prices since January</SivoDrawerTitle>
            <SivoDrawerDescription>Pull the drawer down to put it away.</SivoDrawerDescription>
          </SivoDrawerHeader>
          <SivoDrawerFooter>
            <SivoButton>Add to this chat</SivoButton>
            <SivoDrawerClose asChild>
              <SivoButton variant="secondary">Not now</SivoButton>
            </SivoDrawerClose>
          </SivoDrawerFooter>
        </SivoDrawerContent>
      </SivoDrawer>
    </>
  )
}

export default {
  title: "Drawers",
  examples: { Open: { Example: Open, frameHeight: 280 } }
} satisfies GallerySection
