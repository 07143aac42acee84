/*
 * Draws what stands in the place of an app while it loads or after it has failed; neither part
 * keeps state, so the caller picks one and carries out the retry.
 */
import { cn, SivoButton, SivoSkeleton } from "../../base/design-system/index.ts"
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
 * With fullHeight the pixel height is dropped, since an inline style would override h-full.
 * Otherwise a call without props is 240 pixels high.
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
  readonly onRetry?: (() => void) | undefined
}

/**
 * Only an absent label falls back to the translated text, so an empty string shows as empty.
 * Without onRetry there is no button.
 */
export function McpAppErrorState({ inline = false, label, onRetry }: McpAppErrorStateProps) {
  const t = useTranslations("Chat")
  return (
    <div
      className={cn(
        "flex min-h-25 w-full flex-col items-center justify-center gap-2 px-hang py-3 text-center text-ui-sm text-muted",
        !inline && "my-2 rounded-card-md ring-1 ring-default"
      )}
    >
      <span role="status">{label ?? t("mcp_app.failed_to_load")}</span>
      {onRetry && (
        <SivoButton variant="secondary" size="xs" onClick={onRetry}>
          {t("mcp_app.try_again")}
        </SivoButton>
      )}
    </div>
  )
}
