import type { ReactNode } from "react"
import {
  cn,
  SivoSkeleton,
  SivoTypographyH2,
  usePanelResponsiveLayout
} from "../../base/design-system/index.ts"

export interface CanvaTitleProps {
  readonly title: string
  readonly isLoading?: boolean
}

export function CanvaTitle({ title, isLoading = false }: CanvaTitleProps) {
  if (isLoading) return <SivoSkeleton className="h-5 w-40" />
  return (
    <SivoTypographyH2 className="min-w-0 truncate text-ui-sm font-medium">{title}</SivoTypographyH2>
  )
}

/** What an open document shows above it. */
export function CanvaPanelHeader({ children }: { readonly children?: ReactNode }) {
  // Its title begins where the text of a document does.
  return (
    <div className={cn("flex shrink-0 flex-col py-2", usePanelPadding(), "ps-6")}>{children}</div>
  )
}

export interface CanvaPanelBodyProps {
  readonly children?: ReactNode
  /** Up to the panel's sides. */
  readonly isFullBleed?: boolean
}

/** The document itself, which scrolls by itself. */
export function CanvaPanelBody({ children, isFullBleed = false }: CanvaPanelBodyProps) {
  const padding = usePanelPadding()
  return (
    <div className={cn("flex min-h-0 flex-1 flex-col", !isFullBleed && padding)}>{children}</div>
  )
}

const usePanelPadding = (): string => (usePanelResponsiveLayout().isFullscreen ? "px-6" : "px-3")
