import { useEffect } from "react"
import type { DownloadRpcs } from "#shared/desktop/downloads/rpc.ts"
import { toast } from "../design-system/index.ts"
import { useTranslations } from "../i18n/index.ts"
import { onEvents, useRpcRuntime } from "../rpc/index.ts"

/** Said each time, or a notice would stay as long as the one that it replaces. */
const duration = 5000

/** Tells where saved files are, and which were not saved. */
export function DownloadNotices() {
  const runtime = useRpcRuntime<typeof DownloadRpcs>()
  const t = useTranslations("Downloads")
  useEffect(
    () =>
      onEvents(runtime.subscription("downloads.notices"), ({ id, name, status }) => {
        if (status === "saving") toast.loading(t("saving", { name }), { id, duration: Infinity })
        else if (status === "saved") toast.success(t("saved", { name }), { id, duration })
        else {
          const title = t("failed.title", { name })
          toast.error({ title, description: t(`${status}.description`) }, { id, duration })
        }
      }),
    [runtime, t]
  )
  return null
}
