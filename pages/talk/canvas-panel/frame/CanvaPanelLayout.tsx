import type { ReactNode } from "react"
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import { PanelContainer } from "../../../base/design-system/index.ts"
import { CanvaPanelBody, CanvaPanelHeader } from "../../../documents/canvas-frame/index.ts"
import { ChatSidePanel, useFocusOfOpener } from "../../../parts/side-panel/index.ts"

export interface CanvaPanelLayoutProps {
  readonly canvaType: string
  /** Says what the panel shows. */
  readonly label: string
  readonly isLarge?: boolean
  readonly onLeaveLarge?: () => void
  readonly header: ReactNode
  readonly children: ReactNode
}

/** A document beside its chat. Editors go up to the panel's sides, a card has room around it. */
export function CanvaPanelLayout({ canvaType, header, children, ...place }: CanvaPanelLayoutProps) {
  useFocusOfOpener()
  const category = getNormalizedCanvaCategory(canvaType)
  return (
    <ChatSidePanel {...place} isForWriting>
      <PanelContainer isFullscreen={place.isLarge ?? false}>
        <CanvaPanelHeader>{header}</CanvaPanelHeader>
        <CanvaPanelBody isFullBleed={category !== "spreadsheet"}>{children}</CanvaPanelBody>
      </PanelContainer>
    </ChatSidePanel>
  )
}
