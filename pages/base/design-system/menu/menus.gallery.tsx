/*
 * Shows menus in the gallery as still pictures, open without anybody's click. The dropdown and
 * context examples share one content, which shows that the same parts work in both, while the
 * third shows choices and the rounder corners. The dropdowns are simply held open, but the context
 * menu needs a pointer event first, because its place comes from there. The default export gives
 * the gallery each example with its frame height.
 */
import { useEffect, useRef, useState } from "react"
import { formatSivoKeyCombo, type SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoButtonTailIcon } from "../button/SivoButtonIcons.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconPencil, IconShare, IconTrash } from "../icons/actions.tsx"
import { IconFolder } from "../icons/files.tsx"
import { IconPin } from "../icons/marks.tsx"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "./SivoContextMenu.tsx"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "./SivoDropdownMenu.tsx"
import {
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuShortcut,
  SivoDropdownMenuSubTrigger
} from "./SivoDropdownMenuItems.tsx"

interface KeysProps {
  readonly name: string
  readonly modifiers?: ("ctrl" | "shift")[]
}

/**
 * The platform is fixed, so the shortcuts read the same on whatever machine draws the gallery.
 */
function Keys({ name, modifiers }: KeysProps) {
  // For "Share a copy" this gives the key "s" with "ctrl" and "shift"; for "Rename" it gives "f2"
  // with an empty list.
  const combo: SivoKeyCombo = { type: "chord", key: name, modifiers: modifiers ?? [] }
  return <SivoDropdownMenuShortcut>{formatSivoKeyCombo(combo, "linux")}</SivoDropdownMenuShortcut>
}

/** One content for both kinds of menu. */
function ChatActions({ isFolderOpen }: { readonly isFolderOpen?: boolean }) {
  // When `isFolderOpen` is left out, `open` is undefined and Radix keeps the submenu's state
  // itself, so it opens on hover or by key. When it is true, the submenu is held open. Its rows
  // have no icons, and as it is a menu of its own, its gutter stays closed although the parent's
  // is open.
  return (
    <>
      <SivoDropdownMenuItem icon={IconPencil}>
        Rename
        <Keys name="f2" />
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem icon={IconPin}>
        Pin
        <Keys name="d" modifiers={["ctrl"]} />
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSub open={isFolderOpen}>
        <SivoDropdownMenuSubTrigger icon={IconFolder}>Move to folder</SivoDropdownMenuSubTrigger>
        <SivoDropdownMenuSubContent>
          <SivoDropdownMenuItem>Storage</SivoDropdownMenuItem>
          <SivoDropdownMenuItem>Investment 2026</SivoDropdownMenuItem>
          <SivoDropdownMenuItem disabled>Archive</SivoDropdownMenuItem>
        </SivoDropdownMenuSubContent>
      </SivoDropdownMenuSub>
      <SivoDropdownMenuItem icon={IconShare}>
        Share a copy
        <Keys name="s" modifiers={["ctrl", "shift"]} />
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem icon={IconTrash} isDestructive>
        Delete
        <Keys name="delete" />
      </SivoDropdownMenuItem>
    </>
  )
}

function Dropdown() {
  // `open` without `onOpenChange` holds the menu: choosing a row or pressing Escape asks to close
  // it, and nothing answers.
  return (
    <div className="p-4">
      <SivoDropdownMenu open>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton variant="ghost">
            Power failure in the cold room
            <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
          </SivoButton>
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent>
          <ChatActions isFolderOpen />
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}

function Context() {
  const row = useRef<HTMLDivElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  // Runs once after mounting, when the row exists. The event has to bubble, since React listens at
  // its root and not on the row. The trigger then takes the point 220, 40 as the menu's place and
  // asks to open, which sets `isOpen`. Starting with `isOpen` true would open the menu without
  // that point.
  useEffect(() => {
    const place = { bubbles: true, clientX: 220, clientY: 40 }
    row.current?.dispatchEvent(new MouseEvent("contextmenu", place))
  }, [])
  // The handler ignores the value it is given: a request to close also sets true, so the menu
  // stays in the picture once it is open.
  return (
    <SivoContextMenu open={isOpen} onOpenChange={() => setIsOpen(true)}>
      <SivoContextMenuTrigger asChild>
        <SivoTypographyP ref={row} size="sm" className="p-4">
          Spring catalogue copy
        </SivoTypographyP>
      </SivoContextMenuTrigger>
      <SivoContextMenuContent aria-label="Spring catalogue copy">
        <ChatActions />
      </SivoContextMenuContent>
    </SivoContextMenu>
  )
}

function Choices() {
  // The radio and checkbox rows are marked, so the gutter is open and "More models", which has
  // neither icon nor mark, still lines up with them, as does the `inset` label. `value="large"`
  // has no handler, so the mark stays on the first radio row. "Read my folders" shows a row that
  // is both off and unchecked.
  return (
    <div className="p-4">
      <SivoDropdownMenu open>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton variant="secondary">
            Oska Large
            <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
          </SivoButton>
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent radius="xl">
          <SivoDropdownMenuLabel inset>Model</SivoDropdownMenuLabel>
          <SivoDropdownMenuRadioGroup value="large">
            <SivoDropdownMenuRadioItem value="large" description="Slower, and better at long tasks">
              Oska Large
            </SivoDropdownMenuRadioItem>
            <SivoDropdownMenuRadioItem value="small" description="Quick answers, short texts">
              Oska Small
            </SivoDropdownMenuRadioItem>
          </SivoDropdownMenuRadioGroup>
          <SivoDropdownMenuSeparator />
          <SivoDropdownMenuCheckboxItem checked>Search the web</SivoDropdownMenuCheckboxItem>
          <SivoDropdownMenuCheckboxItem disabled>Read my folders</SivoDropdownMenuCheckboxItem>
          <SivoDropdownMenuItem>More models</SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}

export default {
  title: "Menus",
  examples: {
    Dropdown: { Example: Dropdown, frameHeight: 240 },
    Context: { Example: Context, frameHeight: 240 },
    Choices: { Example: Choices, frameHeight: 300 }
  }
} satisfies GallerySection
