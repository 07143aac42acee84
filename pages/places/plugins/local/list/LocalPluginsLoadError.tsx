/*
 * Shows the load failure with a button that reads two things anew, the hosts and the plugins they
 * keep, and marks itself busy meanwhile. Both are read because trouble with either can bring the
 * section here.
 */
import { useState } from "react"
import { LoadFailure } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useOptionalCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/** Stands where plugins of this machine would be. Asks again for them, and for the host that keeps them. */
export function LocalPluginsLoadError() {
  const t = useTranslations("Plugins")
  const procedures = useOptionalCodeTRPC()
  const [isRetrying, setIsRetrying] = useState(false)
  const retry = async (): Promise<void> => {
    if (!procedures) return
    const { hosts, sessionConfig } = procedures
    setIsRetrying(true)
    // Refetching does not reject when a query fails again, as long as throwOnError is unset, so
    // the busy mark is taken back after a failure too.
    await Promise.all([
      queryClient.refetchQueries({ queryKey: hosts.list.queryOptions({}).queryKey }),
      queryClient.refetchQueries(sessionConfig.listHostPlugins.queryFilter())
    ])
    setIsRetrying(false)
  }
  return (
    <LoadFailure text={t("load_failed")} isRetrying={isRetrying} onRetry={() => void retry()} />
  )
}
