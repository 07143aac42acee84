/*
 * Holds the sample panels and collection menus for gallery sessions. The menus are fixed lists
 * whose items do nothing when chosen. The panels for notes, files and the terminal share their
 * defaults through one helper; a note or a file is drawn from its tab id alone and looks up its
 * title in the dock's snapshot. Files and the terminal mark the element that takes the focus,
 * while a note leaves that to its textarea.
 */
import {
  IconBoxArchive,
  IconCode,
  IconFile,
  IconNotebook,
  IconPlayRotateClockwise,
  SivoTypographyP,
  type IconComponent
} from "../../../base/design-system/index.ts"
import type { PanelDockMenu } from "../bar/PanelDockMenu.ts"
import { PanelTabFrame } from "../bar/PanelTabFrame.tsx"
import { usePanelSnapshot } from "../dock/PanelContext.ts"
import type { PanelContribution } from "../dock/PanelContribution.ts"
import { createPanelNewTabContribution } from "../new-tab/createPanelNewTabContribution.tsx"

function contribute(
  kind: string,
  label: string,
  Icon: IconComponent,
  more: Pick<PanelContribution, "render"> & Partial<PanelContribution>
): PanelContribution {
  // `more` comes last, so a panel can replace any of these defaults; `render` is the one thing it
  // has to bring.
  return {
    kind,
    label,
    icon: <Icon size={16} />,
    preferredEdge: "right",
    restoreOn: "reload",
    ...more
  }
}

/**
 * Shared by all docks on the page, so two of them don't hand out the same number.
 */
let notes = 0

const outputs = ["Price list 2026.pdf", "Routes after noon.csv", "Cold room.svg", "Letter.docx"]

/** Collections that a session could offer. */
export const sessionMenus: readonly PanelDockMenu[] = [
  {
    id: "outputs",
    label: "Outputs",
    icon: <IconBoxArchive size={16} />,
    count: outputs.length,
    presence: "dock",
    items: outputs.map((title) => ({
      key: title,
      icon: <IconFile size={16} />,
      title,
      detail: "Today",
      isDetailInline: true,
      onSelect: () => {}
    }))
  },
  {
    id: "tasks",
    label: "Background tasks",
    icon: <IconPlayRotateClockwise size={16} />,
    badge: { kind: "failure", status: "one failed" },
    count: 1,
    presence: "dock",
    items: [
      ...["Build the catalogue", "Check the links"].map((title) => ({
        key: title,
        title,
        status: "done",
        isFinished: true,
        onSelect: () => {}
      })),
      { key: "test", title: "Run the tests", detail: "npm test, 3 minutes", onSelect: () => {} }
    ]
  }
]

/** What a coding session could show beside its conversation. */
export const sessionPanels: readonly PanelContribution[] = [
  createPanelNewTabContribution(),
  contribute("note", "Notes", IconNotebook, {
    // The id raises the counter and the title then reads it, so their order matters: from 0 the
    // first tab becomes `note-1` with the title "Note 1".
    createTab: () => ({ instanceId: `note-${++notes}`, title: `Note ${notes}` }),
    // The textarea keeps its own text, so the key gives each tab a fresh one instead of passing
    // the text on to the next tab drawn here.
    render: ({ tabId }) => <Note key={tabId} tabId={tabId} />
  }),
  contribute("file", "Files", IconFile, {
    render: ({ tabId }) => <FileText tabId={tabId} />
  }),
  contribute("terminal", "Terminal", IconCode, {
    // The terminal has one fixed instance id, so another can be made only while no open tab is a
    // terminal; with no tabs at all `every` gives true.
    canCreate: (openTabs) => openTabs.every(({ kind }) => kind !== "terminal"),
    createTab: () => ({ instanceId: "terminal", title: "Terminal" }),
    render: () => <Terminal />
  })
]

function Note({ tabId }: { readonly tabId: string }) {
  // Gives undefined when the state no longer has the tab, so a late render doesn't throw.
  const title = usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title)
  return (
    <textarea
      aria-label={title}
      defaultValue="Ask Marit which routes end after noon."
      className="size-full resize-none bg-transparent p-4 text-read-sm outline-none"
    />
  )
}

function FileText({ tabId }: { readonly tabId: string }) {
  const title = usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title)
  return (
    <PanelTabFrame>
      <div tabIndex={0} data-panel-focus="" className="p-4 outline-none">
        {Array.from({ length: 12 }, (_, line) => (
          <SivoTypographyP key={line} size="sm" variant="muted">
            {title}, line {line + 1}: orders placed after 14:00 ship the next working day.
          </SivoTypographyP>
        ))}
      </div>
    </PanelTabFrame>
  )
}

/**
 * The output runs from left to right also on a right-to-left page.
 */
function Terminal() {
  return (
    <PanelTabFrame>
      <pre
        dir="ltr"
        tabIndex={0}
        data-panel-focus=""
        className="p-4 font-mono text-code outline-none"
      >
        {"$ npm test\n\n 12 passed, 3.1 s\n\n$ "}
      </pre>
    </PanelTabFrame>
  )
}
