/*
 * Lays out the head of a canvas panel: the title with its status, then the size button and the
 * controls, and further rows below. It keeps no state; the view mode and its changes go between
 * the caller and the controls bar.
 */
import type { ReactNode } from "react"
import {
  CanvaControlsBar,
  CanvaTitle,
  type CanvaCodeViewMode
} from "../../../documents/canvas-frame/index.ts"

export interface CanvaHeaderProps {
  readonly title?: string
  readonly isTitleLoading?: boolean
  readonly canvaType: string
  readonly viewMode?: CanvaCodeViewMode
  readonly onViewModeChange?: (viewMode: CanvaCodeViewMode) => void
  /** Before the others of its row. */
  readonly sizeButton?: ReactNode
  readonly onClose: () => void
  /** How the document is, in a word or two. */
  readonly status?: ReactNode
  /** A second row. */
  readonly children?: ReactNode
}

export function CanvaHeader({
  title = "",
  isTitleLoading = false,
  canvaType,
  viewMode,
  onViewModeChange,
  sizeButton,
  onClose,
  status,
  children
}: CanvaHeaderProps) {
  // The status element is there even while it is empty, so that screen readers can announce a text
  // that comes later. Without a view mode, the property is left out altogether, not passed as
  // undefined.
  return (
    <>
      <div className="flex min-h-8 items-center gap-2">
        <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2">
          <CanvaTitle title={title} isLoading={isTitleLoading} />
          <span role="status" className="text-ui-xs text-subtle">
            {status}
          </span>
        </div>
        {sizeButton}
        <CanvaControlsBar
          type={canvaType}
          {...(viewMode && { viewMode })}
          onViewModeChange={onViewModeChange}
          onClose={onClose}
        />
      </div>
      {children}
    </>
  )
}
