/*
 * Gallery section with a resizable sheet that has a header, text and a footer.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import {
  SivoSheet,
  SivoSheetClose,
  SivoSheetContent,
  SivoSheetDescription,
  SivoSheetFooter,
  SivoSheetHeader,
  SivoSheetTitle
} from "./SivoSheet.tsx"

/**
 * `open` is fixed and no `onOpenChange` is given, so the sheet stays in view even when a close
 * button is pressed. Plain `resizable` leaves the keyboard step at its default of 24 pixels: on a
 * wide enough window, one press towards the page takes the sheet from 476 to 500.
 */
function Resizable() {
  return (
    <SivoSheet open>
      <SivoSheetContent resizable>
        <SivoSheetHeader>
          <SivoSheetTitle>Notes from the supplier call</SivoSheetTitle>
          <SivoSheetDescription>38 minutes, 3 decisions</SivoSheetDescription>
        </SivoSheetHeader>
        <SivoTypographyP className="flex-1">
          Coldwater Logistics can deliver twice a week from April. Pull the edge, or press an arrow
          key on it, to make room for more.
        </SivoTypographyP>
        <SivoSheetFooter>
          <SivoSheetClose asChild>
            <SivoButton variant="secondary">Close</SivoButton>
          </SivoSheetClose>
          <SivoButton>Share notes</SivoButton>
        </SivoSheetFooter>
      </SivoSheetContent>
    </SivoSheet>
  )
}

export default {
  title: "Sheets",
  examples: { Resizable: { Example: Resizable, frameHeight: 320 } }
} satisfies GallerySection
