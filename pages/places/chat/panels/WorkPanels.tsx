import type { ReactNode } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PanelContribution } from "../../../parts/panels/index.ts"
import type { DockedPanelsProps } from "./DockedPanels.tsx"

export interface WorkPanelsProps {
  readonly enabled: boolean
  /** Null for a new chat. */
  readonly chatId: string | null
  /** Always the same ones. */
  readonly contributions: readonly PanelContribution[]
  /** Stands beside the conversation while it has something to show. */
  readonly side?: ReactNode
  /** The conversation. */
  readonly children: ReactNode
}

const DockedPanels = createLateComponent<DockedPanelsProps>(
  async () => (await import("./DockedPanels.tsx")).DockedPanels
)

/** A conversation with what people open beside it. */
export function WorkPanels({ enabled, chatId, contributions, side, children }: WorkPanelsProps) {
  const content = side ? <BesideChat side={side}>{children}</BesideChat> : children
  if (!enabled || contributions.length === 0) return content
  return (
    <DockedPanels chatId={chatId} contributions={contributions}>
      {content}
    </DockedPanels>
  )
}

function BesideChat({ side, children }: Required<Pick<WorkPanelsProps, "side" | "children">>) {
  return (
    <div className="relative flex min-h-0 w-full flex-1 has-[>[data-above-chat]]:flex-col-reverse">
      <div className="isolate flex min-h-0 min-w-0 flex-1 flex-col">{children}</div>
      {side}
    </div>
  )
}
