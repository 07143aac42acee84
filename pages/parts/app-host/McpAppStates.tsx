/*
 * Draws a loading skeleton and a failure notice for an app's place in the page. Both drop their
 * own rounded corners when inline.
 */
import { cn, SivoSkeleton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { MCP_APP_DEFAULT_VIEW_HEIGHT_PX } from "./buildMcpHostContext.ts"

export interface McpAppLoadingStateProps {
  readonly fullHeight?: boolean
  /** Stands inside something that has corners of its own. */
  readonly inline?: boolean
  /** In pixels. */
  readonly height?: number
}

/**
 * With fullHeight the parent decides the size and height is ignored; otherwise the skeleton takes
 * the given height or the default view height.
 */
export function McpAppLoadingState({
  fullHeight = false,
  inline = false,
  height = MCP_APP_DEFAULT_VIEW_HEIGHT_PX
}: McpAppLoadingStateProps) {
  return (
    <SivoSkeleton
      className={cn("w-full", fullHeight && "h-full", inline ? "rounded-none" : "rounded-card-md")}
      style={fullHeight ? undefined : { height }}
    />
  )
}

export interface McpAppErrorStateProps {
  readonly inline?: boolean
  readonly label?: string | undefined
}

/**
 * Only a missing label falls back to the translated text; an empty string is kept and leaves the
 * box blank.
 */
export function McpAppErrorState({ inline = false, label }: McpAppErrorStateProps) {
  const t = useTranslations("Chat")
  return (
    <div
      role="status"
      className={cn(
        "flex h-25 w-full items-center justify-center px-hang text-center text-ui-sm text-muted",
        !inline && "my-2 rounded-card-md ring-1 ring-default"
      )}
    >
      {label ?? t("mcp_app.failed_to_load")}
    </div>
  )
}
