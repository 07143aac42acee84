import { useState, type ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useReconnect } from "../../account/index.ts"
import { serviceSilence, useIsOverdue } from "../../query/index.ts"
import { RouteErrorScreen } from "./RouteErrorScreen.tsx"

interface AwaitedAnswerProps {
  /** What stands there while it may still come. */
  readonly children: ReactNode
  /** What says that it is late, where that isn't a whole page. */
  readonly renderLate?: (askAgain: () => void) => ReactNode
}

/** In the place of what somebody waits for. A question can hang while others are answered: it is asked again here. */
export function AwaitedAnswer({ children, renderLate = renderLatePage }: AwaitedAnswerProps) {
  const [attempt, setAttempt] = useState(0)
  const reconnect = useReconnect()
  const askAgain = async (): Promise<void> => {
    setAttempt(attempt + 1)
    await reconnect()
    serviceSilence.askAgain()
  }
  return (
    <Attempt key={attempt} late={renderLate(() => void askAgain())}>
      {children}
    </Attempt>
  )
}

const Attempt = ({ children, late }: { readonly children: ReactNode; readonly late: ReactNode }) =>
  useIsOverdue(true) ? late : children

const renderLatePage = (askAgain: () => void) => <LatePage onRetry={askAgain} />

function LatePage({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTranslations("Errors.service_silence")
  return <RouteErrorScreen reason={t("title")} isRetrying={false} onRetry={onRetry} />
}
