import { cn } from "../../base/design-system/index.ts"

/** Where a preview stands: in a grid of a message, in the composer, or anywhere else. */
export type FilePreviewSurface = "chat-message-grid" | "chat-input" | "plain"

export function getFilePreviewSurfaceClassName(variant: FilePreviewSurface): string {
  return cn(
    "border border-default",
    variant === "chat-message-grid" && "bg-muted/50 dark:bg-muted",
    variant === "chat-input" && "bg-card shadow-control transition-colors hover:border-darker"
  )
}
