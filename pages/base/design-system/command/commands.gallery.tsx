/*
 * Shows command lists in both sizes: a large palette in an open dialog, with grouped results, and
 * a small list that has none. The searches are fixed texts and the filter is off, so the rows are
 * exactly those written here. The marks around the found letters are written by hand as well.
 */
import type { ReactNode } from "react"
import { SivoDialog, SivoDialogContent } from "../dialog/SivoDialog.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconSquarePen } from "../icons/actions.tsx"
import { IconChatBubble, IconMicrophone } from "../icons/conversation.ts"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconTable } from "../icons/text.ts"
import { SivoDropdownMenuShortcut } from "../menu/SivoDropdownMenuItems.tsx"
import { SivoTypographySpan } from "../text/SivoTypography.tsx"
import {
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandGroup,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoCommandList
} from "./SivoCommand.tsx"

interface RowProps {
  readonly icon: IconComponent
  readonly children: ReactNode
  /**
   * Also serves as the item's value in cmdk. It has to differ between the rows of one list, since
   * rows with equal values would be highlighted together.
   */
  readonly detail: string
  /**
   * Only shown as a hint; nothing here listens for these keys.
   */
  readonly keys?: string
}

/**
 * The title is split up by `<mark>`, so the plain `detail` is used to name the item.
 */
function Row({ icon, children, detail, keys }: RowProps) {
  return (
    <SivoCommandItem value={detail}>
      <SivoCommandItemLeadIcon icon={icon} />
      <span>{children}</span>
      <SivoTypographySpan variant="subtle">{detail}</SivoTypographySpan>
      {keys && <SivoDropdownMenuShortcut>{keys}</SivoDropdownMenuShortcut>}
    </SivoCommandItem>
  )
}

function Palette() {
  // `value` comes without a change handler, so typing leaves "cold" in the field and the marked
  // rows keep fitting the search.
  return (
    <SivoDialog open>
      <SivoDialogContent size="palette" aria-label="Commands">
        <SivoCommand size="lg" label="Search" shouldFilter={false}>
          <SivoCommandInput value="cold">
            <SivoDropdownMenuShortcut>Esc</SivoDropdownMenuShortcut>
          </SivoCommandInput>
          <SivoCommandList>
            <SivoCommandGroup heading="Chats">
              <Row icon={IconChatBubble} detail="Tuesday">
                <mark>Cold</mark> brew, prices for the summer
              </Row>
              <Row icon={IconChatBubble} detail="open now">
                Power failure in the <mark>cold</mark> room
              </Row>
              <Row icon={IconMicrophone} detail="38 minutes, 3 decisions">
                Call with <mark>Cold</mark>water Logistics
              </Row>
            </SivoCommandGroup>
            <SivoCommandGroup heading="Files">
              <Row icon={IconTable} detail="Storage">
                <mark>cold</mark>room-march.csv
              </Row>
            </SivoCommandGroup>
            <SivoCommandGroup heading="Do">
              <Row icon={IconSquarePen} detail="in a new chat" keys="Ctrl Enter">
                Ask about “cold”
              </Row>
            </SivoCommandGroup>
          </SivoCommandList>
        </SivoCommand>
      </SivoDialogContent>
    </SivoDialog>
  )
}

function Empty() {
  // No `size` is given, so the small default applies. With the filter off, the empty row shows
  // because the list holds no items, not because "warm" was compared with any.
  return (
    <SivoCommand label="Find a command" shouldFilter={false} className="w-62">
      <SivoCommandInput value="warm" />
      <SivoCommandList>
        <SivoCommandEmpty>Nothing is called “warm”</SivoCommandEmpty>
      </SivoCommandList>
    </SivoCommand>
  )
}

/**
 * An example is either a bare component or an object that adds a frame height, as the tall palette
 * needs here.
 */
export default {
  title: "Command lists",
  examples: { Palette: { Example: Palette, frameHeight: 560 }, Empty }
} satisfies GallerySection
