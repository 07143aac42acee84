/*
 * Builds the menu for one row of the tree by joining the handlers that go through `rpc` with
 * opening in the pane, which comes from the caller.
 */
import { filesModule } from "#shared/desktop/modules/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import type { OpenMode } from "../tabs/fileTabs.ts"
import { workspaceItemHandlers } from "./workspaceItemHandlers.ts"
import { WorkspaceItemMenu } from "./WorkspaceItemMenu.tsx"

export interface TreeItemMenuProps {
  readonly workspaceKey: string
  readonly path: string
  readonly kind: "file" | "directory"
  readonly onOpen: (path: string, mode: OpenMode) => void
}

/** What can be done with a row of the tree. */
export function TreeItemMenu({ workspaceKey, path, kind, onOpen }: TreeItemMenuProps) {
  const { rpc, t } = useOskaModule(filesModule)
  // Undefined for a directory, which drops the open item from the menu. For a file it also serves
  // as the fallback when an editor fails.
  const openFile = kind === "file" ? () => onOpen(path, "preview") : undefined
  const handlers = workspaceItemHandlers(rpc, { workspaceKey, path }, kind)
  return (
    <WorkspaceItemMenu
      t={t}
      path={path}
      handlers={{ ...handlers, openFile, editorFallback: openFile }}
    />
  )
}
