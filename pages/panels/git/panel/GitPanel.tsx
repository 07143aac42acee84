/*
 * Follows the session's workspace while the tab is visible, and hands its key and view state to
 * the content below. Hiding the tab unmounts the view, so what must survive that is kept
 * elsewhere.
 */
import { useState } from "react"
import { gitModule } from "#shared/desktop/modules/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { GitFailure } from "./GitFailure.tsx"
import { GitPanelContent } from "./GitPanelContent.tsx"
import { Message } from "./StatusLines.tsx"

/** The tab with the changes. While nobody sees it, it follows nothing. */
export function GitPanel() {
  const { visible } = usePanel()
  return visible ? <GitView /> : null
}

function GitView() {
  const { rpc, t } = useOskaModule(gitModule)
  const [store, setStore] = useState(() => rpc.subscription("Workspace"))
  const snapshot = useSnapshotWhile(store, true)
  if (snapshot.status === "loading") return <Message>{t("loading_changes")}</Message>
  if (snapshot.status === "failed") {
    // A new subscription replaces the failed one, and setting it as state makes the snapshot
    // follow it.
    const retry = () => setStore(rpc.subscription("Workspace"))
    return <GitFailure error={snapshot.error} onRetry={retry} />
  }
  const { workspaceKey, viewState } = snapshot.value
  // The key mounts the content anew for another workspace, so state of the former one isn't
  // carried over.
  return (
    <GitPanelContent
      key={workspaceKey}
      workspaceKey={workspaceKey}
      viewState={viewState}
      onViewStateChange={(viewState) =>
        void rpc
          .command("SetViewState", { workspaceKey, viewState })
          .catch(() => toast.error(t("context_menu_failed")))
      }
    />
  )
}
