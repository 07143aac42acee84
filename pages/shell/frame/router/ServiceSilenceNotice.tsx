import { useEffect, useSyncExternalStore } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import { queryClient, serviceSilence } from "../../../service/query/index.ts"

const id = "service-silence"
/** Not more often: a service that has too much to do gets this from everybody. */
const askAgainMs = 15_000

/** Says that the service does not answer, and brings the page up to date once it does again. */
export function ServiceSilenceNotice() {
  const isSilent = useSyncExternalStore(serviceSilence.subscribe, serviceSilence.isSilent)
  return isSilent && <Silence />
}

function Silence() {
  const t = useTranslations("Errors.service_silence")
  useEffect(() => {
    toast.info({ title: t("title"), description: t("description") }, { id, duration: Infinity })
    return () => toast.dismiss(id)
  }, [t])
  useEffect(() => {
    const timer = setInterval(askAgain, askAgainMs)
    return () => {
      clearInterval(timer)
      // What is on the page and failed, or has grown old, is read again.
      queryClient.getQueryCache().onOnline()
    }
  }, [])
  return null
}

/** Any answer will do. A question that still waits is not asked twice. */
const askAgain = (): void =>
  void queryClient.refetchQueries({ queryKey: USER_SESSION_QUERY_KEY }, { cancelRefetch: false })
