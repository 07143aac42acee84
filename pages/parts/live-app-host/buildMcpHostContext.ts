import type { McpUiDisplayMode, McpUiHostContext } from "@modelcontextprotocol/ext-apps/app-bridge"

export const MCP_USER_AGENT = "oska"
export const MCP_AVAILABLE_DISPLAY_MODES: readonly McpUiDisplayMode[] = ["inline", "fullscreen"]
export const MCP_DEFAULT_DISPLAY_MODE: McpUiDisplayMode = "inline"
/** An app in an answer leaves room for what was said. What is higher scrolls inside. */
export const MAX_IFRAME_HEIGHT_PX = 640
/** Until an app has told how high it is. */
export const MCP_APP_DEFAULT_VIEW_HEIGHT_PX = 240

export interface McpHostState {
  readonly availableDisplayModes?: readonly McpUiDisplayMode[] | undefined
  readonly displayMode?: McpUiDisplayMode | undefined
  /** In pixels. */
  readonly containerWidth?: number | undefined
  /** In pixels. */
  readonly maxHeight?: number | undefined
  readonly locale: string
  readonly timeZone: string
  readonly platform: "web" | "desktop"
  readonly theme: "light" | "dark"
  readonly touch: boolean
  readonly hover: boolean
}

/** What an app learns of the place in which it is shown. */
export function buildMcpHostContext({
  availableDisplayModes = MCP_AVAILABLE_DISPLAY_MODES,
  displayMode = MCP_DEFAULT_DISPLAY_MODE,
  containerWidth: width = 0,
  maxHeight = MAX_IFRAME_HEIGHT_PX,
  locale,
  timeZone,
  platform,
  theme,
  touch,
  hover
}: McpHostState): McpUiHostContext {
  return {
    availableDisplayModes: [...availableDisplayModes],
    userAgent: MCP_USER_AGENT,
    safeAreaInsets: { top: 0, right: 0, bottom: 0, left: 0 },
    displayMode,
    locale,
    timeZone,
    platform,
    theme,
    deviceCapabilities: { touch, hover },
    containerDimensions: displayMode === "fullscreen" ? { width } : { width, maxHeight }
  }
}
