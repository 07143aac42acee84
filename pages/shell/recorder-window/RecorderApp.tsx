import { useEffect, useState, useSyncExternalStore } from "react"
import type { RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import { PillStore } from "./PillStore.ts"
import { RecorderView } from "./RecorderView.tsx"

/** Shows what the main process tells, and gives it the answers. */
export function RecorderApp({ api }: { readonly api: RecorderAPI }) {
  const [store] = useState(() => new PillStore(api))
  useEffect(() => store.follow(), [store])
  const view = useSyncExternalStore(store.subscribe, store.getView)
  return <RecorderView view={view} onAction={store.send} />
}
