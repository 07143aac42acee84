/*
 * Draws a button that asks the main process to show the release notes, once a subscription has
 * said that there are some.
 */
import { useMemo, useSyncExternalStore } from "react"
import type { UpdateRpcs } from "#shared/desktop/updates/rpc.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Leads to what is new in this version; absent where nothing tells of it. */
export function ReleaseNotesButton() {
  const t = useTranslations("settings.general")
  const runtime = useRpcRuntime<typeof UpdateRpcs>()
  // One store for each runtime. A new one in each render would make useSyncExternalStore subscribe
  // again each time.
  const store = useMemo(() => runtime.subscription("updates.whatsNew"), [runtime])
  const snapshot = useSyncExternalStore(store.subscribe, store.getSnapshot)
  if (snapshot.status !== "ready" || !snapshot.value.isAvailable) return null
  // A failed request is dropped without a message.
  const show = () => void runtime.command("updates.requestWhatsNew").catch(() => {})
  return (
    <SivoButton variant="secondary" className="mt-4 self-start" onClick={show}>
      {t("showReleaseNotes")}
    </SivoButton>
  )
}
