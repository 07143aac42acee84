import { useEffect } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { USER_SESSION_QUERY_KEY, useReconnect } from "../../../service/account/index.ts"
import { queryClient, serviceSilence } from "../../../service/query/index.ts"

const id = "service-silence"
/** Not more often: a service that has too much to do gets this from everybody. */
const askAgainMs = 15_000
/** What only took its time comes by itself. The main process asks nothing twice within a second. */
const lateAnswersMs = 1500

/** Stands in the page while the service does not answer. */
export function Silence() {
  const t = useTranslations("Errors.service_silence")
  const reconnect = useReconnect()
  useEffect(() => {
    const retry = async (): Promise<void> => {
      await reconnect()
      serviceSilence.askAgain()
      askForSession()
    }
    const actions = [{ children: t("retry"), onClick: () => void retry() }]
    toast.info(
      { title: t("title"), description: t("description"), actions },
      { id, duration: Infinity }
    )
    return () => toast.dismiss(id)
  }, [t, reconnect])
  useEffect(() => {
    const timer = setInterval(askForSession, askAgainMs)
    return () => {
      clearInterval(timer)
      // What is on the page and failed, or has grown old, is read again.
      queryClient.getQueryCache().onOnline()
      setTimeout(() => serviceSilence.askAgain(), lateAnswersMs)
    }
  }, [])
  return null
}

/** Any answer will do. The last question may hang for good, so this is another one. */
const askForSession = (): void =>
  void queryClient.refetchQueries({ queryKey: USER_SESSION_QUERY_KEY })
