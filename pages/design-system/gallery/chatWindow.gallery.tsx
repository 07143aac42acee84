/*
 * Draws a sample chat window for the gallery, filled with fixed text and figures, to show the
 * kit's parts working together. `Chat` hands a title bar, the sidebar's parts, a thread and a
 * composer to the app shell layout, and the small functions after it draw those. Repeated rows
 * come from `surfaces`, `chats` and `costs`; the rest of the text stands in the markup. `TitleBar`
 * alone passes a click handler, which it takes from the shell's context.
 */
import type { ReactNode } from "react"
import { useSivoAppShellLayout } from "../app-shell/AppShellContext.ts"
import {
  AppShellSidebarHeaderActionTooltipContent,
  AppShellSidebarHeaderRoot
} from "../app-shell/AppShellSidebarHeader.tsx"
import {
  SivoAppShellLayout,
  SivoAppShellSidebarContent,
  SivoAppShellSidebarFooter,
  SivoAppShellSidebarTabs
} from "../app-shell/SivoAppShellLayout.tsx"
import { SivoAvatar, SivoAvatarFallback } from "../avatar/SivoAvatar.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoButtonTailIcon } from "../button/SivoButtonIcons.tsx"
import { SivoButtonTooltip } from "../button/SivoButtonTooltip.tsx"
import {
  IconMagnifier,
  IconMediaStop,
  IconPlus,
  IconShare,
  IconSliders,
  IconSquarePen
} from "../icons/actions.tsx"
import { IconArrowLeft, IconArrowRight, IconArrowUp, IconChevronDownSm } from "../icons/arrows.ts"
import { IconBot, IconChatBubble, IconMicrophone } from "../icons/conversation.ts"
import { IconFile, IconImage } from "../icons/files.tsx"
import { IconSidebarRight } from "../icons/IconSidebarRight.ts"
import { IconXmark } from "../icons/IconXmark.ts"
import { IconBell } from "../icons/marks.tsx"
import { IconGlobe, IconSuitcase } from "../icons/objects.tsx"
import { IconCode, IconGridPlus, IconSquareTerminal, IconTable } from "../icons/text.ts"
import { IconMaximizeWindow, IconMinimizeWindow, IconSidebarLeft } from "../icons/windows.ts"
import type { IconComponent } from "../kit/IconComponent.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { sidebarMenuVariants } from "../sidebar/sidebarMenuVariants.ts"
import { SivoSidebar } from "../sidebar/SivoSidebar.ts"
import { SivoTabs, SivoTabsList, SivoTabsTrigger } from "../tabs/SivoTabs.tsx"
import { SivoTypographyH3, SivoTypographySpan } from "../text/SivoTypography.tsx"
import type { GallerySection } from "./GallerySection.ts"

/** A whole window of the app, from components and tokens alone. */
function Chat() {
  // `TitleBar` reads the shell's context, so it is handed to the layout as an element and rendered
  // from there. The groups of chats follow the order in which `chats` lists them.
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

interface IconButtonProps {
  readonly icon: IconComponent
  /**
   * Becomes the `aria-label`, since an icon alone gives the button no name.
   */
  readonly label: string
  readonly size?: "sm" | "xs"
  readonly isDisabled?: boolean
  readonly onClick?: () => void
  /**
   * Goes inside the button through the spread; the title bar puts a tooltip here.
   */
  readonly children?: ReactNode
}

/**
 * Fixes the variant, the mode and the name, and passes on the rest. The spread comes last, so a
 * prop added to `IconButtonProps` under the name of one set before it would win over it.
 */
function IconButton({ label, size = "sm", ...buttonProps }: IconButtonProps) {
  return (
    <SivoButton variant="ghost" size={size} mode="icon-only" aria-label={label} {...buttonProps} />
  )
}

/**
 * Gives two groups side by side: the sidebar's controls, then the chat's title with its actions. A
 * long title is cut off, and `ms-auto` on Share takes up the free room, which moves Share and all
 * that follows it to the far end.
 */
function TitleBar() {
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
 * Each key is the visible name, the tab's value and the React key at once. The order here is the
 * order of the tabs.
 */
const surfaces = { Chat: IconChatBubble, Work: IconSuitcase, Code: IconCode, Bots: IconBot }

/**
 * `defaultValue` picks the tab chosen at first and has to be a key of `surfaces`. A name that
 * finds no room becomes `sr-only` instead of being removed, so the tab keeps its name for screen
 * readers. The width is that of a container named `sidebar`, which an ancestor has to provide.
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

interface CommandProps {
  readonly icon: IconComponent
  readonly label: string
  /**
   * Text to show, as written; `Command` binds no keys to it.
   */
  readonly shortcut: string
}

/**
 * The `data-slot` on the shortcut is the mark by which the gallery's test holds it to a contrast
 * of 3 instead of 4.5. Without `dir="ltr"` a window set from right to left could reorder the keys.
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
 * One row of the sidebar. It may share its name with the component `Chat`, because types and
 * values are looked up apart. All fields but `title` are spread onto the menu button, so a new
 * field has to be a prop of that button.
 */
interface Chat {
  readonly title: string
  /**
   * Set for one row, whose title is also the one in the title bar.
   */
  readonly isActive?: boolean
  readonly isUnread?: boolean
  readonly detail?: string
}

/**
 * The keys are the headings, shown in the order written here. A key that is a whole number, such
 * as "2024", would break that order: JavaScript lists such keys first.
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
 * Takes `title` out as the label and gives what is left to the button: the second row of Today
 * passes `isUnread` and a `detail` of "2". The title is the React key too, so it has to be unique
 * within its group. The group's name also labels the menu, so that a screen reader announces which
 * list it is in.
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
 * The meeting's name takes the free room and is cut off when that is too little, so the time and
 * the stop button stay in view. The time is fixed text and doesn't run.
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
 * A plain button borrows the base styling of the sidebar's menu. `flex-1` lets it fill the row,
 * which puts the two icon buttons at the end. The initials are written out, not taken from the
 * name, so the two are changed together.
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

/** What stands in the page keeps one text edge; boxes and icons hang outside it. */
function Column({ children }: { readonly children: ReactNode }) {
  // The width is `--measure`, or less where the pane is narrow: it leaves the hang and 16px free
  // on both sides. With a hang of 24px, a pane of 600px would give at most 600 - 2 * 40 = 520px.
  // `relative` makes this the box against which the time in `Thread` and the block of `Notes` are
  // placed; without it they would be placed against some outer element.
  return (
    <div className="relative mx-auto w-[min(var(--measure),100%-2*(var(--hang)+16px))] pt-6 pb-10">
      {children}
    </div>
  )
}

function Thread() {
  // The mask fades the last 24px, so that text runs out softly above the composer, and the padding
  // at the end of `Column` lets the last line scroll clear of it. The question's box reaches out
  // by the hang and pads its text by the same amount, so the text keeps the column's edge. The
  // time beside it appears once the container named `page` is 900px wide.
  return (
    <div className="min-h-0 flex-1 overflow-x-clip overflow-y-auto mask-[linear-gradient(#000_calc(100%-24px),transparent_calc(100%-2px))] [scrollbar-width:none]">
      <Column>
        <span className="absolute end-[calc(100%+40px)] top-10.25 hidden text-ui-xs text-subtle @min-[900px]/page:block">
          09:14
        </span>
        <p className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
          The power went out last night and the cold room warmed up before anyone noticed. How long
          do we have next time before the soft cheese passes 8&nbsp;°C?
        </p>
        <Steps />
        <Answer />
      </Column>
    </div>
  )
}

function Steps() {
  // The rate of 0.0575 shown for the second step is repeated in `Answer`, and the times in `costs`
  // fit it, so these change together.
  return (
    <div className="mt-6 mb-3.5 text-muted">
      <button type="button" className="flex h-6.5 items-center gap-1 font-medium">
        Worked for 42 seconds
        <IconChevronDownSm size={14} aria-hidden />
      </button>
      <Step icon={IconFile} result="8,928 readings">
        Read <code className="ms-0.5 text-[0.93em] text-default">coldroom-march.csv</code>
      </Step>
      <Step icon={IconSquareTerminal} result="k = 0.0575 per hour">
        Fitted the warming curve <span className="text-default">in Python</span>
      </Step>
      <Step icon={IconGlobe} result="3 sources">
        Looked up <span className="text-default">holding times for soft cheese</span>
      </Step>
    </div>
  )
}

interface StepProps {
  readonly icon: IconComponent
  /**
   * What the step came to, set at the far end of the row.
   */
  readonly result: string
  readonly children: ReactNode
}

/**
 * The icon is out of the flow and set back by the hang, so the text of each step begins at the
 * column's edge. `relative` on the row keeps the icon level with its own step.
 */
function Step({ icon: Icon, result, children }: StepProps) {
  return (
    <div className="relative flex min-h-6.5 items-center justify-between gap-1.5">
      <Icon size={16} aria-hidden className="absolute -start-hang text-subtle" />
      <span>{children}</span>
      <span className="text-subtle">{result}</span>
    </div>
  )
}

/**
 * `Notes` comes first because it is placed absolutely without a `top`: it starts level with the
 * place where it stands in the markup. JSX drops line breaks around elements, so each `{" "}`
 * saves a space that the sentence needs. The figures agree with the formula: for a hall of 21 °C,
 * warming from 6 to 8 °C takes ln(15 / 13) / 0.0575, about 2.5 hours, as the second piece of
 * advice says.
 */
function Answer() {
  return (
    <div className="text-read-md text-pretty">
      <Notes />
      <p>
        You have{" "}
        <mark className="-me-px rounded-xs bg-marker box-decoration-clone px-0.5 pt-px pb-0.5 text-inherit">
          about 4 hours and 40 minutes
        </mark>
        , as long as the door stays shut. The room warms the way tea cools, only in reverse:{" "}
        <span className="whitespace-nowrap [font-style:oblique_10deg]">
          T(t) = T<sub>hall</sub> − (T<sub>hall</sub> − T<sub>0</sub>) e<sup>−kt</sup>
        </span>
        . Your log gives k&nbsp;=&nbsp;0.0575 per hour.
        <Citation number={1} /> Past 8&nbsp;°C you have two more hours.
        <Citation number={2} />
      </p>
      <Heading>What an open door costs</Heading>
      <Costs />
      <Heading>What to do first</Heading>
      <ol className="[counter-reset:item]">
        <Advice title="Keep the door shut.">Each opening costs about 25 minutes.</Advice>
        <Advice title="Set the alarm to 6 °C, not 8.">
          That leaves you two and a half hours to act.
        </Advice>
        <Advice title="Move the soft cheese to the back wall,">the coldest spot in the log.</Advice>
      </ol>
      <Heading>The alarm can work it out itself</Heading>
      <p>Give it the temperature of the room, and it returns the hours you have left.</p>
    </div>
  )
}

/**
 * Has the same badge classes as the number in `Note`, so that the two read as a pair; a change of
 * colour or size belongs in both. The numbers are matched by hand.
 */
function Citation({ number }: { readonly number: number }) {
  return (
    <a
      href={`#source-${number}`}
      className="ms-px inline-block min-w-3.75 rounded-xs bg-state-brand px-0.75 text-center align-[4px] text-ui-xs leading-3.75 font-strong text-brand no-underline"
    >
      {number}
    </a>
  )
}

/** Beside the text where the page is wide enough. */
function Notes() {
  // Stands 56px beyond the column's end, so it is hidden until the container named `page` is
  // 1120px wide. The time on the other side needs less room and shows from 900px.
  return (
    <div className="absolute start-[calc(100%+56px)] hidden w-(--margin-note) text-ui-sm text-muted @min-[1120px]/page:block">
      <Note number={1} title="coldroom-march.csv">
        Rows 6,112 to 6,180, the night of 12 March
      </Note>
      <Note number={2} title="Dairy Storage Handbook">
        Chapter 4, Holding temperatures
      </Note>
    </div>
  )
}

interface NoteProps {
  readonly number: number
  readonly title: string
  readonly children: ReactNode
}

/**
 * The number hangs 7px outside the note, so title and text share one edge. `relative` ties each
 * number to its own note.
 */
function Note({ number, title, children }: NoteProps) {
  return (
    <p className="relative mt-1 mb-5">
      <span className="absolute end-[calc(100%+7px)] top-0.5 min-w-3.75 rounded-xs bg-state-brand px-0.75 text-center text-ui-xs leading-3.75 font-strong text-brand">
        {number}
      </span>
      <span className="block font-medium text-default">{title}</span>
      {children}
    </p>
  )
}

/**
 * Takes plain text only, and fixes level, size and spacing so that the headings of the answer
 * match.
 */
function Heading({ children }: { readonly children: string }) {
  return (
    <SivoTypographyH3 size="xl" className="mt-6 mb-2">
      {children}
    </SivoTypographyH3>
  )
}

/**
 * Start, door shut, door opened hourly. The second column fits the formula in `Answer` for a hall
 * of 21 °C: from 4 °C to 8 °C takes ln(17 / 13) / 0.0575 = 4.67 hours, which is 4 h 40 min.
 */
const costs = [
  ["2 °C", "6 h 36 min", "4 h 48 min"],
  ["4 °C, your usual", "4 h 40 min", "3 h 24 min"],
  ["5 °C", "3 h 37 min", "2 h 38 min"]
]

/**
 * Columns are matched by position, so the header and each row of `costs` need the same number of
 * cells in the same order. The selector on the table sets each cell that follows another to the
 * end, and it outweighs the `text-start` of the header cells. The cell texts are React keys:
 * within a row no two may be alike, nor may two rows begin alike.
 */
function Costs() {
  return (
    <table className="w-full text-read-sm leading-5.5 [&_:is(td,th)+*]:ps-6 [&_:is(td,th)+*]:text-end">
      <thead>
        <tr className="border-b border-control text-start text-ui-sm text-muted">
          {["Room at the start", "Door shut", "Opened every hour"].map((name) => (
            <th key={name} className="pb-1.5 text-start font-medium">
              {name}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {costs.map((row) => (
          <tr key={row[0]} className="border-b border-default">
            {row.map((cell) => (
              <td key={cell} className="pt-1.5 pb-1.75">
                {cell}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/**
 * The number comes from CSS: `Answer` resets the counter `item` on its list, and each row adds one
 * before showing it, which gives 1, 2, 3. A row added or moved is numbered by itself.
 */
function Advice({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <li className="relative mt-1.5 [counter-increment:item] before:absolute before:end-[calc(100%+10px)] before:font-medium before:text-subtle before:content-[counter(item)]">
      <strong>{title}</strong> {children}
    </li>
  )
}

function Composer() {
  // This width equals that of `Column` plus a hang on either side, in wide and narrow panes alike,
  // so the frame lines up with the question's box. The thread's scrollbar takes no room, which
  // would otherwise make its 100% smaller than this one. `shrink-0` keeps the composer's height
  // while the thread gives way, and `field-sizing-content` lets the message grow with its text
  // from one row.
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

interface AttachmentProps {
  readonly icon: IconComponent
  readonly name: string
  /**
   * Shown as it is, unit included; nothing is calculated from it.
   */
  readonly size: string
}

/**
 * The button's label includes the file's name, as in "Remove floor-plan.png", so that several of
 * them can be told apart without seeing the chips.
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
 * The component is wrapped in an object to give its frame a height. The gallery's test takes this
 * form as well as a bare component.
 */
export default {
  title: "A window of the app",
  examples: { Chat: { Example: Chat, frameHeight: 900 } }
} satisfies GallerySection
