import { useSyncExternalStore } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { serviceSilence } from "../../../service/query/index.ts"

const Silence = createLateComponent(async () => (await import("./Silence.tsx")).Silence)

/** Says that the service does not answer, and brings the page up to date once it does again. */
export function ServiceSilenceNotice() {
  const isSilent = useSyncExternalStore(serviceSilence.subscribe, serviceSilence.isSilent)
  return isSilent && <Silence />
}
