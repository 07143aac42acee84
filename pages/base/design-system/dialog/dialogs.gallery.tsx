/*
 * Shows two dialogs for the gallery: a short question with header and footer, and a large dialog
 * split into two panels. Both pass a constant `open` and no `onOpenChange`, so they are there as
 * soon as the example is drawn and nothing here reacts to their buttons. The default export hands
 * them to the gallery with a frame height for each.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import {
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle
} from "./SivoDialog.tsx"
import { SivoDialogPanel, SivoDialogPanels } from "./SivoDialogPanels.tsx"

function Form() {
  return (
    <SivoDialog open>
      <SivoDialogContent>
        <SivoDialogHeader>
          <SivoDialogTitle>Share this chat</SivoDialogTitle>
          <SivoDialogDescription>
            Whoever has the link can read it until you take it back.
          </SivoDialogDescription>
        </SivoDialogHeader>
        <SivoDialogFooter>
          <SivoDialogClose asChild>
            <SivoButton variant="secondary">Not now</SivoButton>
          </SivoDialogClose>
          <SivoButton>Copy link</SivoButton>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}

const sections = ["Account", "Appearance", "Answers", "Meetings", "Folders and access", "Privacy"]

/**
 * The sizes `["212px", 1]` become the columns `212px minmax(0,1fr)`: the list keeps its width and
 * the second panel takes the rest, however long its lines are. The `lg` variant gives its body no
 * padding, so the panels set `px-*` and `py-*` themselves. The title stands inside the first panel
 * and still names the whole dialog.
 */
function Panels() {
  return (
    <SivoDialog open>
      <SivoDialogContent size="lg">
        <SivoDialogPanels sizes={["212px", 1]} flex={1}>
          <SivoDialogPanel className="border-e border-default bg-card-subtle px-2 py-4">
            <SivoDialogTitle className="px-7 pb-3">Settings</SivoDialogTitle>
            {sections.map((section) => (
              <SivoTypographyP key={section} className="px-7 py-1.25">
                {section}
              </SivoTypographyP>
            ))}
          </SivoDialogPanel>
          <SivoDialogPanel className="px-7 py-4">
            <SivoTypographyP variant="muted">Each panel scrolls by itself.</SivoTypographyP>
          </SivoDialogPanel>
        </SivoDialogPanels>
      </SivoDialogContent>
    </SivoDialog>
  )
}

export default {
  title: "Dialogs",
  examples: {
    Form: { Example: Form, frameHeight: 240 },
    Panels: { Example: Panels, frameHeight: 400 }
  }
} satisfies GallerySection
