/*
 * Puts one very long file name into many components, to show what they do when a text does not
 * fit. The same constant serves as label, title, description, button text and input value, so the
 * places can be compared with each other. One example stands in the page itself at two widths; the
 * menu and the dialog are held open and ask for frames of their own. Short texts such as "Share"
 * and "Del" stand beside the long ones, where they compete for the same room.
 */
import { SivoAlert } from "../alert/SivoAlert.tsx"
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoCard } from "../card/SivoCard.tsx"
import { SivoChip } from "../chip/SivoChip.tsx"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle
} from "../dialog/SivoDialog.tsx"
import { SivoEmptyStateCard } from "../empty-state/SivoEmptyStateCard.tsx"
import { SivoField } from "../field/SivoField.tsx"
import { IconDots, IconPencil, IconTrash } from "../icons/actions.tsx"
import { IconFile } from "../icons/files.tsx"
import { SivoInput } from "../input/SivoInput.tsx"
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "../list/SivoListItem.tsx"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../menu/SivoDropdownMenu.tsx"
import {
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuShortcut
} from "../menu/SivoDropdownMenuItems.tsx"
import { SivoSetting } from "../setting/SivoSetting.tsx"
import { SivoTypographyH3, SivoTypographyP } from "../text/SivoTypography.tsx"
import type { GallerySection } from "./GallerySection.ts"

/**
 * The name has 78 characters and neither a space nor a hyphen, so a line has no ordinary place to
 * break. The underscores also keep it out of the word pattern in `findCutTexts`, which wants 3 to
 * 30 letters between spaces: a break inside this name is not reported as one within a word, but a
 * cut still is.
 */
const fileName = "temperature_log_of_the_northern_ripening_room_from_march_to_november_final.csv"

/** The same pieces in the width of a panel and in that of a page. */
function Pieces() {
  // Each width is both the key and the class of its column, so the two must differ. With
  // Tailwind's usual scale they are 14rem and 27.5rem, or 224 and 440 pixels at a root size of 16.
  // The class names are written out whole, since Tailwind finds them by reading the source and
  // would miss a name put together from parts.
  return (
    <div className="flex flex-wrap items-start gap-6">
      {["w-56", "w-110"].map((width) => (
        <div key={width} className={`${width} flex flex-col gap-4 ring-1 ring-default`}>
          <SivoListItem onClick={() => {}}>
            <SivoListItemLeading isFramed>
              <IconFile />
            </SivoListItemLeading>
            <SivoListItemContent direction="column">
              <SivoListItemLabel>{fileName}</SivoListItemLabel>
              <SivoListItemDescription>{fileName}</SivoListItemDescription>
            </SivoListItemContent>
            <SivoListItemTrailing>
              <SivoButton variant="ghost" mode="icon-only" icon={IconDots} aria-label="More" />
            </SivoListItemTrailing>
          </SivoListItem>
          <div>
            <SivoButton icon={IconFile}>{`Open ${fileName}`}</SivoButton>
          </div>
          <div className="flex flex-wrap gap-2">
            <SivoBadge>{fileName}</SivoBadge>
            <SivoChip>{fileName}</SivoChip>
          </div>
          <SivoSetting>
            <SivoSetting.Row title="Folder" description={fileName}>
              <SivoInput defaultValue={fileName} className="w-44" />
            </SivoSetting.Row>
          </SivoSetting>
          <SivoField label={fileName} helper={fileName}>
            <SivoInput defaultValue={fileName} />
          </SivoField>
          <SivoCard className="p-3">
            <SivoTypographyH3>{fileName}</SivoTypographyH3>
            <SivoTypographyP>{fileName}</SivoTypographyP>
          </SivoCard>
          <SivoEmptyStateCard icon={IconFile} title={fileName} description={fileName} />
          <SivoAlert title={fileName} />
        </div>
      ))}
    </div>
  )
}

/**
 * `open` is given without a handler for changes, so nothing here closes the menu again. The long
 * name meets three neighbours: nothing in the label, a shortcut in the first item, and a short
 * text that it describes in the second.
 */
function Menu() {
  return (
    <SivoDropdownMenu open modal={false}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="secondary">File</SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent>
        <SivoDropdownMenuLabel>{fileName}</SivoDropdownMenuLabel>
        <SivoDropdownMenuItem icon={IconPencil}>
          {fileName}
          <SivoDropdownMenuShortcut>Ctrl+Shift+R</SivoDropdownMenuShortcut>
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem icon={IconFile} description={fileName}>
          Open the file
        </SivoDropdownMenuItem>
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem icon={IconTrash} isDestructive>
          Delete
          <SivoDropdownMenuShortcut>Del</SivoDropdownMenuShortcut>
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/**
 * Four fields between header and footer give the dialog height, to set against the low frame of
 * 440 that the export asks for. In the footer a button with the long name stands beside a short
 * one, which shows how the two share the row.
 */
function Dialog() {
  return (
    <SivoDialog open>
      <SivoDialogContent>
        <SivoDialogHeader>
          <SivoDialogTitle>{`Share ${fileName}`}</SivoDialogTitle>
          <SivoDialogDescription>{fileName}</SivoDialogDescription>
        </SivoDialogHeader>
        {["Name", "Folder", "Reader", "Note"].map((label) => (
          <SivoField key={label} label={label}>
            <SivoInput defaultValue={fileName} />
          </SivoField>
        ))}
        <SivoDialogFooter>
          <SivoButton variant="secondary">{`Keep ${fileName}`}</SivoButton>
          <SivoButton>Share</SivoButton>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * The file's name, not this title, is the key in `gallerySections`: `section=longTexts` in the
 * address finds it. The keys of `examples` are the names shown beside them.
 */
export default {
  title: "Long texts",
  examples: {
    Pieces,
    Menu: { Example: Menu, frameHeight: 280 },
    "Low dialog": { Example: Dialog, frameHeight: 440 }
  }
} satisfies GallerySection
