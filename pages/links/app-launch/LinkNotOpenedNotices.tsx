import { useEffect } from "react"
import type { NavigationRpcs } from "#shared/navigation/rpc.ts"
import { useTranslations } from "../../i18n/index.ts"
import { onEvents, useRpcRuntime } from "../../rpc/index.ts"
import { LINK_OPEN_OUTCOMES } from "../opening/linkOpenOutcomes.ts"
import { showUriOpenResult } from "../opening/showUriOpenResult.ts"

/** Tells of links that the desktop could not open and for whose outcome no part of the page waits. */
export function LinkNotOpenedNotices() {
  const runtime = useRpcRuntime<typeof NavigationRpcs>()
  const t = useTranslations("Code.session.thread.uri_link")
  useEffect(
    () =>
      onEvents(runtime.subscription("navigation.linkNotOpened"), ({ outcome, scheme }) =>
        showUriOpenResult(t, LINK_OPEN_OUTCOMES[outcome][0], { protocol: scheme })
      ),
    [runtime, t]
  )
  return null
}
