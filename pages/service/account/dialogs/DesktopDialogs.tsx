import { lazy, Suspense, useMemo, useSyncExternalStore } from "react"
import type { UpdateRpcs } from "#shared/desktop/updates/rpc.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { ShortSessionNotice } from "./ShortSessionNotice.ts"
import { UpdateCheckNotice } from "./update-check/UpdateCheckNotice.ts"

/** Hardly anybody ever sees it. */
const MinimumVersionDialog = lazy(async () => {
  const { MinimumVersionDialog } = await import("./minimum-version/MinimumVersionDialog.tsx")
  return { default: MinimumVersionDialog }
})

/** What the desktop app has to say of itself, whoever is signed in. Stands once in the main view. */
export function DesktopDialogs() {
  const runtime = useRpcRuntime<typeof UpdateRpcs>()
  const store = useMemo(() => runtime.subscription("updates.minimumVersion"), [runtime])
  const snapshot = useSyncExternalStore(store.subscribe, store.getSnapshot)
  // Until the main process has said something, and also when it cannot, the app goes on.
  if (snapshot.status !== "ready" || !snapshot.value) {
    return (
      <>
        <UpdateCheckNotice />
        <ShortSessionNotice />
      </>
    )
  }
  return (
    <Suspense fallback={null}>
      <MinimumVersionDialog state={snapshot.value} />
    </Suspense>
  )
}
