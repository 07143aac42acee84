/*
 * Sends the rendered event at most once for each mounted component, in the first effect that finds
 * `canTry` true. The mark is a ref, so setting it draws nothing anew, and later changes of plugin
 * or locale run the effect without sending again.
 */
import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { getPluginPromptProperties } from "../model/pluginEventProperties.ts"

/** Once for each page, as soon as the plugin can be tried there. */
export function useTrackPluginPromptRendered(
  plugin: LocalPlugin,
  canTry: boolean,
  locale: string
): void {
  const isTracked = useRef(false)
  useEffect(() => {
    if (!canTry || isTracked.current) return
    isTracked.current = true
    track(TrackingEventName.PLUGIN_PROMPT_RENDERED, getPluginPromptProperties(plugin, locale))
  }, [plugin, canTry, locale])
}
