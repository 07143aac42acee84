import type { ReactNode } from "react"
import type { PanelContribution } from "../../../panels/dock/index.ts"
import { DockedPanels } from "./lateDockedPanels.ts"

export interface WorkPanelsProps {
  readonly enabled: boolean
  /** Null for a new chat. */
  readonly chatId: string | null
  /** Stays when a new chat gets its id. */
  readonly conversationId: string
  /** Always the same ones. */
  readonly contributions: readonly PanelContribution[]
  /** Whether the desktop's modules have panels, too. */
  readonly hasModules?: boolean
  /** Stands beside the conversation while it has something to show. */
  readonly side?: ReactNode
  /** The conversation. */
  readonly children: ReactNode
}

/** A conversation with what people open beside it. */
export function WorkPanels(props: WorkPanelsProps) {
  const { enabled, side, children, hasModules = false, ...dock } = props
  const content = side ? <BesideChat side={side}>{children}</BesideChat> : children
  if (!enabled || (dock.contributions.length === 0 && !hasModules)) return content
  return (
    <DockedPanels {...dock} hasModules={hasModules}>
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
