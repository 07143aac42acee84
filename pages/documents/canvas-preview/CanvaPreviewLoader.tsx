/*
 * Provides the pieces of a loading placeholder: a root that announces itself as busy, a row of
 * dots, a fading content area and a label. They share no state, and the caller nests them in the
 * root and sizes them through className.
 */
import type { ReactNode } from "react"
import { cn, SivoTypographySpan } from "../../base/design-system/index.ts"

export interface CanvaPreviewLoaderProps {
  readonly children?: ReactNode
  readonly className?: string | undefined
}

/** Stands where a document will be drawn. Its parts look like a window that is still empty. */
export function CanvaPreviewLoaderRoot({
  children,
  className,
  "aria-label": label
}: CanvaPreviewLoaderProps & { readonly "aria-label": string }) {
  // The name is required because the content may be mere decoration that says nothing to a screen
  // reader.
  return (
    <div
      role="status"
      aria-busy="true"
      aria-label={label}
      className={cn("flex flex-col items-center justify-center", className)}
    >
      {children}
    </div>
  )
}

export function CanvaPreviewLoaderHeader({
  className
}: Pick<CanvaPreviewLoaderProps, "className">) {
  // Hidden from assistive technology, as the dots carry no information. Each color is also the
  // key, so the colors have to differ.
  return (
    <div aria-hidden className={cn("flex w-full shrink-0 gap-1.5 p-3", className)}>
      {["#FF5653", "#FFBE0E", "#2BCE35"].map((color) => (
        <span key={color} className="size-2.5 rounded-full" style={{ backgroundColor: color }} />
      ))}
    </div>
  )
}

export function CanvaPreviewLoaderContent({ children, className }: CanvaPreviewLoaderProps) {
  // The mask fades the content at both ends: in an area 200 pixels high, the first and the last 30
  // are partly transparent.
  return (
    <div
      className={cn("min-h-0 w-full flex-1 overflow-hidden", className)}
      style={{
        maskImage: "linear-gradient(to bottom, transparent, black 15%, black 85%, transparent)"
      }}
    >
      {children}
    </div>
  )
}

export function CanvaPreviewLoaderLabel({ children, className }: CanvaPreviewLoaderProps) {
  return (
    <SivoTypographySpan size="sm" weight="medium" className={className}>
      {children}
    </SivoTypographySpan>
  )
}
