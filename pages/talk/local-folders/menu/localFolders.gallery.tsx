/*
 * Shows the folder menu in the states that are hard to reach by hand, such as a lost connection or
 * a failed read. The examples share one wrapper that fills in harmless defaults, and each passes
 * only the props that make its state. No desktop interface is involved, so presses on folders and
 * actions do nothing, while the chips do respond.
 */
import { useState, type ReactNode } from "react"
import type { ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { APPROVAL_MODES, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import { READ_SCOPES } from "#shared/desktop/files-layer/readScopes.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { LocalFolderMenu, type LocalFolderMenuProps } from "./LocalFolderMenu.tsx"

const doNothing = () => {}

const aFolder = (displayPath: string, more: Partial<ShownFolder> = {}): ShownFolder => ({
  folderId: displayPath,
  displayPath,
  isAvailable: true,
  ...more
})

/** As the composer's menu frames it. */
const Frame = ({ children }: { readonly children: ReactNode }) => (
  <div className="flex max-h-96 w-82 flex-col overflow-clip rounded-card-md bg-overlay ring-1 ring-darker">
    {children}
  </div>
)

/**
 * The given props are spread last and win over the defaults. That holds for an explicit undefined
 * as well, which is how an example gets rid of the empty list. The chips keep their choice in
 * local state.
 */
function Menu(props: Partial<LocalFolderMenuProps>) {
  const [mode, select] = useState<ApprovalMode>(APPROVAL_MODES.acceptEdits)
  const [isNarrowed, narrow] = useState(false)
  return (
    <Frame>
      <LocalFolderMenu
        folders={[]}
        hasFailed={false}
        problem={null}
        isBusy={false}
        readScope={{ ofSettings: READ_SCOPES.homeAndAuthorizedFolders, isNarrowed, narrow }}
        approvalMode={{ mode, select }}
        onProblemShown={doNothing}
        onTryAgain={doNothing}
        onAdd={doNothing}
        onMention={doNothing}
        onRemove={doNothing}
        {...props}
      />
    </Frame>
  )
}

/**
 * Covers each kind of note: none, gone, project, settings and excluded. Three of the folders have
 * no source, so the action that clears them shows up too.
 */
const shared = [
  aFolder("~/Documents/Dairy/Accounts/2026/Invoices"),
  aFolder("~/Downloads"),
  aFolder("/Volumes/Harbour/Photos", { isAvailable: false }),
  aFolder("~/Documents/Letters", { source: "project" }),
  aFolder("~/Notes", { source: "settings" }),
  aFolder("~/Private", { source: "excluded" })
]

/**
 * One name without a place to break, one deep path with backslashes, and one written from right to
 * left.
 */
const long = [
  aFolder(`~/${"Kühlraumüberwachungsprotokolle".repeat(4)}`),
  aFolder("D:\\Archiv\\Kunden\\Hafenbehörde\\Verträge\\2019\\Nachträge\\Unterschrieben"),
  aFolder("~/مستندات/فواتير")
]

export default {
  title: "Folders of a chat",
  examples: {
    None: () => <Menu />,
    "Shared from everywhere": () => <Menu folders={shared} />,
    "Long names, and another script": () => <Menu folders={long} />,
    "The connection is lost": () => (
      <Menu folders={shared.slice(0, 1)} problem="reconnecting" isBusy />
    ),
    "Could not be looked up": () => <Menu folders={undefined} hasFailed />
  }
} satisfies GallerySection
