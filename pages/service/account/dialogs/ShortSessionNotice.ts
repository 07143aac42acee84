import { useEffect } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { onValues, useRpcRuntime } from "../../../base/rpc/index.ts"

/** Whoever has read it knows why each start begins with signing in. */
const toldKey = "told-of-short-sessions"
/** Longer than other notices: nobody sees it twice. */
const durationMs = 12_000

/** Says once that nothing keeps the session when the app ends. */
export function ShortSessionNotice(): null {
  const t = useTranslations("desktopAuth")
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  useEffect(
    () =>
      onValues(runtime.subscription("auth.keyRing"), (keyRing) => {
        if (keyRing !== "absent" || localStorage.getItem(toldKey)) return
        localStorage.setItem(toldKey, "true")
        // In the meantime it may lie over what somebody wants to press.
        toast.info(t("shortSession"), { duration: durationMs, dismissible: true })
      }),
    [runtime, t]
  )
  return null
}
