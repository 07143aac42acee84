import type { ReactNode } from "react"
import {
  PanelDockProvider,
  PanelLayout,
  type PanelContribution
} from "../../../parts/panels/index.ts"
import { WorkDockMenus } from "./WorkDockMenus.tsx"
import { WorkPanelsActiveContext } from "./WorkPanelsActiveContext.ts"

export interface DockedPanelsProps {
  readonly chatId: string | null
  readonly contributions: readonly PanelContribution[]
  readonly children: ReactNode
}

export function DockedPanels({ chatId, contributions, children }: DockedPanelsProps) {
  return (
    <PanelDockProvider
      contributions={contributions}
      scopeId={chatId ?? "new chat"}
      storageKey={chatId && `work panels ${chatId}`}
    >
      <WorkDockMenus>
        <WorkPanelsActiveContext value>
          <PanelLayout>{children}</PanelLayout>
        </WorkPanelsActiveContext>
      </WorkDockMenus>
    </PanelDockProvider>
  )
}
