import { useState, type ReactNode } from "react"
import { SivoFileTreeLayout } from "../../../base/design-system/index.ts"
import { useRemembered, type PanelMemory } from "./panelMemory.ts"

/** Where the panel fills the page first, the diff would lack the room when it no longer does. */
const WIDEST_INITIAL_TREE_REM = 16

export interface ChangesLayoutProps {
  readonly memory: PanelMemory
  readonly trees: ReactNode
  /** The change that is looked at. */
  readonly children: ReactNode
}

/** The changed files beside one of them, or above it where there is little room. */
export function ChangesLayout({ memory, trees, children }: ChangesLayoutProps) {
  const [treeWidth, setTreeWidth] = useRemembered(memory, "treeWidth")
  const [isNarrow, setIsNarrow] = useState(false)
  return (
    <SivoFileTreeLayout
      treeWidth={treeWidth}
      onTreeWidthInitialized={(width) => setTreeWidth(Math.min(width, WIDEST_INITIAL_TREE_REM))}
      onTreeWidthChange={setTreeWidth}
      isTreeCollapsed={isNarrow}
      onNarrowChange={setIsNarrow}
      preview={
        <div className="flex size-full min-h-0 flex-col">
          {isNarrow && (
            <div className="flex max-h-2/5 shrink-0 flex-col border-b border-default">{trees}</div>
          )}
          <div className="flex min-h-0 flex-1 flex-col">{children}</div>
        </div>
      }
    >
      {!isNarrow && <div className="flex size-full min-h-0 flex-col">{trees}</div>}
    </SivoFileTreeLayout>
  )
}
