/*
 * Shows the parts of the sidebar with sample rows, as examples for the gallery. Those that react
 * to a press keep their state in the example itself, and the parts get it as props, so examples
 * don't affect one another. The default export ties the components to the names they are listed
 * under.
 */
import { useState, type ComponentProps } from "react"
import {
  SivoAppShellLayout,
  SivoAppShellSidebarContent,
  SivoAppShellSidebarFooter
} from "../app-shell/SivoAppShellLayout.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconMagnifier, IconSliders, IconSquarePen } from "../icons/actions.tsx"
import { IconChevronDownSm } from "../icons/arrows.ts"
import { IconFolder } from "../icons/files.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoSidebar } from "./SivoSidebar.ts"

/**
 * `className` comes after the spread, so one passed in by a caller is replaced.
 */
function Desk(props: ComponentProps<"div">) {
  return <div {...props} className="w-sidebar rounded-card-md bg-desk p-2" />
}

/**
 * The first three rows differ in their label and `data-shown` alone; nothing in here puts them
 * into hover or focus. The long labels let the truncation show, and `detail` must stay readable
 * beside them.
 */
function Rows() {
  return (
    <Desk>
      <SivoSidebar.Menu>
        {["rest", "hover", "focus"].map((state) => (
          <SivoSidebar.MenuItem key={state} data-shown={state}>
            <SivoSidebar.MenuButton icon={IconMagnifier} detail="12 min">
              Search, {state}
            </SivoSidebar.MenuButton>
          </SivoSidebar.MenuItem>
        ))}
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton href="#chat" isActive>
            The chat that the page shows
          </SivoSidebar.MenuButton>
        </SivoSidebar.MenuItem>
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton href="#chat" isUnread detail="2">
            Names for the washed-rind cheese, with a glass
          </SivoSidebar.MenuButton>
        </SivoSidebar.MenuItem>
      </SivoSidebar.Menu>
    </Desk>
  )
}

/**
 * Each text is label, key and the value compared with the active one, so no two may be equal.
 */
const sessions = ["Show the order cut-off", "Smaller product pictures", "German postcode check"]

/** The bar slides to the row that is pressed. */
function SubRows() {
  // Holds the text of a session, not its index. Since the texts differ, one item at a time renders
  // the indicator; a press takes it out of one row and puts it into another.
  const [active, setActive] = useState(sessions[0])
  return (
    <Desk>
      <SivoSidebar.Menu>
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton icon={IconFolder} detail="main">
            creamery-shop
          </SivoSidebar.MenuButton>
          <SivoSidebar.MenuSub>
            {sessions.map((session) => (
              <SivoSidebar.MenuItem key={session}>
                {session === active && <SivoSidebar.MenuSubActiveIndicator />}
                <SivoSidebar.MenuButton onClick={() => setActive(session)}>
                  {session}
                </SivoSidebar.MenuButton>
              </SivoSidebar.MenuItem>
            ))}
          </SivoSidebar.MenuSub>
        </SivoSidebar.MenuItem>
      </SivoSidebar.Menu>
    </Desk>
  )
}

/** Folded, the active row stays. */
function Folding() {
  // The button and the group share this value, and `aria-controls` must match the group's `id`.
  // The rows carry `data-fold-row-id` because the measuring of a fold finds them by it; without it
  // they count as no rows and no change is animated. The second chat is active and so stays when
  // folded. The button after the group shows how what stands below moves along.
  const [isFolded, setIsFolded] = useState(false)
  return (
    <Desk>
      <SivoButton
        variant="ghost"
        size="xs"
        className="ms-5"
        aria-expanded={!isFolded}
        aria-controls="gallery-fold"
        onClick={() => setIsFolded(!isFolded)}
      >
        Today
        <IconChevronDownSm
          size={14}
          className={isFolded ? "-rotate-90 rtl:rotate-90" : undefined}
        />
      </SivoButton>
      <SivoSidebar.MenuFold id="gallery-fold" isFolded={isFolded}>
        <SivoSidebar.Menu>
          {["Weekly numbers", "Power failure in the cold room", "Interview questions"].map(
            (chat, index) => (
              <SivoSidebar.MenuItem key={chat} data-fold-row-id={chat}>
                <SivoSidebar.MenuButton isActive={index === 1}>{chat}</SivoSidebar.MenuButton>
              </SivoSidebar.MenuItem>
            )
          )}
        </SivoSidebar.Menu>
      </SivoSidebar.MenuFold>
      <SivoSidebar.MenuButton icon={IconSquarePen}>
        What stands below follows
      </SivoSidebar.MenuButton>
    </Desk>
  )
}

/** Rows glide to their new places. */
function Order() {
  // A press on "Whey" gives "Whey", "Spring catalogue copy", "Letters to the council": the filter
  // takes the chat out before it is put in front, so no key occurs twice. The chat as key lets
  // React move the existing elements. With the index as key the texts would change in place and
  // nothing could glide.
  const [order, setOrder] = useState(["Spring catalogue copy", "Letters to the council", "Whey"])
  return (
    <Desk>
      <SivoSidebar.Menu>
        {order.map((chat) => (
          <SivoSidebar.MenuLayoutItem key={chat}>
            <SivoSidebar.MenuButton
              detail="to the top"
              onClick={() => setOrder([chat, ...order.filter((other) => other !== chat)])}
            >
              {chat}
            </SivoSidebar.MenuButton>
          </SivoSidebar.MenuLayoutItem>
        ))}
      </SivoSidebar.Menu>
    </Desk>
  )
}

function StickyLabels() {
  // The fixed height is less than the twelve rows need, so the content scrolls, and `tabIndex`
  // lets the keyboard reach it. A label sticks no longer than its parent is in view, which is why
  // each group has its own `div`: the end of one group pushes its label out. The same chats may
  // repeat, since keys have to differ among siblings only.
  return (
    <Desk>
      <SivoSidebar.Content className="h-44" tabIndex={0} aria-label="Chats">
        {["Pinned", "Today", "This week"].map((group) => (
          <div key={group}>
            <SivoSidebar.StickyGroupLabel>{group}</SivoSidebar.StickyGroupLabel>
            <SivoSidebar.Menu>
              {["Weekly numbers", "Milk prices", "Shelf plan", "Lab report"].map((chat) => (
                <SivoSidebar.MenuItem key={chat}>
                  <SivoSidebar.MenuButton>{chat}</SivoSidebar.MenuButton>
                </SivoSidebar.MenuItem>
              ))}
            </SivoSidebar.Menu>
          </div>
        ))}
      </SivoSidebar.Content>
    </Desk>
  )
}

/** Closed, it leaves the icons of its rows. Drag its edge to open it. */
function OnlyIcons() {
  // The layout is controlled: its own changes arrive through `onOpenChange`, and the button sets
  // the same state, so both agree. It starts closed to show the icons at once.
  const [open, setOpen] = useState(false)
  return (
    <SivoAppShellLayout collapsible="icon" open={open} onOpenChange={setOpen}>
      <SivoAppShellSidebarContent>
        <SivoSidebar.Menu>
          <SivoSidebar.MenuButton icon={IconSquarePen} detail="Ctrl N">
            New chat
          </SivoSidebar.MenuButton>
          <SivoSidebar.MenuButton icon={IconMagnifier} detail="Ctrl K" isActive>
            Search
          </SivoSidebar.MenuButton>
        </SivoSidebar.Menu>
      </SivoAppShellSidebarContent>
      <SivoAppShellSidebarFooter>
        <SivoSidebar.MenuButton icon={IconSliders}>Settings</SivoSidebar.MenuButton>
      </SivoAppShellSidebarFooter>
      <SivoFlex className="p-10">
        <SivoButton variant="secondary" onClick={() => setOpen(!open)}>
          {open ? "Close the sidebar" : "Open the sidebar"}
        </SivoButton>
      </SivoFlex>
    </SivoAppShellLayout>
  )
}

/**
 * An entry is a component, or an object with the component as `Example` where the frame needs a
 * height of its own. `satisfies` checks the shape and keeps the exact type.
 */
export default {
  title: "Sidebar",
  examples: {
    Rows,
    "Sub-rows": SubRows,
    Folding,
    Order,
    "Sticky labels": StickyLabels,
    "Only icons": { Example: OnlyIcons, frameHeight: 320 }
  }
} satisfies GallerySection
