import { useEffect } from "react"
import type { NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { onEvents, useRpcRuntime } from "../../../base/rpc/index.ts"
import { showLinkNotOpened } from "./showLinkNotOpened.ts"

/** Tells of links that the desktop could not open and for whose outcome no part of the page waits. */
export function LinkNotOpenedNotices() {
  const runtime = useRpcRuntime<typeof NavigationRpcs>()
  const t = useTranslations("Code.session.thread.uri_link")
  useEffect(
    () =>
      onEvents(runtime.subscription("navigation.linkNotOpened"), (link) =>
        showLinkNotOpened(t, link)
      ),
    [runtime, t]
  )
  return null
}
