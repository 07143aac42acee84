/*
 * Draws a still picture of the whole app window for the gallery, with sample chats, files and
 * texts written into the code. Chat places the title bar, the sidebar parts, the thread and the
 * composer in the app shell's layout, and the smaller components fill those places. No data is
 * fetched and no state is kept here; the one handler given is the sidebar toggle, which comes from
 * the layout's own hook.
 */
import type { ReactNode } from "react"
import {
  AppShellSidebarHeaderActionTooltipContent,
  AppShellSidebarHeaderRoot,
  IconArrowLeft,
  IconArrowRight,
  IconArrowUp,
  IconBell,
  IconBot,
  IconChatBubble,
  IconChevronDownSm,
  IconCode,
  type IconComponent,
  IconGridPlus,
  IconImage,
  IconMagnifier,
  IconMaximizeWindow,
  IconMediaStop,
  IconMicrophone,
  IconMinimizeWindow,
  IconPlus,
  IconShare,
  IconSidebarLeft,
  IconSidebarRight,
  IconSliders,
  IconSquarePen,
  IconSuitcase,
  IconTable,
  IconXmark,
  sidebarMenuVariants,
  SivoAppShellLayout,
  SivoAppShellSidebarContent,
  SivoAppShellSidebarFooter,
  SivoAppShellSidebarTabs,
  SivoAvatar,
  SivoAvatarFallback,
  SivoButton,
  SivoButtonTailIcon,
  SivoButtonTooltip,
  SivoFlex,
  SivoSidebar,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  SivoTypographySpan,
  useSivoAppShellLayout
} from "../../../base/design-system/index.ts"
import { MessageView } from "../../../talk/message-parts/examples/aMessageView.tsx"
import { coldRoomAnswer, coldRoomQuestion } from "../../../talk/message-parts/examples/coldRoom.ts"

/** A whole window of the app, from components and tokens alone. */
function Chat() {
  // TitleBar goes in as an element and is rendered within the layout, which its call to
  // useSivoAppShellLayout depends on. The groups of chats appear in the order in which the sample
  // record lists them.
  return (
    <SivoAppShellLayout titleBar={<TitleBar />}>
      <SivoAppShellSidebarTabs>
        <Surfaces />
        <SivoSidebar.Menu>
          <Command icon={IconSquarePen} shortcut="Ctrl N" label="New chat" />
          <Command icon={IconMagnifier} shortcut="Ctrl K" label="Search" />
        </SivoSidebar.Menu>
      </SivoAppShellSidebarTabs>
      <SivoAppShellSidebarContent>
        {Object.entries(chats).map(([group, rows]) => (
          <Chats key={group} group={group} rows={rows} />
        ))}
      </SivoAppShellSidebarContent>
      <SivoAppShellSidebarFooter>
        <Recording />
        <Account />
      </SivoAppShellSidebarFooter>
      <Thread />
      <Composer />
    </SivoAppShellLayout>
  )
}

/**
 * The label is required because the button shows just an icon: it is the name that assistive
 * technology reads out.
 */
interface IconButtonProps {
  readonly icon: IconComponent
  readonly label: string
  readonly size?: "sm" | "xs"
  readonly isDisabled?: boolean
  readonly onClick?: () => void
  readonly children?: ReactNode
}

/**
 * The remaining props, children among them, pass straight to the button, which is how TitleBar
 * hangs a tooltip on one. They are spread last, so a prop added to IconButtonProps under the name
 * of a fixed one, such as variant, would override it.
 */
function IconButton({ label, size = "sm", ...buttonProps }: IconButtonProps) {
  return (
    <SivoButton variant="ghost" size={size} mode="icon-only" aria-label={label} {...buttonProps} />
  )
}

function TitleBar() {
  // Works just below the app shell's layout, so TitleBar can't be drawn on its own.
  const { toggleSidebar } = useSivoAppShellLayout()
  return (
    <>
      <AppShellSidebarHeaderRoot>
        <IconButton icon={IconSidebarLeft} label="Sidebar" onClick={toggleSidebar}>
          <SivoButtonTooltip>
            <AppShellSidebarHeaderActionTooltipContent label="Sidebar" shortcut="B" />
          </SivoButtonTooltip>
        </IconButton>
        <IconButton icon={IconArrowLeft} label="Back" />
        <IconButton icon={IconArrowRight} label="Forward" isDisabled />
      </AppShellSidebarHeaderRoot>
      <SivoFlex alignItems="center" gap={0.5} className="min-w-0 pe-1">
        <SivoTypographySpan weight="medium" variant="default" truncate className="me-0.5">
          Power failure in the cold room
        </SivoTypographySpan>
        <IconButton size="xs" icon={IconChevronDownSm} label="Chat menu" />
        <SivoButton variant="ghost" icon={IconShare} className="ms-auto">
          Share
        </SivoButton>
        <IconButton icon={IconSidebarRight} label="Panels" />
        <SivoFlex className="relative ms-2 ps-2 before:absolute before:inset-y-1.75 before:start-0 before:w-px before:bg-(--border-darker)">
          <IconButton icon={IconMinimizeWindow} label="Minimise" />
          <IconButton icon={IconMaximizeWindow} label="Maximise" />
          <IconButton icon={IconXmark} label="Close" />
        </SivoFlex>
      </SivoFlex>
    </>
  )
}

/**
 * Each key does three jobs: React key, tab value and visible name. The defaultValue in Surfaces
 * must therefore match a key exactly, and renaming Chat here means renaming it there.
 */
const surfaces = { Chat: IconChatBubble, Work: IconSuitcase, Code: IconCode, Bots: IconBot }

/**
 * The icon's accent colour and the hidden names both hang on the trigger's aria-selected state, so
 * no selection is tracked here. Hiding uses sr-only rather than removal: below the width limit,
 * the name of a tab that is not selected leaves the screen but can still be read out. The class
 * needs an ancestor container named sidebar to measure.
 */
function Surfaces() {
  return (
    <SivoTabs variant="pill" defaultValue="Chat" aria-label="Surface">
      <SivoTabsList className="mb-2.5 justify-between gap-0">
        {Object.entries(surfaces).map(([name, Icon]) => (
          <SivoTabsTrigger
            key={name}
            value={name}
            className="group/surface h-7.5 gap-1 ps-1.5 pe-1.75 aria-selected:[--icon-fill:var(--icon-accent)]"
          >
            <Icon size={16} aria-hidden />
            {/* In a narrow sidebar only the chosen one keeps its name. */}
            <span className="@max-[252px]/sidebar:group-aria-[selected=false]/surface:sr-only">
              {name}
            </span>
          </SivoTabsTrigger>
        ))}
      </SivoTabsList>
    </SivoTabs>
  )
}

/**
 * The shortcut is display text; nothing here listens for the keys.
 */
interface CommandProps {
  readonly icon: IconComponent
  readonly label: string
  readonly shortcut: string
}

/**
 * The shortcut is set left to right whatever the language of the page, so that "Ctrl N" keeps its
 * order in a right-to-left layout.
 */
function Command({ icon, label, shortcut }: CommandProps) {
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton
        icon={icon}
        detail={
          <span data-slot="shortcut" dir="ltr" className="tracking-widest">
            {shortcut}
          </span>
        }
      >
        {label}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}

/**
 * Shares its name with the component Chat, which TypeScript allows because types and values live
 * apart. Apart from the title, the field names must match props of the sidebar's menu button,
 * since Chats spreads them onto it.
 */
interface Chat {
  readonly title: string
  readonly isActive?: boolean
  readonly isUnread?: boolean
  readonly detail?: string
}

/**
 * Keys are the group headings, shown in this order. Titles serve as React keys, so they must
 * differ within a group, though two groups could hold the same one. The active row repeats the
 * title written in TitleBar; change both together, or the window shows one chat and marks another.
 */
const chats: Readonly<Record<string, readonly Chat[]>> = {
  Pinned: [
    { title: "Spring catalogue copy" },
    { title: "Letters to the council" },
    { title: "Weekly numbers" }
  ],
  Today: [
    { title: "Power failure in the cold room", isActive: true },
    { title: "Names for the washed-rind cheese", isUnread: true, detail: "2" },
    { title: "Notes from the supplier call", isUnread: true },
    { title: "Label text, German and French" }
  ],
  "This week": [
    { title: "Milk prices since January" },
    { title: "Reply to the harbour market" },
    { title: "Shelf plan for the new shop" },
    { title: "How to read a lab report" },
    { title: "Job advert, second dairy hand" },
    { title: "Interview questions" },
    { title: "Whey: what else can we make?" }
  ]
}

/**
 * Takes the title out as key and text and hands the rest of the row to the button. For the
 * washed-rind cheese that is isUnread and a detail of "2". The menu gets the group's name as its
 * own label, because nothing here ties the visible heading to it.
 */
function Chats({ group, rows }: { readonly group: string; readonly rows: readonly Chat[] }) {
  return (
    <div>
      <SivoSidebar.GroupLabel>{group}</SivoSidebar.GroupLabel>
      <SivoSidebar.Menu aria-label={group}>
        {rows.map(({ title, ...row }) => (
          <SivoSidebar.MenuItem key={title}>
            <SivoSidebar.MenuButton href="#chat" {...row}>
              {title}
            </SivoSidebar.MenuButton>
          </SivoSidebar.MenuItem>
        ))}
      </SivoSidebar.Menu>
    </div>
  )
}

/**
 * The name takes the free width and is cut short when it is too long, so the time and the stop
 * button keep their room. The time is fixed text and does not run.
 */
function Recording() {
  return (
    <SivoFlex
      alignItems="center"
      gap={2}
      className="rounded-control bg-state-hover py-1.5 ps-2.5 pe-1.5"
    >
      <span className="size-1.75 rounded-full bg-ribbon" />
      <span className="min-w-0 flex-1 truncate">Staff meeting</span>
      <span className="text-muted">12:41</span>
      <IconButton size="xs" icon={IconMediaStop} label="Stop recording" />
    </SivoFlex>
  )
}

/**
 * A plain button that borrows the base style of the sidebar's menu, so it looks like the rows
 * above without being a menu item.
 */
function Account() {
  return (
    <SivoFlex alignItems="center" gap={0.5}>
      <button
        type="button"
        className={sidebarMenuVariants().base({ className: "flex-1 gap-2 ps-0.5" })}
      >
        <SivoAvatar className="size-6">
          <SivoAvatarFallback className="bg-basic-orange-accent text-[11px] font-strong tracking-[0.01em]">
            MS
          </SivoAvatarFallback>
        </SivoAvatar>
        Marit Solheim
      </button>
      <IconButton icon={IconBell} label="Notifications" />
      <IconButton icon={IconSliders} label="Settings" />
    </SivoFlex>
  )
}

/**
 * The mask fades the last 24 pixels and is fully transparent for the final 2, so text dissolves
 * above the composer instead of being cut off. The bottom padding lets the last line scroll clear
 * of that fade. Without min-h-0, the flex child would not shrink below its content, and the window
 * would overflow instead of the thread scrolling.
 */
function Thread() {
  return (
    <div className="min-h-0 flex-1 overflow-x-clip overflow-y-auto mask-[linear-gradient(#000_calc(100%-24px),transparent_calc(100%-2px))] pt-3 pb-10 [scrollbar-width:none]">
      <MessageView message={coldRoomQuestion} isLastMessage={false} />
      <MessageView message={coldRoomAnswer} />
    </div>
  )
}

/**
 * The form is as wide as the reading column plus its hang on both sides, but leaves 32 pixels free
 * in a narrow place: 600 pixels of room give at most 568. The textarea is uncontrolled, so its
 * sample text can be edited without any state, and field-sizing lets it grow from one row with
 * what is typed.
 */
function Composer() {
  return (
    <form className="mx-auto mb-4 w-[min(var(--measure)+2*var(--hang),100%-32px)] shrink-0 rounded-dialog bg-card p-2 shadow-card ring-1 ring-focus">
      <SivoFlex gap={1.5} className="px-2 pb-1">
        <Attachment icon={IconTable} name="ripening-room.csv" size="212 KB" />
        <Attachment icon={IconImage} name="floor-plan.png" size="1.4 MB" />
      </SivoFlex>
      <textarea
        aria-label="Message"
        rows={1}
        defaultValue="Do the same for the ripening room. Its log is attached"
        className="block field-sizing-content w-full resize-none bg-transparent px-4 pt-1.5 pb-2.5 text-read-sm outline-none"
      />
      <SivoFlex alignItems="center" gap={0.5} className="ps-2.5">
        <IconButton icon={IconPlus} label="Attach" />
        <IconButton icon={IconGridPlus} label="Tools" />
        <SivoButton variant="ghost" className="ms-auto">
          Oska Large
          <span className="text-subtle">Thorough</span>
          <SivoButtonTailIcon icon={IconChevronDownSm} />
        </SivoButton>
        <IconButton icon={IconMicrophone} label="Dictate" />
        <SivoButton mode="icon-only" icon={IconArrowUp} aria-label="Send" className="ms-1 w-8" />
      </SivoFlex>
    </form>
  )
}

/**
 * The size is finished text such as "212 KB", not a number of bytes to format.
 */
interface AttachmentProps {
  readonly icon: IconComponent
  readonly name: string
  readonly size: string
}

/**
 * The icon is renamed to a capital letter because JSX takes a lowercase tag for an HTML element.
 * The file's name goes into the remove button's label, so that several such buttons can be told
 * apart by ear.
 */
function Attachment({ icon: Icon, name, size }: AttachmentProps) {
  return (
    <span className="flex h-7 items-center gap-1.5 rounded-control bg-card ps-2 pe-0.75 inset-ring inset-ring-default">
      <Icon size={16} aria-hidden className="text-muted" />
      {name}
      <span className="text-ui-xs text-subtle">{size}</span>
      <IconButton size="xs" icon={IconXmark} label={`Remove ${name}`} />
    </span>
  )
}

/**
 * The key Chat names the example, and its value is the component itself, not an element. The frame
 * is asked to be 900 high, to give the whole window room.
 */
export default {
  title: "A window of the app",
  examples: { Chat: { Example: Chat, frameHeight: 900, isWindow: true } }
}
