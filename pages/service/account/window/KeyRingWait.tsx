/*
 * Follows the state of the key ring through a subscription, and puts a notice in place of its
 * children while the ring is being opened.
 */
import { useMemo, useSyncExternalStore, type ReactNode } from "react"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { WindowShell } from "./WindowShell.tsx"

/** While it is not known who is signed in: says so when the system's key ring is what everybody waits for. */
export function KeyRingWait({ children }: { readonly children: ReactNode }) {
  const t = useTranslations("desktopAuth")
  const runtime = useRpcRuntime<typeof AuthRpcs>()
  // Kept for as long as the runtime stays the same, so that drawing again does not ask for another
  // subscription.
  const store = useMemo(() => runtime.subscription("auth.keyRing"), [runtime])
  const keyRing = useSyncExternalStore(store.subscribe, store.getSnapshot)
  // Until the first value is there, or if the subscription is not ready, the children show; the
  // notice needs a certain "opening".
  if (keyRing.status !== "ready" || keyRing.value !== "opening") return children
  return (
    <WindowShell>
      <div role="status">
        <h1 className="text-title-lg wrap-anywhere">{t("keyRingTitle")}</h1>
        <SivoTypographyP variant="muted" className="mt-1.5 text-pretty">
          {t("keyRingDescription")}
        </SivoTypographyP>
      </div>
    </WindowShell>
  )
}
