/*
 * Gathers theme, language, platform and pointer abilities from the page's hooks, joins them with
 * the place that the caller gives, and memoizes the context built from both.
 */
import type { McpUiHostContext } from "@modelcontextprotocol/ext-apps/app-bridge"
import { useMemo } from "react"
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { useMediaQuery, useSivoThemeType } from "../../base/design-system/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useLocale } from "../../base/i18n/index.ts"
import { buildMcpHostContext, type McpHostState } from "./buildMcpHostContext.ts"

type Place = Pick<
  McpHostState,
  "availableDisplayModes" | "displayMode" | "containerWidth" | "maxHeight"
>

/** The same object until something of it changes. */
export function useMcpHostContext({
  availableDisplayModes,
  displayMode,
  containerWidth,
  maxHeight
}: Place): McpUiHostContext {
  const theme = useSivoThemeType()
  const locale = useLocale()
  const platform = useDesktop().isDesktop ? "desktop" : "web"
  // Asks about the primary pointer only, so a touch screen beside a mouse that is the main pointer
  // does not count.
  const touch = useMediaQuery("(pointer: coarse)")
  const hover = useMediaQuery("(hover: hover)")
  // Dependencies are compared by identity: a caller that passes a new availableDisplayModes array
  // on each render gets a new context each time.
  return useMemo(
    () =>
      buildMcpHostContext({
        availableDisplayModes,
        displayMode,
        containerWidth,
        maxHeight,
        locale,
        timeZone: getOwnTimeZone(),
        platform,
        theme,
        touch,
        hover
      }),
    [
      availableDisplayModes,
      containerWidth,
      displayMode,
      hover,
      touch,
      locale,
      maxHeight,
      platform,
      theme
    ]
  )
}
