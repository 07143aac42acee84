/*
 * Chooses between the local and the compare view by the stored mode. Both get the same memory,
 * looked up by runtime and workspace key, so switching modes keeps what the panel remembers.
 */
import { gitModule, type GitViewState } from "#shared/desktop/modules/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { CompareView } from "../compare/CompareView.tsx"
import { LocalView } from "./LocalView.tsx"
import { getPanelMemory } from "./panelMemory.ts"

export interface GitViewProps {
  readonly workspaceKey: string
  readonly viewState: GitViewState
  readonly onViewStateChange: (viewState: GitViewState) => void
}

/** The changes of the working copy, or those of the whole branch. */
export function GitPanelContent(props: GitViewProps) {
  const { rpc } = useOskaModule(gitModule)
  const memory = getPanelMemory(rpc, props.workspaceKey)
  const View = props.viewState.mode === "compare" ? CompareView : LocalView
  return <View {...props} memory={memory} />
}
